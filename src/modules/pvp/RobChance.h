#pragma once

namespace korvale {

// How likely a piece can be won, by its chance in percent.
constexpr const char* chanceWords(double percent) {
    return percent <= 10   ? "极低概率"
           : percent <= 15 ? "低概率"
           : percent <= 30 ? "一般"
           : percent <= 40 ? "高概率"
                           : "极高概率";
}

}  // namespace korvale
