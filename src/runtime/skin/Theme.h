#pragma once

#include "runtime/display/Painter.h"
#include "runtime/skin/Source.h"
#include "runtime/text/TextStyle.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace rt {

// The colours, text styles and components for skins. Unknown names throw std::runtime_error.
class Theme {
public:
    Theme() = default;
    explicit Theme(std::shared_ptr<const Source> source);

    // "turf", "chalk .16", "#2BD98A .5"
    Colour colour(std::string_view text) const;
    // A colour, the name of a gradient, or a gradient: "night 0 > night .9" runs downwards, "night 0 >> night .9" to
    // the right. A percentage behind it ends the gradient earlier.
    Fill fill(std::string_view text) const;
    const TextStyle& letters(std::string_view name) const;

    // A component is a reusable part of a skin with parameters; see docs/skins.md.
    pugi::xml_node component(std::string_view name) const;
    const Source* source() const { return source_.get(); }

private:
    std::shared_ptr<const Source> source_;
    std::map<std::string, Colour, std::less<>> colours_;
    std::map<std::string, Fill, std::less<>> gradients_;
    std::map<std::string, TextStyle, std::less<>> letters_;
    std::map<std::string, pugi::xml_node, std::less<>> components_;
};

// Splits a text at the separators and removes blanks.
std::vector<std::string_view> splitText(std::string_view text, std::string_view separators = " ");

}  // namespace rt
