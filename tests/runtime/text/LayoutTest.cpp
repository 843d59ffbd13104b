/*
 * Tests the layout of text: where lines break, how they are cut, aligned and measured, and how
 * points map to letters. The style has size 10 and line height 12, so expected numbers can be
 * counted in characters: a width of 50 holds five Chinese ones. The tables give lines as a single
 * string, which the helper below builds from the layout.
 */
#include "runtime/base/Utf8.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextLayout.h"

#include <gtest/gtest.h>

using namespace rt;

// At size 10 a Chinese character is 10 units wide.
static const TextStyle ten{.size = 10, .lineHeight = 12};

static std::string lines(const StyledText& text, const TextLayout& layout) {
    std::string out;
    for (const auto& line : layout.lines) {
        // Compares addresses to find the first line, which gets no bar before it. Empty lines thus
        // show as two bars in a row or as one at the end.
        if (&line != &layout.lines.front()) out += "|";
        out += utf8::encode(std::u32string_view(text.letters).substr(line.begin, line.end - line.begin));
        if (line.ellipsisWidth > 0) out += "…";
    }
    return out;
}

TEST(TextLayout, WrapsAndTruncatesLines) {
    // A height of 30 holds two lines of 12, as a third would need 36. A cut line gives up its
    // fifth character to make room for the ellipsis.
    const TextBox wrap{.width = 50, .wrap = true}, cut{.width = 50, .cut = true},
        both{.width = 50, .height = 30, .wrap = true, .cut = true};
    const struct {
        TextBox box;
        const char *text, *expected;
    } cases[] = {
        {wrap, "恭喜曙光竞技球队", "恭喜曙光竞|技球队"},
        {wrap, "恭喜曙光竞，技", "恭喜曙光|竞，技"},        // no closing punctuation at the start of a line
        {wrap, "恭喜曙光（技）", "恭喜曙光|（技）"},        // no opening punctuation at the end of a line
        {wrap, "恭喜 united 队", "恭喜 |united 队"},        // words aren't split
        {wrap, "恭喜12345678", "恭喜|12345678"},            // neither are numbers
        {wrap, "unbelievable", "unbelievab|le"},            // unless they are longer than a line
        {wrap, "恭喜曙光竞     技", "恭喜曙光竞     |技"},  // trailing blanks may exceed the width
        {wrap, "恭喜\n\n曙光\n", "恭喜||曙光|"},
        {wrap, "", ""},
        {{.width = 50}, "恭喜曙光竞技球队", "恭喜曙光竞技球队"},
        {cut, "恭喜曙光竞", "恭喜曙光竞"},
        {cut, "恭喜曙光竞技", "恭喜曙光…"},
        {both, "恭喜曙光竞技球队", "恭喜曙光竞|技球队"},
        {both, "恭喜曙光竞技球队建队成功，这是", "恭喜曙光竞|技球队建…"},
        {{.width = 3, .wrap = true}, "恭喜", "恭|喜"},  // narrower than a character
    };
    for (const auto& c : cases) {
        const StyledText text(c.text, ten);
        EXPECT_EQ(lines(text, TextLayout::of(text, c.box, fonts())), c.expected) << c.text;
    }
}

TEST(TextLayout, CentredLinesAreBalancedOrEndAtPunctuation) {
    TextStyle centred = ten;
    // Six characters in a width of five become 3 + 3 instead of 5 + 1, and eleven become 4 + 4 +
    // 3. Paragraphs are balanced one by one. A break after punctuation is preferred to balance if
    // the first part is long enough.
    centred.align = Align::Centre;
    const struct {
        float width;
        const char *text, *expected;
    } cases[] = {
        {50, "恭喜曙光竞", "恭喜曙光竞"},
        {50, "恭喜曙光竞技", "恭喜曙|光竞技"},
        {50, "恭喜曙光竞技球队建队\n恭喜曙光竞技", "恭喜曙光竞|技球队建队|恭喜曙|光竞技"},
        {50, "恭喜曙光竞技球队建队成", "恭喜曙光|竞技球队|建队成"},
        {50, "恭喜曙光，竞技", "恭喜曙光，|竞技"},
        {100, "恭喜曙，光竞技球队建队", "恭喜曙，|光竞技球队建队"},
        {100, "恭喜，曙光竞技球队建队", "恭喜，曙光竞|技球队建队"},  // the first part is too short for a line
        {100, "“恭喜曙光！”竞技球队建队", "“恭喜曙光！”|竞技球队建队"},
        {50, "", ""},
    };
    for (const auto& c : cases) {
        const StyledText text(c.text, centred);
        EXPECT_EQ(lines(text, TextLayout::of(text, {.width = c.width, .wrap = true}, fonts())), c.expected) << c.text;
    }
}

TEST(TextLayout, MeasuresAndAlignsText) {
    const struct {
        const char* markup;
        TextBox box;
        float width, height, left;  // size of the text, and x of its last line
    } cases[] = {
        {"球队", {}, 20, 12, 0},
        {"球队    ", {}, 20 + 4 * 2.6f, 12, 0},  // blanks aren't collapsed
        {"球队\n球", {}, 20, 24, 0},
        {"<font size='30'>球</font>队", {}, 40, 12, 0},
        {"<p align='center'>球队", {.width = 50}, 20, 12, 15},
        {"<p align='right'>球队恭喜 曙光竞技", {.width = 50, .wrap = true}, 40, 24, 10},
        {"<p align='center'>球队恭喜曙光", {.width = 50}, 60, 12, -5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.markup);
        const TextLayout layout = TextLayout::of(parseMarkup(c.markup, ten), c.box, fonts());
        // A blank is 2.6 wide at this size, so four of them add 10.4.
        EXPECT_NEAR(layout.width, c.width, 0.05f);
        EXPECT_FLOAT_EQ(layout.height, c.height);
        // In a box of 50, centred text of 20 starts at (50 - 20) / 2 = 15. Text of 60 isn't
        // wrapped here and sticks out by 5 on both sides, hence -5.
        EXPECT_NEAR(layout.lines.back().left, c.left, 0.01f);
    }
    const TextLayout middle = TextLayout::of({"球\n队", ten}, {.height = 100, .middle = true}, fonts());
    // Two lines are 24 high, so the first starts at (100 - 24) / 2 = 38.
    EXPECT_FLOAT_EQ(middle.lines[0].top, 38);
}

TEST(TextLayout, BlanksInsideNumbersAreNarrow) {
    const auto width = [](const char* text) { return TextLayout::of({text, ten}, {}, fonts()).width; };
    // A blank after a slash or colon between digits may add 0.6 at most, instead of the usual 2.6.
    // It keeps its width where it separates two numbers, or where no digit precedes the sign.
    EXPECT_LT(width("3/ 10") - width("3/10"), 0.6f);
    EXPECT_LT(width("01: 20: 09") - width("01:20:09"), 1.2f);
    EXPECT_GT(width("3 10") - width("310"), 2);
    EXPECT_GT(width("球- 10") - width("球-10"), 2);
}

TEST(TextLayout, CaretPositionsRoundTrip) {
    const StyledText text("恭喜ab\n\n曙光竞技球队", ten);
    const TextLayout layout = TextLayout::of(text, {.width = 50, .wrap = true}, fonts());
    // Includes the position after the last letter, the empty line and the wrapped one. The middle
    // of a caret is used because it lies within its line, not on the border of two.
    for (std::size_t at = 0; at <= text.letters.size(); ++at)
        EXPECT_EQ(layout.caretAt(layout.caret(at).middle()), at) << at;
    EXPECT_EQ(layout.caretAt({-100, -100}), 0u);
    EXPECT_EQ(layout.caretAt({1000, 1000}), text.letters.size());
    // The second character covers x from 10 to 20. The first line ends before 45, where letterAt
    // finds nothing, while caretAt gives the nearest end even for points far outside.
    EXPECT_EQ(layout.letterAt({15, 5}), 1u);
    EXPECT_EQ(layout.letterAt({45, 5}), std::nullopt);
}
