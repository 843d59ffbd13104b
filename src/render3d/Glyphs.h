#pragma once

#include "render3d/Pixmap.h"

#include <cstdint>
#include <span>

namespace korvale {

// The strokes of a digit or capital letter in a box of 10 × 20.
std::span<const std::span<const glm::vec2>> glyphLines(char letter);

void write(Pixmap& pixmap, const char* text, glm::vec2 at, float scaleX, float scaleY, float width,
           std::uint32_t colour, float alpha = 1, float slant = 0);

}  // namespace korvale
