#pragma once

namespace korvale {

// The chance that a piece can be won, in words; it is given in percent.
constexpr const char* chanceWords(double percent) {
    return percent <= 10   ? "极低概率"
           : percent <= 15 ? "低概率"
           : percent <= 30 ? "一般"
           : percent <= 40 ? "高概率"
                           : "极高概率";
}

}  // namespace korvale
