#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// All texts are UTF-8. Lengths count characters, and invalid bytes are read as U+FFFD.
namespace rt::utf8 {

char32_t next(std::string_view text, std::size_t& at);  // returns the character at `at` and moves `at` behind it
void append(std::string& out, char32_t c);

std::size_t length(std::string_view text);
std::string cut(std::string_view text, std::size_t characters);  // the first characters
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view text);
bool valid(std::string_view text);

// Converts to UTF-16, which older data uses to count characters or to pack bits. Unpaired surrogates are kept.
std::u16string units(std::string_view text);

// Length in the Chinese double-byte encoding: ASCII characters count 1, all others 2.
std::size_t doubleByteLength(std::string_view text);

}  // namespace rt::utf8
