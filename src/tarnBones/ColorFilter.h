#pragma once

#include <array>

namespace korvale::tarn {

// A colour matrix: for each of red, green, blue and alpha how much of the four it takes, then what is added. One sets
// the whole matrix; effects are put together by giving a node several filters.
class ColorFilter {
public:
    using Matrix = std::array<float, 20>;

    ColorFilter() { clear(); }

    void clear();  // nodes ignore it then
    void invert();
    void adjustSaturation(float amount);  // 0 leaves all as it is, -1 is grey
    void adjustContrast(float amount);
    void adjustBrightness(float amount);
    void adjustHue(float amount);  // 1 is half a turn
    void adjustRGBA(const std::array<float, 4>& times, const std::array<float, 4>& plus);

    bool isSet() const { return set_; }
    const Matrix& matrix() const { return matrix_; }

private:
    void take(const Matrix& matrix);

    Matrix matrix_{};
    bool set_ = false;
};

}  // namespace korvale::tarn
