#pragma once

#include "tools/pictures/Canvas.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace korvale::pictures {

// The parts that pictures are put together from: what stands between <defs> and </defs> in the SVG files of a
// folder. Drawing is safe from any thread.
class Drawings {
public:
    explicit Drawings(const std::filesystem::path& folder);
    void add(const std::filesystem::path& svg);
    bool has(const std::string& id) const { return parts_.find("id=\"" + id + "\"") != std::string::npos; }

    // Draws SVG elements, which may use the parts; `box` is the viewBox that fills the picture. Throws
    // std::runtime_error that says what is wrong.
    Canvas draw(std::string_view elements, std::string_view box, int width, int height) const;

private:
    std::string parts_;
};

std::string readText(const std::filesystem::path& file);

}  // namespace korvale::pictures
