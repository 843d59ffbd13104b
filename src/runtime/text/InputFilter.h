#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace rt {

class Font;

// Restricts what a user can type into a field.
class InputFilter {
public:
    std::size_t maxLength = 0;  // in characters; 0: unlimited
    bool manyLines = false;

    void allow(std::string_view letters);  // "0-9a-zA-Z@"; empty: all
    // Returns the accepted part of a typed text; `kept` characters of the field stay. Characters missing in the font
    // (e.g. emoji) are rejected, because others would see an empty box. Without a font this isn't checked.
    std::u32string filter(std::string_view text, std::size_t kept, const Font* font) const;

private:
    bool allows(char32_t letter) const;

    std::u32string allowed_;  // pairs: first and last character of a range
};

}  // namespace rt
