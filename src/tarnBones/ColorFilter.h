#pragma once

#include <array>

namespace korvale::tarn {

// A colour matrix: each of red, green, blue and alpha becomes a weighted sum of all four, plus an offset. Each
// function replaces the whole matrix; to combine effects, give a node several filters.
class ColorFilter {
public:
    using Matrix = std::array<float, 20>;

    ColorFilter() { clear(); }

    void clear();  // nodes ignore the filter then
    void invert();
    void adjustSaturation(float amount);  // 0: unchanged, -1: grey
    void adjustContrast(float amount);
    void adjustBrightness(float amount);
    void adjustHue(float amount);  // 1: half a turn on the colour wheel
    void adjustRGBA(const std::array<float, 4>& times, const std::array<float, 4>& plus);

    bool isSet() const { return set_; }
    const Matrix& matrix() const { return matrix_; }

private:
    void setMatrix(const Matrix& matrix);

    Matrix matrix_{};
    bool set_ = false;
};

}  // namespace korvale::tarn
