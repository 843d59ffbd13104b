#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace rt {

class Font;

// The rules of what a user may type into a field.
class InputFilter {
public:
    std::size_t maxLength = 0;  // in letters; 0: any
    bool manyLines = false;

    void allow(std::string_view letters);  // "0-9a-zA-Z@"; empty: all
    // What is taken of a text where `kept` letters stay. What the font lacks, like the little pictures of phones,
    // would be a box to everybody who reads it. Without a font the letters aren't for reading.
    std::u32string admit(std::string_view text, std::size_t kept, const Font* font) const;

private:
    bool allows(char32_t letter) const;

    std::u32string allowed_;  // pairs: first and last letter of a range
};

}  // namespace rt
