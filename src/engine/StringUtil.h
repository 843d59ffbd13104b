#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// String functions for forms and old tables. More are in ui/util/TextUtil.h.
namespace korvale::StringUtil {

bool checkMailString(std::string_view text);                // contains an e-mail address
std::string transformToSicientNumber(std::int64_t number);  // "1,234,567"
std::string remainFloatNum(double number, int digits);      // truncated; at least "0.1" if it has a fraction
bool isChinese(std::string_view text);                      // contains a Chinese character

// The width in columns: 1 for ASCII characters, 2 for Chinese ones, 4 for emoji.
std::size_t displayWidth(std::string_view text);
inline bool isStringExceedMaxChars(std::string_view text, std::size_t most) {
    return displayWidth(text) > most;
}
inline bool isStringExceedMinChars(std::string_view text, std::size_t least) {
    return displayWidth(text) < least;
}

std::string trimAll(std::string_view text);     // removes tabs and the private-use characters that some keyboards send
std::string handlerMsg(std::string_view text);  // "1,234.5万" becomes "1h234d5w", the names of the digit images

// The local date and time of a Unix time, without leading zeros: "2017-3-5 8:7:9".
std::string timeFormat(std::int64_t seconds, std::string_view dateSeparator = "-",
                       std::string_view timeSeparator = ":");
// The text's UTF-8 bytes, truncated or filled with zeros to this length.
std::vector<std::uint8_t> toByteArray(std::string_view text, std::size_t length);

}  // namespace korvale::StringUtil
