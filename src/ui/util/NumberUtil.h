#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Formats numbers.
namespace korvale::NumberUtil {

std::string formatWan(std::int64_t number, std::string_view unit = "万");  // 12345: "1.2万"; rounded towards 0
std::string formatMoney(std::uint32_t amount);  // 124450000: "12445万"; at most as wide as "1000.9万"
std::string chineseDigit(int digit);            // "零" to "九"; empty for other numbers
std::string toFixed(double number, int decimals = 0);
std::string signedText(double number);  // "+3", "0", "-3"

}  // namespace korvale::NumberUtil
