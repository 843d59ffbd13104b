/*
 * Converts between UTF-8, UTF-32 and UTF-16 and counts characters. The functions that read UTF-8
 * go through decodeOne(), which moves `at` forward by at least one byte, so their loops end on any
 * input.
 */
#include "runtime/base/Utf8.h"

#include <cstdint>

namespace rt::utf8 {
namespace {
constexpr char32_t replacement = 0xFFFD;

// Needs `at` below text.size(). `ok` is set to false on an error and otherwise left alone, so one
// flag can cover a whole text.
char32_t decodeOne(std::string_view text, std::size_t& at, bool& ok, bool allowSurrogates = false) {
    const auto byte = [&](std::size_t i) { return std::uint8_t(text[i]); };
    const std::uint8_t lead = byte(at++);
    if (lead < 0x80) return lead;
    const int more = lead >= 0xF0 && lead < 0xF5   ? 3
                     : lead >= 0xE0 && lead < 0xF0 ? 2
                     : lead >= 0xC2 && lead < 0xE0 ? 1
                                                   : 0;
    if (more == 0) return ok = false, replacement;
    // Keeps the payload bits of the lead byte: E2 82 AC has two more bytes, so the mask is 0x0F
    // and the result 0x20AC.
    char32_t c = lead & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The byte that breaks a sequence isn't consumed: E2 82 41 gives one U+FFFD, and then 'A'.
        if (at >= text.size() || (byte(at) & 0xC0) != 0x80) return ok = false, replacement;
        c = c << 6 | (byte(at++) & 0x3F);
    }
    static constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    // Refuses overlong forms: E0 80 80 would give 0, but three bytes start at 0x800.
    if (c < least[more] || c > 0x10FFFF || (!allowSurrogates && c >= 0xD800 && c < 0xE000))
        return ok = false, replacement;
    return c;
}
}  // namespace

char32_t next(std::string_view text, std::size_t& at) {
    bool ok = true;
    return decodeOne(text, at, ok);
}

void append(std::string& out, char32_t c) {
    const auto put = [&](char32_t b) { out += char(b); };
    if (c < 0x80) return put(c);
    if (c < 0x800) return put(0xC0 | c >> 6), put(0x80 | (c & 0x3F));
    if (c < 0x10000) return put(0xE0 | c >> 12), put(0x80 | (c >> 6 & 0x3F)), put(0x80 | (c & 0x3F));
    put(0xF0 | c >> 18), put(0x80 | (c >> 12 & 0x3F)), put(0x80 | (c >> 6 & 0x3F)), put(0x80 | (c & 0x3F));
}

std::size_t length(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) next(text, at);
    return count;
}

std::string cut(std::string_view text, std::size_t characters) {
    std::size_t at = 0;
    while (characters-- > 0 && at < text.size()) next(text, at);
    return std::string(text.substr(0, at));
}

std::u32string decode(std::string_view text) {
    std::u32string out;
    out.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) out += next(text, at);
    return out;
}

std::string encode(std::u32string_view text) {
    std::string out;
    out.reserve(text.size() * 3);
    for (const char32_t c : text) append(out, c);
    return out;
}

bool valid(std::string_view text) {
    bool ok = true;
    for (std::size_t at = 0; ok && at < text.size();) decodeOne(text, at, ok);
    return ok;
}

std::u16string units(std::string_view text) {
    std::u16string out;
    bool ok = true;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = decodeOne(text, at, ok, true);
        // Above 0xFFFF, two units are needed: U+1F600 becomes D83D DE00. 0xD7C0 is 0xD800 less the
        // 0x40 that 0x10000 >> 10 adds.
        if (c < 0x10000)
            out += char16_t(c);
        else
            out += {char16_t(0xD7C0 + (c >> 10)), char16_t(0xDC00 | (c & 0x3FF))};
    }
    return out;
}

std::size_t doubleByteLength(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size();) count += next(text, at) < 0x80 ? 1 : 2;
    return count;
}

}  // namespace rt::utf8
