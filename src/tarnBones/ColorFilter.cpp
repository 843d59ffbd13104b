/*
 * Fills the 20 numbers of a colour matrix: four rows of four weights, one row per resulting
 * channel, then four offsets. The adjusting functions end in setMatrix(), which also marks the
 * filter as set; clear() takes that mark away.
 */
#include "tarnBones/ColorFilter.h"

#include <cmath>
#include <numbers>

namespace korvale::tarn {
namespace {

// Gives 16 of the 20 numbers; the offsets are zero by initialisation.
constexpr ColorFilter::Matrix identity{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
constexpr float red = 0.299f, green = 0.587f, blue = 0.114f;  // luminance weights

}  // namespace

void ColorFilter::clear() {
    matrix_ = identity;
    set_ = false;
}

void ColorFilter::setMatrix(const Matrix& matrix) {
    matrix_ = matrix;
    set_ = true;
}

void ColorFilter::invert() {
    setMatrix({-1, 0, 0, 0, 0, -1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1});
}

void ColorFilter::adjustSaturation(float amount) {
    // An amount of 0 gives k = 1 and i = 0, the identity. With -1, k = 0 and i = 1, so the three
    // colour rows become the same luminance sum. The weights of a row add up to 1, which leaves
    // greys unchanged.
    const float k = amount + 1, i = -amount;
    setMatrix({red * i + k, green * i, blue * i, 0, red * i, green * i + k, blue * i, 0, red * i, green * i,
               blue * i + k, 0, 0, 0, 0, 1});
}

void ColorFilter::adjustContrast(float amount) {
    // The offset keeps the middle value 0.5 in place: an amount of 1 gives k = 2 and off = -0.5,
    // so 0.5 stays and 0.75 becomes 1.
    const float k = amount + 1, off = (1 - k) / 2;
    setMatrix({k, 0, 0, 0, 0, k, 0, 0, 0, 0, k, 0, 0, 0, 0, 1, off, off, off, 0});
}

void ColorFilter::adjustBrightness(float amount) {
    Matrix matrix = identity;
    matrix[16] = matrix[17] = matrix[18] = amount;
    setMatrix(matrix);
}

void ColorFilter::adjustRGBA(const std::array<float, 4>& times, const std::array<float, 4>& plus) {
    Matrix matrix{};
    for (std::size_t i = 0; i < 4; ++i) {
        // Steps of 5 follow the diagonal: 0, 5, 10 and 15.
        matrix[5 * i] = times[i];
        matrix[16 + i] = plus[i];
    }
    setMatrix(matrix);
}

void ColorFilter::adjustHue(float amount) {
    // At an angle of 0 the rows reduce to the identity. In a row, the cosine terms cancel out and
    // so do the sine terms, so greys keep their value at any angle.
    const float angle = amount * std::numbers::pi_v<float>, c = std::cos(angle), s = std::sin(angle);
    setMatrix({red + 0.701f * c - red * s, green - green * c - green * s, blue - blue * c + 0.886f * s, 0,
               red - red * c + 0.143f * s, green + 0.413f * c + 0.140f * s, blue - blue * c - 0.283f * s, 0,
               red - red * c - 0.701f * s, green - green * c + green * s, blue + 0.886f * c + blue * s, 0, 0, 0, 0, 1});
}

}  // namespace korvale::tarn
