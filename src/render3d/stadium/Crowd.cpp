#include "render3d/stadium/Crowd.h"

#include "render3d/stadium/Grain.h"

#include <cstddef>

namespace korvale {

namespace {

std::uint32_t supporter(Grain& grain, const Stadium& stadium) {
    constexpr std::uint32_t others[]{0x1D2F42, 0x2E435A, 0x4A6076, 0x6C8196, 0x8FA2B2};
    const float who = grain.next();
    if (who < 1 / 3.f) return stadium.home;
    if (who < 0.43f) return stadium.away;
    return others[std::size_t(grain.next() * 5)];
}

constexpr std::uint32_t faces[]{0xE0B08C, 0xB98258, 0x7A4E34, 0xD9A074};

}  // namespace

Sketch paintCrowd(const Stadium& stadium) {
    constexpr int places = 32, rows = 16, cell = 16;
    Sketch picture(places * cell, rows * cell, 0x142638, 1);
    Grain grain{20260};
    for (int row = 0; row < rows; ++row) {
        picture.fill({0, float(row * cell + 13), places * cell, 3}, 0x0A1826, .8f);
        for (int i = 0; i < places; ++i) {
            if (grain.next() < .06f) continue;
            const float x = float(i * cell) + 8 + grain.next() * 3 - 1.5f, y = float(row * cell) + 8 + grain.next() * 2;
            picture.fill({x - 4, y, 8, 8}, supporter(grain, stadium));
            picture.disc({x, y - 2.5f}, 2.8f, 3.2f, faces[std::size_t(grain.next() * 4)]);
        }
    }
    return picture;
}

Sketch paintNearCrowd(const Stadium& stadium) {
    constexpr int places = 8, rows = 5, cell = 32;
    Sketch picture(places * cell, rows * cell + 96, 0x0A1826, 1);
    Grain grain{4711};
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < places; ++i) {
            if (grain.next() < .07f) continue;
            const float x = float(i * cell) + 16 + grain.next() * 6 - 3, y = float(row * 51) + 26 + grain.next() * 4;
            picture.disc({x, y}, 14, 11, supporter(grain, stadium), .95f, 4);
            picture.disc({x, y - 3}, 5.5f, 6, faces[std::size_t(grain.next() * 4)], .9f, 3);
        }
    return picture;
}

}  // namespace korvale
