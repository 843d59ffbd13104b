/*
 * Feeds short pieces of markup to parseMarkup and compares the result with one expected line of
 * text. describe() does the flattening: it walks the runs in order and puts the styles that differ
 * from a default TextStyle in brackets before the letters, so one string shows both text and look.
 * The other tests send the output of escapeMarkup back through the parser, bound the CPU time for
 * inputs of a megabyte, and check the limits of font sizes.
 */
#include "runtime/base/Utf8.h"
#include "runtime/text/Markup.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <ctime>

using namespace rt;

// Writes each run as "[changed styles]text", and line breaks as '|'.
static std::string describe(const StyledText& text) {
    const TextStyle plain;
    std::string out;
    for (const auto& run : text.runs) {
        std::string look;
        const auto add = [&](const std::string& what) { look += (look.empty() ? "" : " ") + what; };
        const TextStyle& s = run.style;
        if (s.font != plain.font) add(s.font);
        if (s.size != plain.size) add(fmt::format("{}", s.size));
        if (s.colour != plain.colour) add(fmt::format("#{:x}", s.colour.rgb));
        if (s.bold) add("b");
        if (s.underline) add("u");
        if (s.strike) add("s");
        if (s.align != plain.align) add(s.align == Align::Centre ? "centre" : "right");
        if (!run.link.empty()) add("->" + run.link);
        // A plain first run gets no brackets, but a plain later one does, so a return to the
        // default look shows as "[]": "<s>50</s>40" becomes "[s]50[]40".
        if (!look.empty() || &run != &text.runs.front()) out += "[" + look + "]";
        // Runs are measured in code points, so the piece is cut from the UTF-32 letters first and
        // encoded afterwards.
        out += utf8::encode(std::u32string_view(text.letters).substr(run.begin, text.endOf(run) - run.begin));
    }
    for (char& c : out) c = c == '\n' ? '|' : c;
    return out;
}

// CPU time of this thread, independent of the machine's load.
static double threadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

TEST(Markup, ParsesTagsAndEntities) {
    // Closing a tag also ends those opened inside it: in "<b>a<u>b</b>c</u>d" the </b> stops the
    // underline too, and the late </u> changes nothing, so "cd" is a single plain run.
    const std::pair<const char*, const char*> cases[] = {
        {"球队", "球队"},
        {"<font color='#F9D906'size='38'>奖</font>励", "[38 #f9d906]奖[]励"},
        {"<FONT FACE=\"微软雅黑\" COLOR=#ff>a</FONT>", "[微软雅黑 #ff]a"},
        {"<font color='#ff00'>a<font color='#0'>b</font>c</font>d", "[#ff00]a[#0]b[#ff00]c[]d"},
        {"<b>a<u>b</b>c</u>d", "[b]a[b u]b[]cd"},
        {"<s>50</s>40", "[s]50[]40"},
        {"<a href='event:club,7'><u>申请</u></a>", "[u ->club,7]申请"},
        {"<a href='http://example.org'>x</a>", "x"},
        {"a<br/>b<br>c\r\nd\re", "a|b|c|d|e"},
        {"a<p align='center'>b</p><p align=\"right\">c</p>d", "a|[centre]b|[right]c|[]d"},
        {"a      b  ", "a      b  "},
        {"&lt;b&gt; &amp;lt; &#65;&#x4e2d; &quot;&apos;", "<b> &lt; A中 \"'"},
        {"x<img src='http://example.org/a.png'/>y", "xy"},
        {"</font>a<font color='red' size='none'>b", "a[]b"},
        // Everything else is shown literally.
        {"1 < 2 <3> <张三> <abc> &co; &", "1 < 2 <3> <张三> <abc> &co; &"},
        {"<font color='#ff", "<font color='#ff"},
        {"<b", "<b"},
        {"", ""},
    };
    for (const auto& [markup, expected] : cases) EXPECT_EQ(describe(parseMarkup(markup, {})), expected) << markup;
}

TEST(Markup, EscapedTextStaysText) {
    for (const char* name : {"<font size='99'>大</font>", "a&lt;b", "<br/>", "\"&'"})
        EXPECT_EQ(describe(parseMarkup("<b>" + escapeMarkup(name) + "</b>", {})), std::string("[b]") + name);
}

// Texts from players and servers must not block the client.
TEST(Markup, ParsingTimeIsLinear) {
    const auto many = [](std::string_view piece) {
        std::string text;
        while (text.size() < 1'000'000) text += piece;
        return text;
    };
    const double start = threadSeconds();
    // The pieces leave tags, quotes or entities open. A parser that searched for the missing end
    // from each start would scan the rest of the megabyte every time.
    for (const char* piece :
         {"<", "<b>", "</p><b>", "<b x=", "<b x='<b x=\"", "<b a='<b a=' a='", "<a x=1 ", "&#", "字"}) {
        const std::string text = many(piece);
        parseMarkup(text, {});
        parseMarkup("<p>" + text, {});
    }
    // The limit covers all 18 parses together, nine pieces with and without the leading <p>.
    EXPECT_LT(threadSeconds() - start, 30) << "quadratic time would take minutes";
}

TEST(Markup, FontSizesAreLimited) {
    EXPECT_LE(parseMarkup("<font size='99999999'>a", {}).runs[0].style.size, 500);
    EXPECT_EQ(parseMarkup("<font size='-3'>a", {}).runs[0].style.size, TextStyle().size);
}
