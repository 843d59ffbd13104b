/*
 * Paints a repeating tile of spectators, 32 places by 16 rows in cells of 16 pixels, so 512 by
 * 256. The random numbers start from a fixed seed, so the same stadium gives the same crowd; one
 * draw more or less changes all the places after it.
 */
#include "render3d/stadium/Crowd.h"

#include "render3d/Mesh.h"

namespace korvale {

std::uint32_t crowdCoat(XorShift& grain) {
    return grain.pick({0x1D2F42, 0x2E435A, 0x4A6076, 0x6C8196, 0xC8D2DA});
}

std::uint32_t crowdSkin(XorShift& grain) {
    return grain.pick({0xE0B08C, 0xB98258, 0x7A4E34, 0xD9A074});
}

Pixmap paintCrowd(const Stadium& stadium) {
    constexpr int places = 32, rows = 16, cell = 16;
    Pixmap picture(places * cell, rows * cell, 0x142638, 1);
    XorShift grain{20260};
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < places; ++i) {
            if (grain.next() < .03f) continue;
            // Odd rows are shifted by 8 pixels, half a cell, so that heads appear between those of
            // the next row.
            const float x = float(i * cell) + (row % 2 ? 12 : 4), y = float(row * cell), who = grain.next();
            // Up to .62 wears the home colour, from there to .70 the guests' colour, and the rest
            // neutral coats.
            const std::uint32_t shirt = who < .62f   ? stadium.home.first
                                        : who < .70f ? stadium.away.first
                                                     : crowdCoat(grain);
            const std::uint32_t worn = shaded(shirt, .7f + .4f * grain.next());
            // Drawn at both edges, because the texture repeats.
            for (const float at : {x, x - places * cell}) {
                picture.fill({at - 6.5f, y + 6, 13, 10}, worn, 1, .55f);
                picture.disc({at, y + 5}, 3.4f, 4, crowdSkin(grain));
            }
        }
    return picture;
}

}  // namespace korvale
