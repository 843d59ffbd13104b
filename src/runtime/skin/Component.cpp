/*
 * Follows the `is` attributes from the component that a use names to its base, then adds up the
 * parameters in the opposite order: base first, the use last. The size of the text is measured
 * from the result.
 */
#include "runtime/skin/Component.h"

#include "runtime/base/Numbers.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace rt {
namespace {

// A component in the skin's own file hides one of the same name in the theme.
Component::Layer find(const std::string& name, const Source& source, const Theme& theme) {
    if (const auto own = source.root().find_child_by_attribute("component", "name", name.c_str()))
        return {own, &source};
    return {theme.component(name), theme.source()};
}

// Components with `letters` get the size and width of their text as parameters, to place icons next to it.
void addTextSize(Parameters& parameters, const Theme& theme) {
    const std::string letters = parameters["letters"];
    if (letters.empty()) return;
    TextField field(theme.letters(letters));
    field.setText(parameters["text"]);
    parameters["letters.size"] = shortest(field.style().size);
    parameters["text.width"] = shortest(std::round(field.textWidth() * 10) / 10);
}

}  // namespace

Component findComponent(const Attributes& use, const Source& source, const Theme& theme) {
    Component out;
    for (std::string name = use.text("style"); !name.empty(); name = out.layers.back().node.attribute("is").value()) {
        // Nine layers pass; a tenth name is taken for a cycle, which would otherwise never end.
        if (out.layers.size() > 8) throw std::runtime_error("circular inheritance of components");
        out.layers.push_back(find(name, source, theme));
    }
    std::ranges::reverse(out.layers);
    for (const auto& layer : out.layers) {
        out.parameters = Attributes(layer.node, out.parameters).parameters(out.parameters);
        out.hasFrames |= layer.node.child("frame") || layer.node.attribute("frames");
    }
    // Taken before the attributes of the use are added, so it holds the size from the component
    // itself.
    out.defaultSize = out.parameters["size"];
    out.parameters = use.parameters(std::move(out.parameters));
    addTextSize(out.parameters, theme);
    return out;
}

}  // namespace rt
