/*
 * Paints smooth-edged shapes into an image of four bytes per pixel, red first, with premultiplied
 * colour. Each shape works out how much of a pixel it covers and passes that as alpha to blend(),
 * which does the clipping and the mixing. Shapes may therefore reach over the border, and later
 * ones lie on top of earlier ones.
 */
#include "render3d/Pixmap.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

// The part of the pixel from i to i + 1 that lies between two edges.
float covered(int i, float from, float to) {
    // Edges at 2.25 and 5 cover 0.75 of pixel 2. Without overlap the difference is negative and
    // becomes 0.
    return std::clamp(std::min(float(i + 1), to) - std::max(float(i), from), 0.f, 1.f);
}

// The distance of a point from a line segment.
float distance(const glm::vec2& p, const glm::vec2& a, const glm::vec2& b) {
    const glm::vec2 way = b - a;
    const float square = glm::dot(way, way);
    // If both ends coincide, the length is 0 and the division is avoided; the result is then the
    // distance to that point.
    const float along = square > 0 ? std::clamp(glm::dot(p - a, way) / square, 0.f, 1.f) : 0;
    return glm::distance(p, a + along * way);
}

}  // namespace

Pixmap::Pixmap(int width, int height, std::uint32_t colour, float alpha)
    : width_(width), height_(height), bytes_(std::size_t(width) * std::size_t(height) * 4) {
    // The bytes start as zeros, which is fully transparent, so an alpha of 0 needs no painting.
    if (alpha > 0) fill({0, 0, float(width), float(height)}, colour, alpha);
}

void Pixmap::blend(int x, int y, std::uint32_t colour, float alpha) {
    if (x < 0 || y < 0 || x >= width_ || y >= height_ || alpha <= 0) return;
    std::uint8_t* pixel = &bytes_[(std::size_t(y) * width_ + x) * 4];
    const float over[]{float(colour >> 16 & 255), float(colour >> 8 & 255), float(colour & 255), 255};
    // The fourth entry of `over` is 255, so opacity is mixed by the same formula as colour. Pure
    // red at alpha 0.5 on an empty pixel gives 128, 0, 0, 128. alpha must not exceed 1, or the
    // result leaves the range of a byte.
    for (int i = 0; i < 4; ++i) pixel[i] = std::uint8_t(float(pixel[i]) * (1 - alpha) + over[i] * alpha + 0.5f);
}

void Pixmap::fill(const Area& area, std::uint32_t colour, float first, float last) {
    const float right = area.x + area.width, bottom = area.y + area.height;
    for (int y = std::max(0, int(std::floor(area.y))); y < std::min(height_, int(std::ceil(bottom))); ++y) {
        // The gradient is taken at the middle of a row: over a height of 4, going from 0 to 1, the
        // top row gets 0.125 and the bottom one 0.875.
        const float along = std::clamp((float(y) + 0.5f - area.y) / area.height, 0.f, 1.f);
        const float alpha = std::lerp(first, last, along) * covered(y, area.y, bottom);
        for (int x = std::max(0, int(std::floor(area.x))); x < std::min(width_, int(std::ceil(right))); ++x)
            blend(x, y, colour, alpha * covered(x, area.x, right));
    }
}

void Pixmap::disc(glm::vec2 middle, float radiusX, float radiusY, std::uint32_t colour, float alpha, float softness) {
    // Distances below are in units of the radius, so the softness in pixels is converted by the
    // smaller one. It must be above 0.
    const float soft = softness / std::min(radiusX, radiusY);
    for (int y = int(middle.y - radiusY - 1); y <= int(middle.y + radiusY + 1); ++y)
        for (int x = int(middle.x - radiusX - 1); x <= int(middle.x + radiusX + 1); ++x) {
            const float away =
                std::hypot((float(x) + 0.5f - middle.x) / radiusX, (float(y) + 0.5f - middle.y) / radiusY);
            // The rim itself gets half the alpha. With a radius of 10 and a softness of 2, the
            // fade runs from 9 to 11 pixels from the middle.
            blend(x, y, colour, alpha * std::clamp((1 - away) / soft + 0.5f, 0.f, 1.f));
        }
}

void Pixmap::stroke(std::span<const glm::vec2> points, float width, std::uint32_t colour, float alpha) {
    // Below two points there is no segment, and minmax needs at least one element.
    if (points.size() < 2) return;
    const auto [left, right] = std::ranges::minmax(points, {}, &glm::vec2::x);
    const auto [top, bottom] = std::ranges::minmax(points, {}, &glm::vec2::y);
    for (int y = int(top.y - width) - 1; y <= int(bottom.y + width) + 1; ++y)
        for (int x = int(left.x - width) - 1; x <= int(right.x + width) + 1; ++x) {
            float nearest = width;
            // Taking the nearest of all segments blends a pixel once, so joints and crossings
            // don't become darker in a translucent line. At a width of 3, alpha is full up to 1
            // pixel from the line, half at 1.5 and 0 at 2.
            for (std::size_t i = 1; i < points.size(); ++i)
                nearest = std::min(nearest, distance({float(x) + 0.5f, float(y) + 0.5f}, points[i - 1], points[i]));
            blend(x, y, colour, alpha * std::clamp(width / 2 - nearest + 0.5f, 0.f, 1.f));
        }
}

Pixmap Pixmap::halved() const {
    // A side never gets shorter than 1. With an odd side the last column or row is left out: 5
    // becomes 2, read from columns 0 to 3.
    Pixmap half(std::max(1, width_ / 2), std::max(1, height_ / 2));
    for (int y = 0; y < half.height_; ++y)
        for (int x = 0; x < half.width_; ++x)
            for (int i = 0; i < 4; ++i) {
                const auto at = [&](int dx, int dy) {
                    // The limit matters for a side of 1, where the second sample would lie outside
                    // and the first is used twice.
                    const int column = std::min(2 * x + dx, width_ - 1), row = std::min(2 * y + dy, height_ - 1);
                    return int(bytes_[(std::size_t(row) * width_ + column) * 4 + i]);
                };
                // Adding 2 rounds to the nearest: 0, 0, 1, 1 gives 1 instead of 0. As the colours
                // are premultiplied, transparent pixels don't tint the average.
                half.bytes_[(std::size_t(y) * half.width_ + x) * 4 + i] =
                    std::uint8_t((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1) + 2) / 4);
            }
    return half;
}

}  // namespace korvale
