#pragma once

#include "runtime/skin/Attributes.h"
#include "runtime/skin/Theme.h"

#include <string>
#include <vector>

namespace rt {

// The component of a <use>: its elements, after those of the components that it builds on, and the parameters that fill
// them.
struct Component {
    struct Layer {
        pugi::xml_node node;
        const Source* source;
    };
    std::vector<Layer> layers;
    Parameters parameters;
    std::string defaultSize;
    bool hasFrames = false;
};

// Finds a component in the theme, or beside the skin that uses it.
Component findComponent(const Attributes& use, const Source& source, const Theme& theme);

}  // namespace rt
