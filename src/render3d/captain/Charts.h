#pragma once

#include <glm/vec2.hpp>

namespace korvale::captain {

// The area of a body part on the kit texture, in pixels. Columns run from left to right, heights from top to bottom.
struct Chart {
    static constexpr int pictureWidth = 1024, pictureHeight = 512;
    // Repeats the edge, so that smaller mip levels don't blend with neighbouring areas.
    static constexpr float margin = 3;

    float x, y, width, height;

    // Both parameters from 0 to 1.
    constexpr glm::vec2 spot(float column, float down) const {
        return {(x + margin + column * (width - 2 * margin)) / pictureWidth,
                (y + margin + down * (height - 2 * margin)) / pictureHeight};
    }
};

namespace chart {
inline constexpr Chart shirt{0, 0, 704, 400}, shorts{0, 402, 352, 108}, sock{354, 402, 176, 108},
    sleeve{532, 402, 170, 108}, head{706, 0, 316, 224}, hair{706, 226, 156, 100}, boot{864, 226, 158, 100},
    ball{706, 328, 200, 100}, arm{908, 328, 56, 100}, leg{966, 328, 56, 100}, hand{910, 430, 40, 40},
    ear{910, 472, 40, 38}, neck{952, 472, 40, 38}, band{706, 430, 120, 40}, knit{994, 430, 28, 40},
    shadow{828, 430, 80, 80};
}  // namespace chart
}  // namespace korvale::captain
