#pragma once

#include "pictures/Canvas.h"

#include <cstddef>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace korvale::pictures {

// The reusable parts of images: the contents of <defs> in the SVG files of a folder. Drawing is thread-safe.
class SvgParts {
public:
    explicit SvgParts(const std::filesystem::path& folder);
    void add(const std::filesystem::path& svg);
    bool has(std::string_view id) const { return places_.contains(id); }

    // Draws SVG elements that may use the parts; `box` is the viewBox. Throws std::runtime_error with the reason.
    Canvas draw(std::string_view elements, std::string_view box, int width, int height) const;

private:
    std::string neededFor(std::string_view elements) const;

    std::vector<std::string> parts_;
    std::map<std::string, std::size_t, std::less<>> places_;  // the index of the part that contains an id
};

std::string readText(const std::filesystem::path& file);

}  // namespace korvale::pictures
