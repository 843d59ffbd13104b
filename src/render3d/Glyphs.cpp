/*
 * Holds the digits and some capital letters as lines of points and strokes them onto a pixmap.
 * `write` walks through the text, gets each character's lines from `glyphLines` and places their
 * points. The table behind it is built at the first request and stays unchanged. Points lie in a
 * box 10 wide and 20 high, with y downwards.
 */
#include "render3d/Glyphs.h"

#include <map>
#include <utility>
#include <vector>

namespace korvale {
namespace {

using Line = std::vector<glm::vec2>;

// `views` points into the points that `lines` owns. Moving a glyph keeps those in place, but a
// copy's views would still point into the first glyph.
struct Glyph {
    std::vector<Line> lines;
    std::vector<std::span<const glm::vec2>> views;

    explicit Glyph(std::vector<Line> drawn) : lines(std::move(drawn)) {
        for (const Line& line : lines) views.emplace_back(line);
    }
};

const std::map<char, Glyph>& glyphs() {
    // Lives until the program ends, which keeps the spans that `glyphLines` hands out valid.
    static const std::map<char, Glyph> all = [] {
        std::map<char, Glyph> g;
        // `emplace` keeps the first entry, so a second one for the same letter would have no
        // effect.
        const auto add = [&](char letter, std::vector<Line> lines) { g.emplace(letter, Glyph(std::move(lines))); };
        // Repeats its first point at the end to close the outline. Its strokes keep 2 away from
        // the box's edges, which leaves room for their width.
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
        // Three separate lines, each stroked by itself, so that the pen lifts between them.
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

std::span<const std::span<const glm::vec2>> glyphLines(char letter) {
    const auto at = glyphs().find(letter);
    // A character without a glyph, such as a space, has no lines; `write` then draws nothing but
    // still moves on.
    if (at == glyphs().end()) return {};
    return at->second.views;
}

void write(Pixmap& pixmap, const char* text, glm::vec2 at, float scaleX, float scaleY, float width,
           std::uint32_t colour, float alpha, float slant) {
    // Moves 12 units for a box of 10, which leaves 2 between characters. `at` is a copy, so the
    // caller's place stays.
    for (; *text != 0; ++text, at.x += 12 * scaleX)
        for (const auto line : glyphLines(*text)) {
            std::vector<glm::vec2> points;
            // Leans letters about the bottom of the box: with a slant of .2, a point at y = 2
            // moves 3.6 to the right and one at 18 just .4. `scaleX` doesn't affect this shift.
            for (const glm::vec2& p : line)
                points.push_back({at.x + p.x * scaleX + (20 - p.y) * slant, at.y + p.y * scaleY});
            pixmap.stroke(points, width, colour, alpha);
        }
}

}  // namespace korvale
