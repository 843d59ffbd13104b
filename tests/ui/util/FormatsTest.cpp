/*
 * Checks the texts made from dates, times, durations, numbers and strings. The date tests fix the
 * time zone and the server's time first, because the results depend on both. Most cases are tables
 * of input and expected text, chosen at the limits where a format changes.
 */
#include "engine/TestEngine.h"
#include "ui/util/DateUtil.h"
#include "ui/util/NumberUtil.h"
#include "ui/util/TextUtil.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace korvale;
using namespace std::chrono_literals;

namespace {
// 2024-05-01, 20:30 in Shanghai.
struct Dates : testing::Test {
    Dates() {
        // The zone must be set before a date is formatted, and tzset makes the C library take it
        // over.
        setenv("TZ", "Asia/Shanghai", 1);
        tzset();
        game.director.timers.setServerTimestamp(now);
    }
    TestEngine game;
    // 12:30 in UTC, which is 20:30 in Shanghai.
    const std::int64_t now =
        rt::Millis((std::chrono::sys_days(2024y / 5 / 1) + 12h + 30min).time_since_epoch()).count();
};
constexpr std::int64_t second = 1000, hour = 3600 * second;
}  // namespace

TEST_F(Dates, AreFormatted) {
    // An unknown date format gives an empty text. The hour format always shows full hours, so
    // 20:30 becomes 20:00.
    const std::pair<const char*, const char*> dates[] = {{"yyyy-mm-dd", "2024-05-01"}, {"yy-mm-dd", "24-05-01"},
                                                         {"mm-dd-hh", "05-01-20:00"},  {"dd/mm/yyyy", "01/05/2024"},
                                                         {"dd/mm/yy", "01/05/24"},     {"年/月/日", "2024年05月01日"},
                                                         {"月/日", "05月01日"},        {"hh:mm", ""}};
    for (const auto& [format, text] : dates) {
        EXPECT_EQ(DateUtil::formatDate(now, format), text);
        // A date 31 years ahead counts as unlimited, even with the format that is unknown.
        EXPECT_EQ(DateUtil::formatDate(now + 31 * 365 * 24 * hour, format), "无限期");
    }
    // Unlike formatDate, formatTime falls back to the full time for an unknown format.
    const std::pair<const char*, const char*> times[] = {
        {"hh:mm:ss", "20:30:07"}, {"hh:mm", "20:30"}, {"hh", "20"}, {"mm:ss", "30:07"}, {"yyyy", "20:30:07"}};
    for (const auto& [format, text] : times) EXPECT_EQ(DateUtil::formatTime(now + 7 * second, format), text);
}

TEST_F(Dates, FormatTheRemainingTime) {
    // A past time stops at zero, and one millisecond already counts as a second. Hours are not
    // turned into days, so 100 of them stay 100. The brief format drops the hours: 3700 seconds
    // are 01:01:40 and leave 01:40.
    const struct {
        std::int64_t left;
        const char *full, *brief;
    } cases[] = {{-5, "00:00:00", "00:00"},
                 {1, "00:00:01", "00:01"},
                 {3700 * second, "01:01:40", "01:40"},
                 {100 * hour, "100:00:00", "00:00"}};
    for (const auto& c : cases) {
        EXPECT_EQ(DateUtil::formatRemaining(now + c.left), c.full);
        EXPECT_EQ(DateUtil::formatRemaining(now + c.left, "mm:ss"), c.brief);
    }
}

TEST(Durations, InYearsMonthsAndDays) {
    constexpr double day = 86400;
    // A month has 30 days and a year 365, so 364 days are 12 months and 4 days. Units above the
    // largest one needed are left out, while those below it appear even when zero. Without days
    // the leading space remains.
    const std::pair<double, const char*> cases[] = {{-5, "00:00:00"},
                                                    {3661.7, " 01:01:01"},
                                                    {day, "1天 00:00:00"},
                                                    {45 * day + 59, "1月15天 00:00:59"},
                                                    {364 * day, "12月4天 00:00:00"},
                                                    {365 * day, "1年0月0天 00:00:00"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(DateUtil::formatDuration(seconds), text);
}

TEST(Numbers, AreFormatted) {
    // Decimals are cut off, not rounded: 19999 gives 1.9. From ten units on there is no decimal,
    // so 120500 gives 12.
    const std::pair<std::int64_t, const char*> cases[] = {{9999, "9999"},   {10000, "1万"},   {12345, "1.2万"},
                                                          {19999, "1.9万"}, {120500, "12万"}, {-12345, "-1.2万"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(NumberUtil::formatWan(number), text);
    // Money stays in plain digits below ten million. From a hundred million the decimal goes, and
    // from a thousand million the larger unit takes over with one decimal again.
    const std::pair<std::uint32_t, const char*> amounts[] = {
        {9'999'999, "9999999"},   {10'009'999, "1000.9万"}, {99'999'999, "9999.9万"},  {124'459'999, "12445万"},
        {999'999'999, "99999万"}, {1'000'000'000, "10亿"},  {1'249'999'999, "12.4亿"}, {4'294'967'295, "42.9亿"}};
    for (const auto& [amount, text] : amounts) EXPECT_EQ(NumberUtil::formatMoney(amount), text);
    // Numbers outside the digits give an empty text, which leaves just the nine.
    EXPECT_EQ(NumberUtil::chineseDigit(9) + NumberUtil::chineseDigit(10) + NumberUtil::chineseDigit(-1), "九");
    EXPECT_EQ(NumberUtil::signedText(3) + NumberUtil::signedText(0) + NumberUtil::signedText(-1.5), "+30-1.5");
    EXPECT_EQ(NumberUtil::toFixed(12.345, 1), "12.3");
}

TEST(Texts, AreFormatted) {
    using namespace TextUtil;
    // The width counts characters, not bytes: two are missing, so two are added.
    EXPECT_EQ(pad("球队", 4, "零"), "零零球队");
    // The filler is added whole, so the result may exceed the width: 2 + 2 + 2 = 6.
    EXPECT_EQ(pad("ab", 5, "  ", Side::Left), "ab    ");
    // An empty filler could never reach the width.
    EXPECT_THROW(pad("", 1, ""), std::invalid_argument);
    EXPECT_EQ(trim("  a b "), "a b");
    EXPECT_EQ(trim("\ta\t"), "\ta\t");
    // A single pass turns each pair into one and leaves two line breaks; the repeated form goes on
    // until no pair is left.
    EXPECT_EQ(replaceAll("a\n\n\n\nb", "\n\n", "\n"), "a\n\nb");
    EXPECT_EQ(replaceRepeatedly("a\n\n\n\nb", "\n\n", "\n"), "a\nb");
    const std::string values[] = {"7", "钻石"};
    // A positive width puts zeros in front, a negative one behind. A placeholder without a value
    // stays as it is.
    EXPECT_EQ(substitute("{0:3} {0:-3} {0}{1} {2}", values), "007 700 7钻石 {2}");
    // A Chinese character takes two units, so a limit of 6 keeps three of them.
    EXPECT_EQ(clipText(" 足球 ") + clipText("ab") + clipText("足球俱乐部", 6), "足ab足球俱");
}
