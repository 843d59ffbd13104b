#include "render3d/stadium/Grass.h"

#include "data/match/Measures.h"
#include "render3d/stadium/Grain.h"
#include "render3d/stadium/Pitch.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace korvale {

namespace {

// Smooth noise that fits its own other side.
class Cloud {
public:
    Cloud(int cells, std::uint32_t seed) : cells_(cells), values_(std::size_t(cells) * cells) {
        Grain grain{seed};
        for (float& value : values_) value = grain.next() * 2 - 1;
    }
    float operator()(float x, float y) const {
        const float u = x * float(cells_), v = y * float(cells_);
        const int column = int(u), row = int(v);
        const auto ease = [](float t) { return t * t * (3 - 2 * t); };
        const auto value = [&](int c, int r) { return values_[std::size_t((r % cells_) * cells_ + c % cells_)]; };
        const float a = ease(u - float(column)), b = ease(v - float(row));
        return std::lerp(std::lerp(value(column, row), value(column + 1, row), a),
                         std::lerp(value(column, row + 1), value(column + 1, row + 1), a), b);
    }

private:
    int cells_;
    std::vector<float> values_;
};

// 1 on every other whole number's stretch, -1 on those between; its edges are as soft as grass.
float stripe(float value) {
    return std::clamp(-std::sin(value * std::numbers::pi_v<float>) * 14, -1.f, 1.f);
}

// 1 where the grass lies towards the light, -1 where it lies away from it.
float mown(int pattern, float x, float z) {
    constexpr float bandWidth = 105 / 18.f;
    switch (pattern) {
        case 2:
            return stripe(z / (68 / 12.f));
        case 3:
            return -stripe(x / bandWidth) * stripe(z / bandWidth);
        case 4:
            return stripe((x + z * 0.6f) / 6.6f);
        case 5:
            return -stripe((x + z) / 9) * stripe((x - z) / 9);
        case 6:
            return stripe(std::hypot(x, z) / 6);
        case 7:
            return stripe(x / (105 / 30.f));
        case 8:
            return 0.6f * (stripe(x / bandWidth) + stripe(z / bandWidth));
        case 9:
            return stripe((std::abs(x) + std::abs(z) * 0.7f) / 6.6f);
        case 10:
            return stripe(x / (105 / 10.f));
        default:
            return stripe(x / bandWidth);
    }
}

}  // namespace

Sketch paintGrass() {
    constexpr int size = 256;
    const Cloud broad(8, 11), middle(24, 23), fine(56, 37);
    Sketch picture(size, size, 0x208350, 1);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float u = float(x) / size, v = float(y) / size;
            const float noise = .5f * broad(u, v) + .35f * middle(u, v) + .25f * fine(u, v);
            picture.blend(x, y, noise > 0 ? 0xB8FF9A : 0x03141C, std::abs(noise) * (noise > 0 ? .05f : .09f));
        }
    return picture;
}

Sketch paintPattern(int pattern) {
    constexpr int width = 1024, height = 512;
    Sketch picture(width, height);
    const auto soft = [](float x, float z, float mx, float mz, float rx, float rz) {
        const float away = std::hypot((x - mx) / rx, (z - mz) / rz);
        return away < 1 ? (1 - away * away) * (1 - away * away) : 0;
    };
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const float x = ((float(column) + .5f) / width * 2 - 1) * groundHalfLength;
            const float z = (1 - (float(row) + .5f) / height * 2) * groundHalfWidth;
            float light = 0;
            for (const float mx : {-38.f, 0.f, 38.f})
                for (const float mz : {-20.f, 22.f}) light = std::max(light, soft(x, z, mx, mz, 30, 24));
            const float beyond = std::max({std::abs(x) - pitch::halfLength, std::abs(z) - pitch::halfWidth, 0.f});
            float worn = 0;
            for (const float end : {-1.f, 1.f}) {
                worn = std::max(worn, .30f * soft(x, z, end * 49.5f, 0, 4.2f, 5));
                worn = std::max(worn, .16f * soft(x, z, end * 41.5f, 0, 1.6f, 1.6f));
            }
            worn = std::max(worn, .14f * soft(x, z, 0, 0, 2.4f, 2.4f));
            const float lying = mown(pattern, x, z);
            picture.blend(column, row, 0x7C8A4A, worn);
            picture.blend(column, row, lying > 0 ? 0xB8FF9A : 0x03141C, std::abs(lying) * (lying > 0 ? .10f : .07f));
            picture.blend(column, row, 0xB8FF9A, .10f * light);
            picture.blend(column, row, 0x03141C, .42f * std::clamp(beyond / pitch::boardsBehind, 0.f, 1.f));
        }
    return picture;
}

}  // namespace korvale
