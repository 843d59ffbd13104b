#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Texts as forms and old tables want them. More of the kind: ui/util/TextUtil.h.
namespace korvale::StringUtil {

bool checkMailString(std::string_view text);                // holds a mail address somewhere
std::string transformToSicientNumber(std::int64_t number);  // "1,234,567"
std::string remainFloatNum(double number, int digits);  // cut, not rounded; never below "0.1" when it has a fraction
bool isChinese(std::string_view text);                  // holds a Chinese letter

// The width of a text: Latin letters are one wide, Chinese ones two, pictures four.
std::size_t displayWidth(std::string_view text);
inline bool isStringExceedMaxChars(std::string_view text, std::size_t most) {
    return displayWidth(text) > most;
}
inline bool isStringExceedMinChars(std::string_view text, std::size_t least) {
    return displayWidth(text) < least;
}

std::string trimAll(std::string_view text);     // without tabs and the private letters that some keyboards send
std::string handlerMsg(std::string_view text);  // "1,234.5万" as "1h234d5w", the names of pictures of digits

}  // namespace korvale::StringUtil
