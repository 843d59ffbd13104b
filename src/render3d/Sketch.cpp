/*
 * Draws antialiased shapes and letters into an array of premultiplied 8-bit RGBA pixels. fill(),
 * disc() and stroke() scale their measures by detail_, work out how far a pixel is covered and
 * leave clipping and mixing to blend(), which takes real pixels. write() fetches the polylines of
 * a letter from a table built on first use and strokes them one by one. halved() averages blocks
 * of pixels for the next mip level.
 */
#include "render3d/Sketch.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace korvale {

namespace {

// How much of the pixel from i to i + 1 lies between two edges.
float covered(int i, float from, float to) {
    // Between edges 2.25 and 5, pixel 2 gets 0.75, pixel 4 gets 1 and pixel 5 gets 0.
    return std::clamp(std::min(float(i + 1), to) - std::max(float(i), from), 0.f, 1.f);
}

float distance(Sketch::Spot p, Sketch::Spot a, Sketch::Spot b) {
    const float dx = b.x - a.x, dy = b.y - a.y, length = dx * dx + dy * dy;
    // length is the squared length, as the projection needs it. For two equal points along is 0,
    // and the result is the distance to that point.
    const float along = length > 0 ? std::clamp(((p.x - a.x) * dx + (p.y - a.y) * dy) / length, 0.f, 1.f) : 0;
    return std::hypot(p.x - a.x - along * dx, p.y - a.y - along * dy);
}

using Line = std::vector<Sketch::Spot>;

// views points into lines, so that glyphLines() can hand out spans. A move keeps those buffers in
// place, but a copied Glyph would still look into the one it came from.
struct Glyph {
    std::vector<Line> lines;
    std::vector<std::span<const Sketch::Spot>> views;

    explicit Glyph(std::vector<Line> drawn) : lines(std::move(drawn)) {
        for (const Line& line : lines) views.emplace_back(line);
    }
};

// Letters stand on a grid 20 high with y pointing down, their strokes between 2 and 18. Spans into
// this map stay valid, as it is static and not changed once built.
const std::map<char, Glyph>& glyphs() {
    static const std::map<char, Glyph> all = [] {
        std::map<char, Glyph> g;
        const auto add = [&](char letter, std::vector<Line> lines) { g.emplace(letter, Glyph(std::move(lines))); };
        add('0', {{{2, 5},
                   {3, 2.8f},
                   {5, 2},
                   {7, 2.8f},
                   {8, 5},
                   {8, 15},
                   {7, 17.2f},
                   {5, 18},
                   {3, 17.2f},
                   {2, 15},
                   {2, 5}}});
        add('1', {{{2.6f, 5.2f}, {6, 2.2f}, {6, 18}}});
        add('2', {{{2, 5.4f}, {3, 2.9f}, {5, 2}, {7, 2.9f}, {8, 5.4f}, {7.4f, 8}, {2, 18}, {8.4f, 18}}});
        add('3', {{{2, 4.6f},
                   {3.2f, 2.5f},
                   {5, 2},
                   {7, 2.9f},
                   {7.8f, 5.6f},
                   {7, 8.6f},
                   {4.6f, 9.6f},
                   {7, 10.4f},
                   {8, 13.6f},
                   {7, 17},
                   {5, 18},
                   {3, 17.4f},
                   {2, 15.2f}}});
        add('4', {{{6.6f, 18}, {6.6f, 2.2f}, {1.6f, 13}, {8.6f, 13}}});
        add('5', {{{7.8f, 2.2f},
                   {2.8f, 2.2f},
                   {2.4f, 9.2f},
                   {5, 8.2f},
                   {7.2f, 9.4f},
                   {8, 13},
                   {7, 17},
                   {5, 18},
                   {3, 17.4f},
                   {2, 15.4f}}});
        add('6', {{{7.6f, 4.2f},
                   {6.4f, 2.4f},
                   {5, 2},
                   {3, 3},
                   {2, 6.4f},
                   {2, 14.6f},
                   {3, 17.2f},
                   {5, 18},
                   {7, 17.2f},
                   {8, 13.6f},
                   {7, 10.2f},
                   {5, 9.2f},
                   {3, 10.2f},
                   {2, 12.6f}}});
        add('7', {{{1.8f, 2.2f}, {8.2f, 2.2f}, {4, 18}}});
        add('8', {{{5, 9.4f},
                   {2.9f, 8.2f},
                   {2.2f, 5.6f},
                   {3, 2.8f},
                   {5, 2},
                   {7, 2.8f},
                   {7.8f, 5.6f},
                   {7.1f, 8.2f},
                   {5, 9.4f},
                   {2.8f, 10.8f},
                   {2, 13.8f},
                   {3, 17.2f},
                   {5, 18},
                   {7, 17.2f},
                   {8, 13.8f},
                   {7.2f, 10.8f},
                   {5, 9.4f}}});
        add('9', {{{2.4f, 15.8f},
                   {3.6f, 17.6f},
                   {5, 18},
                   {7, 17},
                   {8, 13.6f},
                   {8, 5.4f},
                   {7, 2.8f},
                   {5, 2},
                   {3, 2.8f},
                   {2, 6.4f},
                   {3, 9.8f},
                   {5, 10.8f},
                   {7, 9.8f},
                   {8, 7.4f}}});
        add('K', {{{2, 2}, {2, 18}}, {{8.4f, 2}, {2.2f, 10.6f}}, {{4.2f, 8}, {8.6f, 18}}});
        add('O', {{{2, 2}, {8.4f, 2}, {8.4f, 18}, {2, 18}, {2, 2}}});
        add('R', {{{2, 18}, {2, 2}, {8.2f, 2}, {8.2f, 10}, {2, 10}}, {{5, 10}, {8.6f, 18}}});
        add('V', {{{1.4f, 2}, {5, 18}, {8.8f, 2}}});
        add('A', {{{1.4f, 18}, {5, 2}, {8.8f, 18}}, {{2.8f, 12.6f}, {7.4f, 12.6f}}});
        add('L', {{{2, 2}, {2, 18}, {8.4f, 18}}});
        add('E', {{{8.4f, 2}, {2, 2}, {2, 18}, {8.4f, 18}}, {{2, 10}, {7.4f, 10}}});
        return g;
    }();
    return all;
}

}  // namespace

Sketch::Sketch(int width, int height, std::uint32_t colour, float alpha, int detail)
    : width_(width * detail),
      height_(height * detail),
      detail_(float(detail)),
      bytes_(std::size_t(width_) * std::size_t(height_) * 4) {
    // The pixels start at 0, fully transparent. fill() does its own scaling, so it takes the
    // unscaled size: 100 by 50 at detail 2 covers 200 by 100 pixels.
    if (alpha > 0) fill({0, 0, float(width), float(height)}, colour, alpha);
}

void Sketch::blend(int x, int y, std::uint32_t colour, float alpha) {
    // disc() and stroke() count on this check, as their loops can run past the image.
    if (x < 0 || y < 0 || x >= width_ || y >= height_ || alpha <= 0) return;
    std::uint8_t* pixel = &bytes_[(std::size_t(y) * width_ + x) * 4];
    // The fourth entry treats opacity like a colour of 255: 0.5 of a 200 on an empty pixel gives
    // 100, with opacity 128. Alpha must not exceed 1, or the sum may no longer fit a byte.
    const float over[]{float(colour >> 16 & 255), float(colour >> 8 & 255), float(colour & 255), 255};
    for (int i = 0; i < 4; ++i) pixel[i] = std::uint8_t(float(pixel[i]) * (1 - alpha) + over[i] * alpha + 0.5f);
}

void Sketch::fill(const Area& place, std::uint32_t colour, float first, float last) {
    const Area area{place.x * detail_, place.y * detail_, place.width * detail_, place.height * detail_};
    const float right = area.x + area.width, bottom = area.y + area.height;
    for (int y = std::max(0, int(std::floor(area.y))); y < std::min(height_, int(std::ceil(bottom))); ++y) {
        const float along = std::clamp((float(y) + 0.5f - area.y) / area.height, 0.f, 1.f);
        // Row and column coverage are multiplied, so a corner pixel half covered both ways gets a
        // quarter of the opacity.
        const float alpha = std::lerp(first, last, along) * covered(y, area.y, bottom);
        for (int x = std::max(0, int(std::floor(area.x))); x < std::min(width_, int(std::ceil(right))); ++x)
            blend(x, y, colour, alpha * covered(x, area.x, right));
    }
}

void Sketch::disc(Spot middle, float radiusX, float radiusY, std::uint32_t colour, float alpha, float softness) {
    middle = {middle.x * detail_, middle.y * detail_};
    radiusX *= detail_, radiusY *= detail_, softness *= detail_;
    // Turns the softness from pixels into a share of the smaller radius, the unit of away. Radius
    // 10 and softness 2 give 0.2: full opacity up to 9 pixels, half at 10, none from 11.
    const float soft = softness / std::min(radiusX, radiusY);
    for (int y = int(middle.y - radiusY - 1); y <= int(middle.y + radiusY + 1); ++y)
        for (int x = int(middle.x - radiusX - 1); x <= int(middle.x + radiusX + 1); ++x) {
            const float away =
                std::hypot((float(x) + 0.5f - middle.x) / radiusX, (float(y) + 0.5f - middle.y) / radiusY);
            blend(x, y, colour, alpha * std::clamp((1 - away) / soft + 0.5f, 0.f, 1.f));
        }
}

void Sketch::stroke(std::span<const Spot> line, float width, std::uint32_t colour, float alpha) {
    if (line.size() < 2) return;
    std::vector<Spot> points;
    for (const Spot& point : line) points.push_back({point.x * detail_, point.y * detail_});
    width *= detail_;
    const auto [left, right] = std::ranges::minmax(points, {}, &Spot::x);
    const auto [top, bottom] = std::ranges::minmax(points, {}, &Spot::y);
    for (int y = int(top.y - width) - 1; y <= int(bottom.y + width) + 1; ++y)
        for (int x = int(left.x - width) - 1; x <= int(right.x + width) + 1; ++x) {
            float nearest = width;
            // The nearest segment decides and the pixel is blended once, so a see-through line
            // does not thicken at its joints.
            for (std::size_t i = 1; i < points.size(); ++i)
                nearest = std::min(nearest, distance({float(x) + 0.5f, float(y) + 0.5f}, points[i - 1], points[i]));
            // At width 6 the line is full up to 2.5 pixels from its middle, half at 3 and gone
            // from 3.5.
            blend(x, y, colour, alpha * std::clamp(width / 2 - nearest + 0.5f, 0.f, 1.f));
        }
}

Sketch Sketch::halved() const {
    Sketch half(std::max(1, width_ / 2), std::max(1, height_ / 2));
    for (int y = 0; y < half.height_; ++y)
        for (int x = 0; x < half.width_; ++x)
            for (int i = 0; i < 4; ++i) {
                const auto at = [&](int dx, int dy) {
                    // The limit matters when a side is a single pixel: it stays 1 in the half, and
                    // its pixel is read twice.
                    const int column = std::min(2 * x + dx, width_ - 1), row = std::min(2 * y + dy, height_ - 1);
                    return int(bytes_[(std::size_t(row) * width_ + column) * 4 + i]);
                };
                // Adding 2 rounds to the nearest. Premultiplied channels can be averaged as they
                // are, without weighting by opacity.
                half.bytes_[(std::size_t(y) * half.width_ + x) * 4 + i] =
                    std::uint8_t((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1) + 2) / 4);
            }
    return half;
}

std::span<const std::span<const Sketch::Spot>> glyphLines(char letter) {
    const auto at = glyphs().find(letter);
    // A character without a glyph has no lines, so write() leaves a gap as wide as a letter.
    if (at == glyphs().end()) return {};
    return at->second.views;
}

void write(Sketch& sketch, const char* text, Sketch::Spot at, float scaleX, float scaleY, float width,
           std::uint32_t colour, float alpha, float slant) {
    for (; *text != 0; ++text, at.x += 12 * scaleX)
        for (const auto line : glyphLines(*text)) {
            std::vector<Sketch::Spot> points;
            // Leans the letter to the right: at slant 0.8 a point at y = 2 moves by 14.4, one at y
            // = 18 by 1.6. The shift does not depend on scaleX.
            for (const Sketch::Spot& p : line)
                points.push_back({at.x + p.x * scaleX + (20 - p.y) * slant, at.y + p.y * scaleY});
            sketch.stroke(points, width, colour, alpha);
        }
}

}  // namespace korvale
