/*
 * Paints the two square textures of a figure, one for body and clothes and one for hair. The areas
 * correspond to the texture ranges of the tubes in Figure.cpp and reach a little beyond them, so
 * that filtering doesn't pull in a neighbour's colour. Painting goes from the bottom layer up:
 * skin and shirt, pattern, shading with the other clothes, and the number at last. Changing the
 * order changes what stays visible.
 */
#include "render3d/figure/Kit.h"

#include "render3d/Glyphs.h"

#include <string>
#include <vector>

namespace korvale {
namespace {

// Laid on with an opacity of .5 at most, so it darkens the colour beneath instead of replacing it.
constexpr std::uint32_t night = 0x04101C;

// An area with the opacities at its two ends. Equal values give an even tint, and 1, 1 covers what
// was there.
struct Patch {
    Pixmap::Area area;
    std::uint32_t colour;
    float first, last;
};

void paintPattern(Pixmap& picture, const Kit& kit) {
    const std::uint32_t stripe = kit.stripe;
    if (kit.pattern <= Kit::Trim) {
        for (const Pixmap::Area& trim :
             {Pixmap::Area{0, 45, 92, 5}, {92, 16.5f, 36, 7.5f}, {0, 0, 3, 45}, {44, 0, 4, 45}, {90, 0, 2, 45}})
            picture.fill(trim, stripe);
    } else if (kit.pattern == Kit::Stripes) {
        // The half of the shirt from column 46 carries the stripes; the number goes on the other
        // half. The fifth stripe ends at 50 + 35.2 + 4.4 = 89.6, just before the sleeves at 92.
        for (int i = 0; i < 5; ++i) picture.fill({50 + 8.8f * float(i), 0, 4.4f, 50}, stripe);
        for (int i = 0; i < 4; ++i) picture.fill({94 + 9.f * float(i), 0, 4.5f, 20}, stripe);
    } else if (kit.pattern == Kit::Hoops) {
        for (int i = 0; i < 4; ++i) picture.fill({46, 4 + 11.f * float(i), 46, 5.5f}, stripe);
        for (int i = 0; i < 2; ++i) picture.fill({92, 4 + 10.f * float(i), 36, 5}, stripe);
    } else if (kit.pattern == Kit::Sash) {
        const glm::vec2 sash[]{{50, 4}, {88, 44}};
        picture.stroke(sash, 11, stripe);
        picture.fill({0, 45, 92, 3}, stripe);
        picture.fill({92, 18, 36, 3}, stripe);
    } else {
        // Also catches pattern numbers above Halves. The colour starts at 69, the middle between
        // 46 and 92.
        picture.fill({69, 0, 23, 50}, stripe);
        picture.fill({92, 0, 18, 24}, stripe);
    }
    // The area behind the number stays plain.
    if (kit.pattern == Kit::Stripes || kit.pattern == Kit::Hoops) picture.fill({6, 8, 34, 32}, kit.shirt);
}

void paintNumber(Pixmap& picture, const Kit& kit) {
    // Upside down, like the shirt on the texture.
    const std::string text = std::to_string(kit.shirtNumber);
    // Digits advance by 12 to the left, so two of them start at 35 and 23, evenly around the 29 of
    // a single one.
    float x = text.size() > 1 ? 35 : 29;
    for (const char digit : text) {
        for (const auto line : glyphLines(digit)) {
            std::vector<glm::vec2> points;
            // Subtracting both coordinates turns the digit by half a turn; negating only one would
            // mirror it.
            for (const glm::vec2& p : line) points.push_back({x - p.x * 1.2f, 36.5f - p.y * 1.32f});
            picture.stroke(points, 3.2f, kit.number);
        }
        x -= 12;
    }
}

}  // namespace

Pixmap paintKit(const Kit& kit) {
    Pixmap picture(kitSize, kitSize, 0, 1);
    const auto fill = [&](const std::vector<Patch>& patches) {
        for (const Patch& p : patches) picture.fill(p.area, p.colour, p.first, p.last);
    };
    fill({{{92, 24, 36, 104}, kit.skin, 1, 1},
          {{46, 78, 46, 50}, kit.skin, 1, 1},
          {{46, 24, 82, 104}, 0xE8803C, .26f, .26f},
          {{92, 24, 36, 8}, night, .34f, .34f},
          {{92, 32, 36, 6}, 0x5A1E0A, .16f, .16f},
          {{92, 60, 36, 6}, night, .26f, .26f},
          {{46, 116, 46, 12}, 0x5A1E0A, .38f, .38f},
          {{0, 0, 92, 78}, kit.shirt, 1, 1},
          {{92, 0, 36, 24}, kit.shirt, 1, 1}});
    // Gives the keeper long sleeves by covering the skin of the arms, and has to come after the
    // skin for that.
    if (kit.keeper) fill({{{92, 60, 36, 28}, kit.shirt, 1, 1}, {{0, 78, 46, 27}, kit.shirt, 1, 1}});
    // Comes before the shading, so that the folds and hems darken the pattern as well.
    paintPattern(picture, kit);
    fill({{{0, 0, 92, 34}, night, .3f, 0},
          {{0, 0, 92, 1.6f}, night, .4f, .4f},
          {{92, 20.5f, 36, 3.5f}, night, .5f, .5f},
          {{3.4f, 50, 85.2f, 28}, kit.shorts, 1, 1},
          {{0, 78, 46, 12}, kit.shorts, 1, 1},
          {{0, 50, 92, 13}, night, .3f, 0},
          {{0, 74.6f, 92, 3.4f}, night, .5f, .5f},
          {{0, 78, 46, 5}, kit.socks, 1, 1},
          {{0, 85.6f, 46, 19.4f}, kit.socks, 1, 1},
          {{0, 78, 46, 1.8f}, night, .3f, .3f},
          {{0, 98, 46, 7}, night, .12f, .12f},
          {{0, 105, 46, 23}, kit.boots, 1, 1},
          {{0, 105, 4.6f, 23}, 0x10161D, 1, 1},
          {{41.4f, 105, 4.6f, 23}, 0x10161D, 1, 1}});
    // The gloves cover the rows of the hands, which start at 90, with a coloured band at the
    // wrist.
    if (kit.keeper) fill({{{92, 88, 36, 40}, 0xE9F2F6, 1, 1}, {{92, 88, 36, 4}, 0x2BD98A, 1, 1}});
    paintNumber(picture, kit);
    return picture;
}

Pixmap paintHair(const Kit& kit) {
    Pixmap picture(kitSize, kitSize, kit.hair, 1);
    const float all = kitSize;
    // The rows run from the whorl down to the rim of the hair. The tints therefore brighten the
    // top of the head and darken the hair towards its edge, as the light is painted in here.
    picture.fill({0, 0, all, all}, 0x3A1E0A, .34f);
    picture.fill({0, 0, all, all * .55f}, 0x9FC4E8, .3f, .02f);
    picture.fill({0, all * .55f, all, all * .45f}, 0, 0, .45f);
    if (kit.hairStyle == Kit::FullHair) {
        // Odd columns sit 10 rows lower, half the distance between two discs, which breaks up the
        // grid.
        for (int column = 0; column < 16; ++column)
            for (int row = 0; row < 7; ++row)
                picture.disc({float(column * 8 + 4), float(row * 20 + (column % 2 ? 18 : 8))}, 6, 6, 0xFFFFFF, .06f);
    } else {
        // Stripes along the columns follow the strands from whorl to rim.
        for (int i = 0; i < 8; ++i) picture.fill({4 + 16.f * float(i), 0, 6, all}, 0x9FC4E8, .05f);
    }
    return picture;
}

}  // namespace korvale
