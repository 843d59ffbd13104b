/*
 * Decodes UTF-8 text into characters under a single run, and finds the run of a character by
 * binary search.
 */
#include "runtime/text/TextStyle.h"

#include "runtime/base/Utf8.h"

#include <algorithm>

namespace rt {

StyledText::StyledText(std::string_view text, const TextStyle& style)
    : letters(utf8::decode(text)), runs{{0, style, {}}} {
    // Converts all line breaks to line feeds.
    if (letters.find(U'\r') == letters.npos) return;
    std::u32string clean;
    // A carriage return before a line feed is dropped, a lone one is replaced: "a\r\nb\rc" becomes
    // "a\nb\nc".
    for (std::size_t i = 0; i < letters.size(); ++i) {
        if (letters[i] != U'\r')
            clean += letters[i];
        else if (i + 1 == letters.size() || letters[i + 1] != U'\n')
            clean += U'\n';
    }
    letters = std::move(clean);
}

const StyledText::Run& StyledText::runAt(std::size_t letter) const {
    const auto next = std::upper_bound(runs.begin(), runs.end(), letter,
                                       [](std::size_t at, const Run& run) { return at < run.begin; });
    // The first run begins at 0, so there is a previous one.
    return *std::prev(next);
}

}  // namespace rt
