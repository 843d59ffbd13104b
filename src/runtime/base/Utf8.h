#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8 everywhere; lengths and cuts count characters. Broken bytes read as U+FFFD.
namespace rt::utf8 {

char32_t next(std::string_view text, std::size_t& at);  // the character at `at`, which moves behind it
void append(std::string& out, char32_t c);

std::size_t length(std::string_view text);
std::string cut(std::string_view text, std::size_t characters);  // the first ones
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view text);
bool valid(std::string_view text);

// A text in 16-bit units, by which older data counts letters or packs bits. Lone halves of pairs come through.
std::u16string units(std::string_view text);

// Length in the Chinese double-byte encoding: one for ASCII, two for the rest.
std::size_t doubleByteLength(std::string_view text);

}  // namespace rt::utf8
