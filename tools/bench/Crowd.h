#pragma once

#include "runtime/base/Utf8.h"

#include <cmath>
#include <string>

// Scenes that all compared libraries draw in the same way.
namespace korvale::bench::crowd {

inline constexpr int sizes[] = {1000, 5000};
inline constexpr int images = 50;
inline constexpr int imageSide = 32;  // in pixels, also on the screen

// Objects with the same image are consecutive, as on real screens; changing the image is slow in some libraries.
inline int image(int picture, int pictures) {
    return picture * images / pictures;
}

struct Place {
    float x, y;
};
inline Place place(int picture, float time) {
    const float i = float(picture);
    return {620 + 600 * std::sin(time + i), 340 + 330 * std::cos(1.3f * i - time)};
}

inline constexpr int letterSize = 20;

// A screen full of text that changes in each frame.
inline std::string text(int frame) {
    std::string all;
    for (int i = 0; i < 1680; ++i) {
        rt::utf8::append(all, char32_t(0x4E00 + (frame * 7 + i) % 500));
        if (i % 56 == 55) all += '\n';
    }
    return all;
}

}  // namespace korvale::bench::crowd
