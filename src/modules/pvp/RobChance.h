#pragma once

namespace korvale {

// Converts the chance to win a piece, in percent, to one of five levels.
constexpr int chanceStep(double percent) {
    return percent <= 10 ? 1 : percent <= 15 ? 2 : percent <= 30 ? 3 : percent <= 40 ? 4 : 5;
}

constexpr const char* chanceText(double percent) {
    constexpr const char* words[] = {"极低概率", "低概率", "一般", "高概率", "极高概率"};
    return words[chanceStep(percent) - 1];
}

}  // namespace korvale
