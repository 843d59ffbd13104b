#pragma once

#include "runtime/skin/Attributes.h"
#include "runtime/skin/Theme.h"

#include <string>
#include <vector>

namespace rt {

// The component that a <use> refers to: its elements, after those of its base components, and its parameters.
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

// Finds a component in the theme, or in the file of the skin that uses it.
Component findComponent(const Attributes& use, const Source& source, const Theme& theme);

}  // namespace rt
