#pragma once

#include "runtime/skin/Attributes.h"
#include "runtime/skin/Skin.h"
#include "runtime/skin/Theme.h"

#include <vector>

namespace rt {

// Read the elements that become objects of their own; `area` is what `at` and `size` make of their space.
SkinPart::Text readWords(const pugi::xml_node& node, const Attributes& a, const Rect& area,
                         const Parameters& parameters, const Theme& theme);
SkinPart::Input readEntry(const pugi::xml_node& node, const Attributes& a, const Rect& area,
                          const Parameters& parameters, const Theme& theme);
SkinPart::Image readImage(const Attributes& a, const Rect& area, const Library& library);

// The attributes that all objects take; what kind of object it is the caller adds.
SkinPart readObject(const Attributes& a, const Rect& area);
// The <key>s of an object that moves from key to key.
std::vector<Clip::Keyframe> readKeys(const pugi::xml_node& node, const Parameters& parameters, const SkinPart& part);

}  // namespace rt
