/*
 * Turns moments and durations into text. formatDate() and formatTime() look up a pattern by its
 * name and let write() fill it with the local calendar fields. The functions for remaining time
 * take the difference to the server's clock in whole seconds and split it by division, without a
 * calendar.
 */
#include "ui/util/DateUtil.h"

#include "data/user/ServerClock.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <span>

namespace korvale {
namespace {

constexpr std::int64_t endless = 30LL * 365 * ServerClock::day;

struct Form {
    std::string_view name, text;
};
constexpr Form dates[] = {{"yyyy-mm-dd", "{Y}-{M}-{D}"}, {"yy-mm-dd", "{y}-{M}-{D}"}, {"mm-dd-hh", "{M}-{D}-{h}:00"},
                          {"dd/mm/yyyy", "{D}/{M}/{Y}"}, {"dd/mm/yy", "{D}/{M}/{y}"}, {"年/月/日", "{Y}年{M}月{D}日"},
                          {"月/日", "{M}月{D}日"}};
constexpr Form times[] = {{"hh:mm:ss", "{h}:{m}:{s}"}, {"hh:mm", "{h}:{m}"}, {"hh", "{h}"}, {"mm:ss", "{m}:{s}"}};

std::string two(std::int64_t number) {
    return fmt::format("{:02}", number);
}

// Fills the pattern called `name`, or `otherwise` if there is none. All fields are passed every
// time, and the pattern picks those it names.
std::string write(std::int64_t moment, std::span<const Form> forms, std::string_view name, std::string_view otherwise) {
    const auto form = std::ranges::find(forms, name, &Form::name);
    const std::time_t seconds = moment / 1000;
    std::tm t{};
    localtime_r(&seconds, &t);
    const std::string year = std::to_string(t.tm_year + 1900);
    return fmt::format(fmt::runtime(form == forms.end() ? otherwise : form->text), fmt::arg("Y", year),
                       fmt::arg("y", year.substr(year.size() - 2)), fmt::arg("M", two(t.tm_mon + 1)),
                       fmt::arg("D", two(t.tm_mday)), fmt::arg("h", two(t.tm_hour)), fmt::arg("m", two(t.tm_min)),
                       fmt::arg("s", two(t.tm_sec)));
}

}  // namespace

std::string DateUtil::formatDate(std::int64_t moment, std::string_view format) {
    if (moment > ServerClock::time() + endless) return "无限期";
    return write(moment, dates, format, "");
}

std::string DateUtil::formatTime(std::int64_t moment, std::string_view format) {
    return write(moment, times, format, times[0].text);
}

std::int64_t DateUtil::remainingSeconds(std::int64_t end) {
    // Adding 999 ms before the division rounds up: 1 ms left gives 1, and exactly 0 gives 0. So 0
    // appears only when the end has been reached.
    return std::max<std::int64_t>(0, end - ServerClock::time() + 999) / 1000;
}

std::string DateUtil::formatRemaining(std::int64_t end, std::string_view format) {
    const std::int64_t left = remainingSeconds(end);
    if (format == "hh:mm:ss") return formatSeconds(double(left));
    // Whole hours are dropped, not added to the minutes: 3700 seconds give "01:40".
    return two(left / 60 % 60) + ":" + two(left % 60);
}

std::string DateUtil::formatSeconds(double seconds) {
    const auto total = std::int64_t(std::max(0.0, seconds));
    // Hours aren't wrapped into days, so 360309 seconds give "100:05:09". Fractions of a second
    // are cut off, and negative values count as 0.
    return two(total / 3600) + ":" + two(total / 60 % 60) + ":" + two(total % 60);
}

std::string DateUtil::formatDuration(double seconds) {
    if (seconds <= 0) return formatSeconds(0);
    const auto days = std::int64_t(seconds / 86400);
    // Counts years of 365 and months of 30 days: 400 days are 1 year, 1 month and 5 days. After a
    // year the month is written even if it is 0.
    const std::int64_t years = days / 365, months = days % 365 / 30;
    std::string text;
    if (years > 0) text += fmt::format("{}年", years);
    if (years > 0 || months > 0) text += fmt::format("{}月", months);
    if (days > 0) text += fmt::format("{}天", days % 365 % 30);
    return text + " " + formatSeconds(std::fmod(seconds, 86400));
}

}  // namespace korvale
