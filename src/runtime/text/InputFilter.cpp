/*
 * Reduces entered text to what a field accepts: allow() stores character ranges, allows() tests
 * one character against them, and filter() applies that test, the font check and the length limit.
 */
#include "runtime/text/InputFilter.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/Font.h"
#include "runtime/text/TextStyle.h"

#include <algorithm>

namespace rt {

void InputFilter::allow(std::string_view letters) {
    const std::u32string all = utf8::decode(letters);
    allowed_.clear();
    for (std::size_t i = 0; i < all.size(); ++i) {
        // A '-' at the end of the list stands for itself: "a-" gives the pairs aa and --.
        const bool range = i + 2 < all.size() && all[i + 1] == U'-';
        allowed_ += {all[i], all[range ? i + 2 : i]};
        if (range) i += 2;
    }
}

bool InputFilter::allows(char32_t letter) const {
    if (letter == U'\n') return manyLines;
    if (letter < U' ') return false;
    for (std::size_t i = 0; i < allowed_.size(); i += 2)
        if (letter >= allowed_[i] && letter <= allowed_[i + 1]) return true;
    return allowed_.empty();
}

std::u32string InputFilter::filter(std::string_view text, std::size_t kept, const Font* font) const {
    const auto isShown = [&](char32_t letter) { return !font || letter == U'\n' || font->letter(letter).glyph != 0; };
    std::u32string letters = StyledText(text, {}).letters;
    std::erase_if(letters, [&](char32_t letter) { return !allows(letter) || !isShown(letter); });
    // The inner min keeps the unsigned difference from wrapping: with maxLength 10 and 12 kept,
    // the room is 0.
    if (maxLength > 0) letters.resize(std::min(letters.size(), maxLength - std::min(maxLength, kept)));
    return letters;
}

}  // namespace rt
