#pragma once

#include "runtime/skin/Attributes.h"
#include "runtime/skin/Theme.h"

#include <string>
#include <vector>

namespace rt {

// What a <use> stands for: the elements of its component, after those of the components that this one builds on,
// and the parameters that fill them.
struct Component {
    struct Layer {
        pugi::xml_node node;
        const Source* source;
    };
    std::vector<Layer> layers;
    Parameters parameters;
    std::string usualSize;
    bool hasFrames = false;
};

// Components stand in the theme, or beside the skin that uses them.
Component findComponent(const Attributes& use, const Source& source, const Theme& theme);

}  // namespace rt
