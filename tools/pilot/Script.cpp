/*
 * Splits a script into lines and a line into its arguments. readScript() copies each line that
 * holds a command; Arguments then walks over such a text through a string_view, and each call
 * takes its part off the front. What is left at the end shows the caller that too much was given.
 */
#include "tools/pilot/Script.h"

#include "runtime/base/Numbers.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

namespace korvale::pilot {
namespace {

std::string_view trimmed(std::string_view text) {
    const auto from = text.find_first_not_of(" \t\r");
    return from == text.npos ? "" : text.substr(from, text.find_last_not_of(" \t\r") + 1 - from);
}

}  // namespace

std::vector<ScriptLine> readScript(std::istream& script) {
    std::vector<ScriptLine> lines;
    std::string text;
    for (int number = 1; std::getline(script, text); ++number) {
        const std::string_view line = trimmed(text);
        if (line.empty() || line.front() == '#') continue;
        // Without a blank this is npos, and the whole line is the command.
        const auto blank = line.find_first_of(" \t");
        lines.push_back({number, std::string(line), std::string(line.substr(0, blank))});
    }
    return lines;
}

// Only a view is kept, so the caller's text must outlive this object.
Arguments::Arguments(std::string_view text) : left_(trimmed(text)) {}

std::string Arguments::next(std::string_view what) {
    if (left_.empty()) throw std::invalid_argument(fmt::format("{} is missing", what));
    const bool quoted = left_.front() == '"';
    const auto end = quoted ? left_.find('"', 1) : left_.find_first_of(" \t");
    if (quoted && end == left_.npos) throw std::invalid_argument("a quotation mark is missing");
    // `quoted` counts as 0 or 1 and skips the quotation marks. In `"a b" 3`, `end` is 4: the word
    // is the 3 characters from 1 on, and the rest begins after the mark, trimmed to `3`.
    const std::string word(left_.substr(quoted, end - quoted));
    left_ = end == left_.npos ? "" : trimmed(left_.substr(end + quoted));
    return word;
}

std::string Arguments::path() {
    // Looks at the next word without taking it, so a number stays for the call that follows.
    const std::string_view word = left_.substr(0, left_.find_first_of(" \t"));
    return word.empty() || rt::parseDouble(word) ? "" : next("PATH");
}

std::string Arguments::rest() {
    // Empties left_, so run() finds no arguments left over.
    std::string_view text = std::exchange(left_, {});
    if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    return std::string(text);
}

double Arguments::number(std::string_view what) {
    const std::string word = next(what);
    const auto value = rt::parseDouble(word);
    if (!value) throw std::invalid_argument(fmt::format("{} is no number: {}", what, word));
    return *value;
}

bool matchesWildcard(std::string_view text, std::string_view pattern) {
    const auto star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    // Lets the star cover 0, 1, 2 … characters and matches the rest recursively. For "abc" and
    // "a*c", "bc" fails against "c", then "c" matches. i may equal the size, so a final star also
    // matches nothing.
    for (std::size_t i = star; i <= text.size(); ++i)
        if (matchesWildcard(text.substr(i), pattern.substr(star + 1))) return true;
    return false;
}

}  // namespace korvale::pilot
