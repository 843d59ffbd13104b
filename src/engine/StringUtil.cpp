/*
 * Independent helpers that check, shorten and format text. Where single characters matter, the
 * UTF-8 is decoded first, because one Chinese character takes several bytes.
 */
#include "engine/StringUtil.h"

#include "runtime/base/Numbers.h"
#include "runtime/base/Utf8.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <regex>

namespace korvale::StringUtil {

bool checkMailString(std::string_view text) {
    static const std::regex mail(R"(\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*)");
    return std::regex_search(text.begin(), text.end(), mail);
}

std::string transformToSicientNumber(std::int64_t number) {
    std::string text = std::to_string(number);
    // Counts the minus sign as one place, so that no comma follows it directly: "-123456" gets a
    // comma at 4 and stops at 1, giving "-123,456".
    const int sign = number < 0;
    for (int at = int(text.size()) - 3; at > sign; at -= 3) text.insert(std::size_t(at), 1, ',');
    return text;
}

std::string remainFloatNum(double number, int digits) {
    const std::string text = rt::shortest(number);
    const auto point = text.find('.');
    if (point == text.npos) return text;
    // Cuts without rounding: 2.789 with two digits gives "2.78", and 2.5 stays "2.5". A result
    // such as "0.05" is then raised to "0.1".
    const std::string cut = text.substr(0, point + 1 + std::size_t(digits));
    return rt::parseDoublePrefix(cut).value_or(0) < 0.1 ? "0.1" : cut;
}

bool isChinese(std::string_view text) {
    // Covers ideographs only; Chinese punctuation such as "。" lies outside this range.
    return std::ranges::any_of(rt::utf8::decode(text), [](char32_t c) { return c >= 0x4E00 && c <= 0x9FA5; });
}

std::size_t displayWidth(std::string_view text) {
    std::size_t width = 0;
    // Counts UTF-16 units. An emoji outside the basic plane has two units of width 2, hence 4;
    // "a中" gives 3.
    for (const char16_t unit : rt::utf8::units(text)) width += unit > 0 && unit < 128 ? 1 : 2;
    return width;
}

std::string trimAll(std::string_view text) {
    std::u32string letters = rt::utf8::decode(text);
    std::erase_if(letters, [](char32_t c) { return c == '\t' || c == 0xF0D8 || (c >= 0xE7D5 && c <= 0xE7E5); });
    return rt::utf8::encode(letters);
}

std::string handlerMsg(std::string_view text) {
    std::u32string letters = rt::utf8::decode(text);
    constexpr std::u32string_view from = U".,万亿", to = U"dhwy";
    // Each character found in `from` is replaced by the one at the same position in `to`, so both
    // must stay equally long; others are kept.
    for (char32_t& letter : letters)
        if (const auto at = from.find(letter); at != from.npos) letter = to[at];
    return rt::utf8::encode(letters);
}

std::string timeFormat(std::int64_t seconds, std::string_view dateSeparator, std::string_view timeSeparator) {
    const std::tm t = fmt::localtime(std::time_t(seconds));
    // Argument 0 is the separator. `tm_year` counts from 1900 and `tm_mon` from 0, so 117 and 2
    // become 2017 and 3.
    return fmt::format("{1}{0}{2}{0}{3} ", dateSeparator, t.tm_year + 1900, t.tm_mon + 1, t.tm_mday) +
           fmt::format("{1}{0}{2}{0}{3}", timeSeparator, t.tm_hour, t.tm_min, t.tm_sec);
}

std::vector<std::uint8_t> toByteArray(std::string_view text, std::size_t length) {
    std::vector<std::uint8_t> bytes(text.begin(), text.end());
    // The length counts bytes, so the cut can fall inside a character.
    bytes.resize(length);
    return bytes;
}

}  // namespace korvale::StringUtil
