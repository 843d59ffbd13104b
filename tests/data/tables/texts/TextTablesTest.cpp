/*
 * Checks the text tables: how arguments get into messages and notices, how line breaks become
 * markup, and how rows are found or grouped. Messages and notices fill placeholders by different
 * rules, so the two case tables shouldn't be merged. Missing texts come back as empty strings,
 * whereas a currency without an error code throws.
 */
#include "data/Markup.h"
#include "data/tables/Load.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

using Args = std::vector<std::string>;

// Each placeholder takes the next argument. Once the arguments run out, the remaining placeholders
// become empty, but with no arguments at all the text is left as it is. Only a single character
// between braces counts, and 级 is one character although it takes several bytes in UTF-8. Inserted
// text isn't searched again, so an argument "{1}" stays.
TEST(LanguageConfig, PlaceholdersTakeArgumentsInOrderOfAppearance) {
    const struct {
        const char* text;
        Args args;
        const char* filled;
    } cases[] = {
        {"{0}-{1}", {"2", "1"}, "2-1"},  {"{0}-{1}", {"2,1"}, "2-1"},  // a comma separates arguments
        {"{1}:{0}", {"a", "b"}, "a:b"},                                // numbers are ignored
        {"{0}{0}", {"a", "b"}, "ab"},    {"{0}+{1}", {"a"}, "a+"},    {"{0}", {}, "{0}"},
        {"{}{ab}{", {"a"}, "{}{ab}{"},   {"{级}!", {"a"}, "a!"},      {"{0}+{1}", {"{1}", "b"}, "{1}+b"},
        {"{0}!", {"[红]星"}, "[红]星!"},
    };
    for (const auto& c : cases) EXPECT_EQ(LanguageConfig::fillPlaceholders(c.text, c.args), c.filled) << c.text;
}

TEST(LanguageConfig, ConvertsLineBreaksToMarkup) {
    LanguageConfig config;
    load(&LanguageConfig::loadTable, "items", "<i id='7' message='one/ntwo/N{0}/'/>");
    // Both /n and /N are breaks, in the message as well as in its arguments. A slash without the
    // letter stays, as at the end.
    EXPECT_EQ(config.getHtmlText(7, Args{"a/nb"}), "one<br/>two<br/>a<br/>b/");
    EXPECT_EQ(config.getText(8), "");
}

// Here the number selects the argument. Surplus arguments are joined to the last placeholder with
// "、", each in its own highlight, and a missing one leaves nothing, not even an empty highlight.
// Arguments are escaped before they are coloured.
TEST(RollNoticeConfig, ShowsArgumentsInColourAndNeverAsMarkup) {
    const struct {
        const char* text;
        Args args;
        std::string shown;
    } cases[] = {
        {"{1} beat {0}", {"a", "b"}, highlight("b") + " beat " + highlight("a")},  // selected by number
        {"{0} won {1}", {"a", "b", "c"}, highlight("a") + " won " + highlight("b") + "、" + highlight("c")},
        {"{0} won {1}", {"a"}, highlight("a") + " won "},
        {"{0} won {1}", {"{1}", "b"}, highlight("{1}") + " won " + highlight("b")},
        {"{0}!", {"<a href='event:x'>&"}, highlight("&lt;a href='event:x'&gt;&amp;") + "!"},
        {"plain", {"a"}, "plain"},
    };
    for (const auto& c : cases) EXPECT_EQ(RollNoticeConfig::formatNotice(c.text, c.args), c.shown);
}

TEST(RollNoticeConfig, RepeatsTheNoticesBetween300And400) {
    RollNoticeConfig config;
    load(&RollNoticeConfig::loadNotices, "n",
         "<n id='300' content='a'/><n id='301' content='b'/><n id='399' content='c'/><n id='400' content='d'/>");
    // Both limits are exclusive: 300 and 400 stay out of the cycle. A notice inside the range,
    // such as 301, isn't returned by getNotice.
    EXPECT_THAT(config.cycleNotices(), testing::ElementsAre("b", "c"));
    EXPECT_EQ(config.getNotice(400, {}), "d");
    EXPECT_EQ(config.getNotice(301, {}), "");
}

TEST(ErrorCodeConfig, FindsTheErrorCodeOfACurrency) {
    EXPECT_EQ(ErrorCodeConfig::errorCodeOfCurrency(goods::Stamina), 134);
    EXPECT_EQ(ErrorCodeConfig::errorCodeOfCurrency(goods::TransferGold), 301);
    EXPECT_THROW(ErrorCodeConfig::errorCodeOfCurrency(goods::UserExp), std::runtime_error);
}

TEST(GuideMessageConfig, GroupsRemarksByMinute) {
    GuideMessageConfig config;
    // The loader gets the whole root because it reads several lists from it. Id 1 occurs in two of
    // them without a clash.
    readTable("test.xml",
              "<root><items><i id='1' type='[1,2]' next='5'/></items><items2><i id='9'/></items2>"
              "<items1><i id='1' fightTime='30'/><i id='2' fightTime='75'/><i id='3' fightTime='30'/></items1></root>",
              [&](const XmlElement& root) { config.loadTable(root); });
    ASSERT_NE(config.getFightTalks(30), nullptr);
    // Remarks with the same time keep their table order, so 3 follows 1.
    EXPECT_EQ(config.getFightTalks(30)->at(1).id, 3);
    EXPECT_EQ(config.getFightTalks(31), nullptr);
    EXPECT_THAT(config.getMessage(1)->type, testing::ElementsAre(1, 2));
}

}  // namespace
}  // namespace korvale
