#pragma once

#include "runtime/skin/Attributes.h"
#include "runtime/skin/Skin.h"
#include "runtime/skin/Theme.h"

#include <vector>

namespace rt {

// Read the elements that become objects of their own. `area` is the result of `at` and `size`.
SkinPart::Text readText(const pugi::xml_node& node, const Attributes& a, const Rect& area, const Parameters& parameters,
                        const Theme& theme);
SkinPart::Input readInput(const pugi::xml_node& node, const Attributes& a, const Rect& area,
                          const Parameters& parameters, const Theme& theme);
SkinPart::Image readImage(const Attributes& a, const Rect& area, const Library& library);

// Reads the attributes common to all objects; the caller sets `kind`.
SkinPart readObject(const Attributes& a, const Rect& area);
// Reads the <key>s of an animated object.
std::vector<Clip::Keyframe> readKeys(const pugi::xml_node& node, const Parameters& parameters, const SkinPart& part);

}  // namespace rt
