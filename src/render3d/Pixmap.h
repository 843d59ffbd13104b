#pragma once

#include <glm/vec2.hpp>

#include <cstdint>
#include <span>
#include <vector>

namespace korvale {

// A small image for procedural textures: kits, crowd, boards. Its pixels are premultiplied.
class Pixmap {
public:
    struct Area {
        float x, y, width, height;
    };

    Pixmap(int width, int height, std::uint32_t colour = 0, float alpha = 0);

    int width() const { return width_; }
    int height() const { return height_; }
    std::span<const std::uint8_t> bytes() const { return bytes_; }

    // Edges are antialiased. The opacity may change from `first` at the top to `last` at the bottom.
    void fill(const Area& area, std::uint32_t colour, float alpha = 1) { fill(area, colour, alpha, alpha); }
    void fill(const Area& area, std::uint32_t colour, float first, float last);
    void disc(glm::vec2 middle, float radiusX, float radiusY, std::uint32_t colour, float alpha = 1,
              float softness = 1);
    // A line through all points.
    void stroke(std::span<const glm::vec2> points, float width, std::uint32_t colour, float alpha = 1);
    void blend(int x, int y, std::uint32_t colour, float alpha);

    // Returns the image at half the size, the next mip level of a texture.
    Pixmap halved() const;

private:
    int width_, height_;
    std::vector<std::uint8_t> bytes_;
};

}  // namespace korvale
