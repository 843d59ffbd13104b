/*
 * Parses numbers and colours from text, converts doubles to 32-bit integers and formats doubles.
 * The parsers shorten a string_view from the front: helpers take off blanks, a sign or a 0x
 * prefix, and the digits that remain give the value. The prefix parsers stop at the first
 * character that doesn't fit, while the others fail unless the whole text is used up.
 */
#include "runtime/base/Numbers.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

namespace rt {
namespace {
bool blank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

std::string_view skipBlanks(std::string_view text) {
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    return text;
}
std::string_view trim(std::string_view text) {
    text = skipBlanks(text);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    return text;
}
// Removes at most one sign, so a second one is left for the caller to refuse.
bool takeSign(std::string_view& text) {
    const bool minus = !text.empty() && text.front() == '-';
    if (minus || (!text.empty() && text.front() == '+')) text.remove_prefix(1);
    return minus;
}
// Removes the prefix only if a hex digit follows. "0xg" therefore stays whole, and
// parseIntPrefix() reads its 0 as a decimal number.
bool takeHex(std::string_view& text) {
    if (text.size() < 3 || text[0] != '0' || (text[1] != 'x' && text[1] != 'X')) return false;
    if (!std::isxdigit(std::uint8_t(text[2]))) return false;
    text.remove_prefix(2);
    return true;
}
}  // namespace

std::optional<std::int32_t> parseIntPrefix(std::string_view text) {
    text = skipBlanks(text);
    const bool minus = takeSign(text);
    const unsigned base = takeHex(text) ? 16 : 10;
    std::uint32_t value = 0;
    std::size_t used = 0;
    for (const char c : text) {
        // 99 exceeds both bases and so ends the number, as the letters a to f do in decimal text.
        const unsigned digit = c >= '0' && c <= '9'   ? unsigned(c - '0')
                               : c >= 'a' && c <= 'f' ? unsigned(c - 'a') + 10
                               : c >= 'A' && c <= 'F' ? unsigned(c - 'A') + 10
                                                      : 99;
        if (digit >= base) break;
        // Unsigned arithmetic wraps without undefined behaviour: "4294967297" gives 1.
        value = value * base + digit;
        ++used;
    }
    if (used == 0) return std::nullopt;
    // Negating as unsigned also works for "-2147483648", whose positive value doesn't fit a signed
    // 32-bit integer.
    return std::int32_t(minus ? 0u - value : value);
}

std::optional<double> parseDoublePrefix(std::string_view text) {
    text = skipBlanks(text);
    const bool minus = takeSign(text);
    // from_chars would also accept another minus, "inf" and "nan"; the check of the first
    // character keeps them out.
    if (text.empty() || !(std::isdigit(std::uint8_t(text.front())) || text.front() == '.')) return std::nullopt;
    double value = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), value).ec != std::errc()) return std::nullopt;
    return minus ? -value : value;
}

std::optional<std::int64_t> parseInt(std::string_view text) {
    text = trim(text);
    // from_chars takes a minus but no plus. The plus of "+-5" stays, so that this text fails
    // instead of giving -5.
    if (text.size() > 1 && text.front() == '+' && text[1] != '-') text.remove_prefix(1);
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

std::optional<double> parseDouble(std::string_view text) {
    text = trim(text);
    const bool minus = takeSign(text);
    double value = 0;
    // Hex text must be a whole number of at most 64 bits. The sign is already taken, so "-0x10"
    // gives -16.
    if (takeHex(text)) {
        std::uint64_t hex = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), hex, 16);
        if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
        value = double(hex);
    } else {
        if (text.empty() || !(std::isdigit(std::uint8_t(text.front())) || text.front() == '.')) return std::nullopt;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    }
    return minus ? -value : value;
}

std::int32_t wrapInt(double value) {
    if (!std::isfinite(value)) return 0;
    // The remainder lies within 2^32 of zero and so fits the 64-bit cast; the unsigned cast then
    // keeps the low 32 bits. 3000000000 becomes -1294967296.
    const double cut = std::fmod(std::trunc(value), 4294967296.0);
    return std::int32_t(std::uint32_t(std::int64_t(cut)));
}

std::int32_t saturateToInt(double value) {
    using Limits = std::numeric_limits<std::int32_t>;
    if (std::isnan(value)) return 0;
    // Clamping comes first because casting a double outside the target range is undefined.
    // Infinities end at the limits, but NaN would pass through, hence the check above.
    return std::int32_t(std::clamp<double>(value, Limits::min(), Limits::max()));
}

std::string shortest(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    // Also catches negative zero, which to_chars would write as "-0".
    if (value == 0) return "0";
    char buffer[64];
    const double size = std::abs(value);
    // Numbers from 1e-6 up to, but not including, 1e21 are written in full, which bounds the
    // length of fixed text well below the buffer's size.
    const auto format = size >= 1e21 || size < 1e-6 ? std::chars_format::scientific : std::chars_format::fixed;
    const auto [end, error] = std::to_chars(buffer, buffer + sizeof buffer, value, format);
    // to_chars writes at least two exponent digits: 1e-7 arrives as "1e-07" and loses the zero
    // below, where e + 2 skips the sign.
    std::string text(buffer, error == std::errc() ? end : buffer);
    // Removes leading zeros of the exponent.
    if (const auto e = text.find('e'); e != std::string::npos)
        while (e + 3 < text.size() && text[e + 2] == '0') text.erase(e + 2, 1);
    return text;
}

std::optional<std::uint32_t> colourValue(std::string_view text) {
    text = trim(text);
    if (!text.empty() && text.front() == '#')
        text.remove_prefix(1);
    else if (!takeHex(text))
        return std::nullopt;
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // A lone "#" leaves no digits, and more than six digits would exceed 24 bits.
    if (text.empty() || text.size() > 6 || error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

}  // namespace rt
