/*
 * Turns styled text into lines and gives each character its x position. Builder runs once per
 * layout and its steps depend on each other: measure() fills the advances, breakLines() uses them
 * to add lines, cutLines() shortens these, and align() finally places lines and characters. The
 * total size is taken between cutting and aligning, because aligning needs it. The query methods
 * at the end read only the finished lines and positions, so they need neither fonts nor the text.
 */
#include "runtime/text/TextLayout.h"

#include "runtime/text/Fonts.h"

#include <algorithm>
#include <limits>
#include <string_view>

namespace rt {
namespace {

// Middle of Chinese characters and digits above the baseline, in ems.
constexpr float letterMiddle = 0.36f;
// Absorbs rounding when advances are summed, so that a text exactly as wide as its box is neither
// wrapped nor cut.
constexpr float maxOverflow = 0.01f;
constexpr float numberBlankWidth = 0.2f;  // fraction of the normal width
constexpr float minLineLength = 0.35f;    // fraction of the width, for lines that end early at a punctuation mark

bool isBlank(char32_t c) {
    return c == U' ' || c == U'\t' || c == U'\u3000';
}

bool isPause(char32_t c) {
    return std::u32string_view(U"，。；：？！").find(c) != std::u32string_view::npos;
}

// Chinese text can break anywhere except before closing and after opening punctuation. Latin words and numbers aren't
// split.
bool mayBreak(char32_t before, char32_t after) {
    static constexpr std::u32string_view closing = U"，。、；：？！）》」』】〕〉”’…—～·,.;:?!)]}%％";
    static constexpr std::u32string_view opening = U"（《「『【〔〈“‘([{￥$";
    const auto isChinese = [](char32_t c) { return c >= 0x2E80; };
    // The order of these tests matters. A break falls after the last blank of a series, so blanks
    // stay at the end of the line before it, and the test of the blank before wins even if a
    // closing sign follows.
    if (isBlank(after)) return false;
    if (isBlank(before)) return true;
    if (closing.find(after) != closing.npos || opening.find(before) != opening.npos) return false;
    return isChinese(before) || isChinese(after);
}

// Whether a blank follows a separator inside a number, as in 3/ 10, 4- 4- 2 and 01: 20: 09. Such blanks are narrow, to
// keep the parts together.
bool isInNumber(std::u32string_view letters, std::size_t blank) {
    // In "3/ 10" the blank has index 2, with the sign at 1 and digits at 0 and 3. The bounds are
    // tested before isDigit reads these neighbours.
    const auto isDigit = [&](std::size_t i) { return letters[i] >= U'0' && letters[i] <= U'9'; };
    const auto isSign = [](char32_t c) { return c == U'/' || c == U'-' || c == U':'; };
    return letters[blank] == U' ' && blank >= 2 && blank + 1 < letters.size() && isSign(letters[blank - 1]) &&
           isDigit(blank - 2) && isDigit(blank + 1);
}

class Builder {
public:
    Builder(const StyledText& text, const TextBox& box, Fonts& fonts) : text_(text), box_(box) {
        // One font per run in the same order. fontOf() derives the index from the run's address,
        // so it must get an element of text_.runs, never a copy.
        for (const StyledText::Run& run : text.runs) fonts_.push_back(&fonts.find(run.style.font));
    }

    TextLayout build() {
        measure();
        breakLines();
        if (box_.cut) cutLines();
        for (const TextLayout::Line& line : out_.lines) {
            out_.width = std::max(out_.width, visibleWidth(line));
            out_.height = std::max(out_.height, line.top + line.height);
        }
        align();
        return std::move(out_);
    }

private:
    using Line = TextLayout::Line;

    std::size_t size() const { return text_.letters.size(); }

    void measure() {
        advance_.reserve(size());
        // advance_.size() is the index of the next character to measure, so each run continues
        // where the last one stopped.
        for (const StyledText::Run& run : text_.runs)
            for (std::size_t i = advance_.size(); i < text_.endOf(run); ++i)
                advance_.push_back(advance(text_.letters[i], run) *
                                   (isInNumber(text_.letters, i) ? numberBlankWidth : 1));
    }
    float advance(char32_t letter, const StyledText::Run& run) const {
        return letter == U'\n' ? 0 : fontOf(run).letter(letter).advance * run.style.size;
    }
    const Font& fontOf(const StyledText::Run& run) const { return *fonts_[std::size_t(&run - text_.runs.data())]; }

    void breakLines() {
        // With an infinite width lineEnd() runs to the line break and countLines() gives 1. So
        // balancedEnd() is reached only when box_.width has a value.
        const float width = box_.wrap && box_.width ? *box_.width : std::numeric_limits<float>::infinity();
        for (std::size_t begin = 0;;) {
            const std::size_t lineBreak = std::min(text_.letters.find(U'\n', begin), size());
            const bool centred = !box_.cut && text_.runAt(begin).style.align == Align::Centre;
            int left = centred ? countLines(begin, lineBreak, width) : 1;
            // Runs at least once, so an empty paragraph still gets a line: "a\n" gives two lines,
            // the second one empty.
            do {
                const std::size_t end =
                    left > 1 ? balancedEnd(begin, lineBreak, left) : lineEnd(begin, lineBreak, width);
                addLine(begin, end);
                begin = end;
                --left;
            } while (begin < lineBreak);
            if (lineBreak == size()) return;
            begin = lineBreak + 1;
        }
    }

    // Takes as many characters as fit and returns the end of the line, at the last allowed break.
    // With advances of 10 and a width of 35, "ab cd" overflows at "c" and ends after the blank, at
    // 3.
    std::size_t lineEnd(std::size_t begin, std::size_t lineBreak, float width) const {
        float x = 0;
        std::size_t breakAt = begin;
        for (std::size_t i = begin; i < lineBreak; ++i) {
            if (i > begin && mayBreak(text_.letters[i - 1], text_.letters[i])) breakAt = i;
            x += advance_[i];
            // Blanks may hang over the edge without ending the line. Without an allowed break the
            // word is split where it overflows, but at least one character is taken, or the
            // callers would loop forever.
            if (x > width + maxOverflow && !isBlank(text_.letters[i]))
                return breakAt > begin ? breakAt : std::max(i, begin + 1);
        }
        return lineBreak;
    }
    int countLines(std::size_t begin, std::size_t lineBreak, float width) const {
        int count = 0;
        do {
            begin = lineEnd(begin, lineBreak, width);
            ++count;
        } while (begin < lineBreak);
        return count;
    }

    // Breaks centred lines after a punctuation mark if the remaining text needs no additional line. Otherwise the lines
    // get about the same length, so that no single character is left over.
    std::size_t balancedEnd(std::size_t begin, std::size_t lineBreak, int left) const {
        float width = *box_.width;
        const std::size_t shortest = lineEnd(begin, lineBreak, width * minLineLength);
        // Tries the longest line first and goes back to about a third of the width. The rest must
        // fit into the lines left after this one.
        for (std::size_t end = lineEnd(begin, lineBreak, width); end > shortest; --end)
            if (isPause(text_.letters[end - 1]) && mayBreak(text_.letters[end - 1], text_.letters[end]) &&
                countLines(end, lineBreak, width) < left)
                return end;
        // Halves the interval until it finds, to within 1 unit, the narrowest width that still
        // gives the same number of lines; width always satisfies this, narrow doesn't. Twelve
        // Chinese characters of 10 in a width of 100 would break into 10 and 2; the search ends
        // just above 60 and gives 6 and 6.
        for (float narrow = 0; width - narrow > 1;) {
            const float between = (narrow + width) / 2;
            (countLines(begin, lineBreak, between) == left ? width : narrow) = between;
        }
        return lineEnd(begin, lineBreak, width);
    }

    void addLine(std::size_t begin, std::size_t end) {
        Line line{};
        line.begin = begin;
        line.end = end;
        if (!out_.lines.empty()) line.top = out_.lines.back().top + out_.lines.back().height;
        float size = 0;
        // Empty lines have the height of their style.
        for (const StyledText::Run* run = &text_.runAt(begin);; ++run) {
            const TextStyle& style = run->style;
            size = std::max(size, style.size);
            // The tallest run sets the height of the line. A fixed line height replaces the
            // font's, which is a factor of the size.
            line.height =
                std::max(line.height, style.lineHeight > 0 ? style.lineHeight : fontOf(*run).lineHeight() * style.size);
            if (text_.endOf(*run) >= end) break;
        }
        // Puts the middle of the largest characters at the middle of the line: with height 30 and
        // size 20, the baseline is 15 + 7.2 = 22.2 below the top.
        line.baseline = line.top + line.height / 2 + letterMiddle * size;
        for (std::size_t i = begin; i < end; ++i) line.width += advance_[i];
        out_.lines.push_back(line);
    }

    void cutLines() {
        std::vector<Line>& lines = out_.lines;
        bool more = false;
        // Drops lines from the bottom until the rest fits, but keeps the first one even if it is
        // too high.
        while (box_.height && lines.size() > 1 && lines.back().top + lines.back().height > *box_.height + maxOverflow)
            lines.pop_back(), more = true;
        for (Line& line : lines) {
            const auto tooWide = [&] {
                return box_.width && line.width + line.ellipsisWidth > *box_.width + maxOverflow;
            };
            // Besides lines that are too wide, the last remaining line gets a "…" if lines below
            // it were dropped.
            if (!tooWide() && !(more && &line == &lines.back())) continue;
            // Set before the loop because tooWide() includes it. Seven characters of 10 and a "…"
            // of 10 in a width of 50 leave four characters, 40 + 10.
            line.ellipsisWidth = advance(U'…', text_.runAt(line.begin));
            while (line.end > line.begin && tooWide()) line.width -= advance_[--line.end];
        }
    }

    // The width without trailing blanks of a wrapped line.
    float visibleWidth(const Line& line) const {
        float width = line.width + line.ellipsisWidth;
        // A line was wrapped if it stops at something other than a line feed or the end of the
        // text. Elsewhere trailing blanks keep their width.
        if (line.ellipsisWidth == 0 && line.end < size() && text_.letters[line.end] != U'\n')
            for (std::size_t i = line.end; i > line.begin && isBlank(text_.letters[i - 1]); --i)
                width -= advance_[i - 1];
        return width;
    }

    void align() {
        // Without a box width, lines are aligned within the widest line.
        const float width = box_.width.value_or(out_.width);
        // Negative if the lines are higher than the box, which then overflows equally at the top
        // and bottom.
        const float down = box_.middle && box_.height ? (*box_.height - out_.height) / 2 : 0;
        // Line feeds and characters that were cut off belong to no line and keep 0.
        out_.left.resize(size());
        for (Line& line : out_.lines) {
            const Align align = text_.runAt(line.begin).style.align;
            const float room = width - visibleWidth(line);
            line.left = align == Align::Left ? 0 : align == Align::Centre ? room / 2 : room;
            line.top += down;
            line.baseline += down;
            float x = line.left;
            for (std::size_t i = line.begin; i < line.end; ++i) out_.left[i] = x, x += advance_[i];
        }
    }

    const StyledText& text_;
    const TextBox& box_;
    std::vector<const Font*> fonts_;
    std::vector<float> advance_;
    TextLayout out_;
};

}  // namespace

TextLayout TextLayout::of(const StyledText& text, const TextBox& box, Fonts& fonts) {
    return Builder(text, box, fonts).build();
}

std::size_t TextLayout::lineOf(std::size_t letter) const {
    // Finds the first line that begins after the character and steps back one. The position
    // between two wrapped lines therefore counts as the start of the lower one, while a line feed
    // belongs to the line it ends.
    const auto next = std::upper_bound(lines.begin(), lines.end(), letter,
                                       [](std::size_t at, const Line& line) { return at < line.begin; });
    return std::size_t(std::max<std::ptrdiff_t>(next - lines.begin() - 1, 0));
}

std::size_t TextLayout::caretAt(Point point) const {
    // The last line is left out of the search, so it is the result for points below all lines.
    // Points above give the first line.
    const auto below = std::find_if(lines.begin(), lines.end() - 1,
                                    [&](const Line& line) { return point.y < line.top + line.height; });
    std::size_t at = below->begin;
    while (at < below->end) {
        const float right = at + 1 < below->end ? left[at + 1] : below->left + below->width;
        // The left half of a character gives the position before it, the right half the one after:
        // for 10 to 20, x = 14 stays before and x = 16 goes after.
        if (point.x < (left[at] + right) / 2) break;
        ++at;
    }
    return at;
}

Rect TextLayout::caret(std::size_t letter) const {
    const Line& line = lines[lineOf(letter)];
    return {letter < line.end ? left[letter] : line.left + line.width, line.top, 0, line.height};
}

std::optional<std::size_t> TextLayout::letterAt(Point point) const {
    for (const Line& line : lines) {
        // The bottom and right edges are exclusive, so neighbours never share a point. The "…"
        // isn't part of the line's width and gives no character.
        if (point.y < line.top || point.y >= line.top + line.height) continue;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const float right = i + 1 < line.end ? left[i + 1] : line.left + line.width;
            if (point.x >= left[i] && point.x < right) return i;
        }
    }
    return std::nullopt;
}

}  // namespace rt
