/*
 * Turns markup into letters plus runs of style, in a single pass without a tree. A Cursor walks
 * the text; takeTag() and takeEntity() move it only if they succeed, so whatever they reject is
 * shown as typed. Reader keeps the current style in now_ and a stack of the styles to return to.
 * Tags merely change this state, and put() turns it into a new run or line once a character
 * follows. escapeMarkup() goes the other way, for text that must come out unchanged.
 */
#include "runtime/text/Markup.h"

#include "runtime/base/Numbers.h"
#include "runtime/base/Utf8.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>

namespace rt {
namespace {

constexpr float maxFontSize = 200;
constexpr std::size_t maxTagLength = 1000;  // limits the search for the end of an unclosed tag

bool isLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool isBlank(char c) {
    return c == ' ' || c == '\t' || c == '\n' || c == '\r';
}

// A position in a text. The take functions advance it past what they return.
struct Cursor {
    std::string_view text;
    std::size_t at = 0;

    bool ended() const { return at >= text.size(); }
    char peek() const { return ended() ? '\0' : text[at]; }
    // The check for the end matters for '\0', which peek() also returns there.
    bool take(char c) { return peek() == c && !ended() ? ++at, true : false; }
    void skipBlanks() { takeWhile(isBlank); }
    template <class F>
    std::string_view takeWhile(F holds) {
        const std::size_t start = at;
        while (!ended() && holds(text[at])) ++at;
        return text.substr(start, at - start);
    }
    std::string name() {
        std::string name(takeWhile(isLetter));
        // Setting bit 0x20 lowers ASCII letters; takeWhile(isLetter) has let nothing else through.
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(c | 0x20); });
        return name;
    }
};

// Reads an entity behind its '&' and returns its character.
std::optional<char32_t> takeEntity(Cursor& cursor) {
    constexpr std::size_t maxLength = 8;
    // Looks only at the next 9 characters, so a lone '&' in a long text costs little. The name can
    // have up to 8 characters before the ';'.
    const std::size_t end = cursor.text.substr(cursor.at, maxLength + 1).find(';');
    if (end == std::string_view::npos) return std::nullopt;
    const std::string_view name = cursor.text.substr(cursor.at, end);
    static constexpr std::pair<std::string_view, char32_t> names[] = {
        {"lt", U'<'}, {"gt", U'>'}, {"amp", U'&'}, {"quot", U'"'}, {"apos", U'\''}, {"nbsp", U'\u00A0'}};
    std::optional<char32_t> found;
    for (const auto& [known, character] : names)
        if (name == known) found = character;
    if (!found && name.starts_with('#')) {
        const bool hex = name.size() > 1 && (name[1] | 0x20) == 'x';
        // For "#x41" this passes "0x41" to parseDouble, for "#65" it passes "65".
        const auto number = parseDouble(hex ? "0" + std::string(name.substr(1)) : std::string(name.substr(1)));
        // Control characters, surrogates and all codes above them are refused, so "&#10;" stays
        // visible as typed.
        if (number && *number >= 32 && *number < 0xD800) found = char32_t(*number);
    }
    if (found) cursor.at += end + 1;
    return found;
}

// Decodes the entities in an attribute value. An '&' that begins none is kept.
std::string plain(std::string_view text) {
    std::string out;
    for (Cursor c{text}; !c.ended();) {
        if (c.take('&'))
            utf8::append(out, takeEntity(c).value_or(U'&'));
        else
            out += text[c.at++];
    }
    return out;
}

struct Tag {
    std::string name;
    bool closing = false, empty = false;
    std::vector<std::pair<std::string, std::string>> attributes;
};

// Reads a tag behind its '<'. Empty if the text isn't a valid tag.
std::optional<Tag> takeTag(Cursor& cursor) {
    // Works on a shortened copy that starts at the same offset. The caller's cursor stays put on
    // failure, and c.at can be copied back on success.
    Cursor c{cursor.text.substr(0, cursor.at + maxTagLength), cursor.at};
    Tag tag;
    tag.closing = c.take('/');
    tag.name = c.name();
    // Keeps text such as "a < b" or "<3" from being taken for a tag.
    if (tag.name.empty()) return std::nullopt;
    for (c.skipBlanks(); !c.take('>'); c.skipBlanks()) {
        if (c.take('/')) {
            tag.empty = true;
            continue;
        }
        const std::string name = c.name();
        c.skipBlanks();
        // An attribute without a value makes the whole tag invalid. This also ends the loop when
        // the text stops before a '>', because the name is then empty.
        if (name.empty() || !c.take('=')) return std::nullopt;
        c.skipBlanks();
        std::string_view value;
        if (const char quote = c.peek(); quote == '\'' || quote == '"') {
            ++c.at;
            value = c.takeWhile([&](char x) { return x != quote; });
            if (!c.take(quote)) return std::nullopt;
        } else {
            value = c.takeWhile([](char x) { return !isBlank(x) && x != '>' && x != '<'; });
            if (value.ends_with('/') && c.peek() == '>') value.remove_suffix(1);
        }
        tag.attributes.emplace_back(name, plain(value));
    }
    cursor.at = c.at;
    return tag;
}

// Builds one StyledText; read() moves the result out, so each Reader serves for one text. The
// begins of the runs rise strictly, and the list must never be empty, because put() looks at its
// last entry.
class Reader {
public:
    explicit Reader(const TextStyle& style) : out_({}, style), now_{0, style, {}} {}

    StyledText read(std::string_view markup) {
        for (Cursor c{markup}; !c.ended();) {
            if (c.take('<')) {
                const std::size_t behind = c.at;
                const auto tag = takeTag(c);
                // Only the '<' is shown here. Reading goes on right behind it, so the rest of the
                // rejected tag passes through this loop as ordinary text.
                if (!tag || !apply(*tag)) put(U'<'), c.at = behind;
            } else if (c.take('&')) {
                put(takeEntity(c).value_or(U'&'));
            } else if (c.take('\r')) {
                // Drops the '\r' of "\r\n", whose '\n' follows as a normal letter; a lone '\r'
                // becomes a line break.
                if (c.peek() != '\n') put(U'\n');
            } else {
                put(utf8::next(markup, c.at));
            }
        }
        return std::move(out_);
    }

private:
    // Returns false for unknown tags, which are shown literally.
    bool apply(const Tag& tag) {
        static constexpr std::string_view pairs[] = {"font", "b", "u", "s", "a", "p"};
        static constexpr std::string_view ignored[] = {"i", "img", "span", "textformat"};
        if (tag.name == "br") return put(U'\n'), true;
        if (std::find(std::begin(ignored), std::end(ignored), tag.name) != std::end(ignored)) return true;
        if (std::find(std::begin(pairs), std::end(pairs), tag.name) == std::end(pairs)) return false;
        // Both <p> and </p> only request a break, so "a<p>b</p>c" gives three lines, "</p><p>"
        // gives one break, and a </p> at the very end adds no empty line.
        if (tag.name == "p") breakLine_ = !out_.letters.empty() && out_.letters.back() != U'\n';
        if (tag.closing)
            close(tag.name);
        else if (!tag.empty)
            open(tag);
        return true;
    }

    void open(const Tag& tag) {
        // Saves the state before the tag changes it; close() returns to exactly this copy.
        open_.emplace_back(tag.name, now_);
        ++depth_[tag.name];
        TextStyle& style = now_.style;
        if (tag.name == "b") style.bold = true;
        if (tag.name == "u") style.underline = true;
        if (tag.name == "s") style.strike = true;
        for (const auto& [name, value] : tag.attributes) {
            if (tag.name == "font" && name == "face") style.font = value;
            // An unreadable colour leaves the surrounding one in force. The same holds for a size
            // that is unreadable or below 1, while 500 is cut to maxFontSize.
            if (tag.name == "font" && name == "color") style.colour.rgb = colourValue(value).value_or(style.colour.rgb);
            if (tag.name == "font" && name == "size")
                if (const auto size = parseDoublePrefix(value); size && *size >= 1)
                    style.size = std::min(float(*size), maxFontSize);
            if (tag.name == "p" && name == "align")
                style.align = value == "center" ? Align::Centre : value == "right" ? Align::Right : Align::Left;
            constexpr std::string_view event = "event:";
            // An href without this prefix sets no link.
            if (tag.name == "a" && name == "href" && value.starts_with(event)) now_.link = value.substr(event.size());
        }
        newRun_ = true;
    }

    // Also closes unclosed tags inside. A closing tag without an opening one is ignored.
    void close(const std::string& name) {
        // Guarantees that the loop below finds a match before the stack runs empty.
        if (depth_[name] == 0) return;
        // For "<b><u>x</b>" this pops u, then b, and ends with the style from before <b>. A later
        // </u> then has depth 0 and does nothing.
        for (bool found = false; !found; open_.pop_back()) {
            found = open_.back().first == name;
            --depth_[open_.back().first];
            now_ = std::move(open_.back().second);
        }
        newRun_ = true;
    }

    void put(char32_t letter) {
        // If the next character is itself a line break, it serves as the requested one.
        if (std::exchange(breakLine_, false) && letter != U'\n') out_.letters += U'\n';
        if (std::exchange(newRun_, false)) {
            now_.begin = out_.letters.size();
            // For "<b>x" the initial run at 0 has no letters yet, so the bold one takes its place
            // instead of starting at the same index.
            if (out_.runs.back().begin == now_.begin) out_.runs.pop_back();
            out_.runs.push_back(now_);
        }
        out_.letters += letter;
    }

    StyledText out_;
    StyledText::Run now_;
    std::vector<std::pair<std::string, StyledText::Run>> open_;
    std::map<std::string, int> depth_;  // number of open tags by name
    bool newRun_ = false;
    bool breakLine_ = false;  // at the start or end of a paragraph: the next character begins a new line
};

}  // namespace

StyledText parseMarkup(std::string_view markup, const TextStyle& style) {
    return Reader(style).read(markup);
}

// Replacing '&' as well makes a typed "&lt;" appear as these four characters rather than as '<'.
// Going byte by byte is fine for UTF-8, whose longer sequences contain no ASCII bytes.
std::string escapeMarkup(std::string_view text) {
    std::string out;
    for (const char c : text) {
        if (c == '&')
            out += "&amp;";
        else if (c == '<')
            out += "&lt;";
        else if (c == '>')
            out += "&gt;";
        else
            out += c;
    }
    return out;
}

}  // namespace rt
