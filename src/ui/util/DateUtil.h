#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Moments and stretches of time in words. A moment is in milliseconds since 1970; the calendar is the device's, "now"
// the server's.
namespace korvale::DateUtil {

// "yyyy-mm-dd", "yy-mm-dd", "dd/mm/yyyy", "dd/mm/yy", "mm-dd-hh", "年/月/日" or "月/日"; empty for any other. What lies
// more than thirty years ahead has no end: "无限期".
std::string formatDate(std::int64_t moment, std::string_view format = "yyyy-mm-dd");
// "hh:mm:ss", "hh:mm", "mm:ss" or "hh"; any other counts as the first.
std::string formatTime(std::int64_t moment, std::string_view format = "hh:mm:ss");

// Whole seconds until then, never too few and never below 0.
std::int64_t remainingSeconds(std::int64_t end);
// "100:05:09"; "mm:ss" leaves out the hours.
std::string formatRemaining(std::int64_t end, std::string_view format = "hh:mm:ss");

std::string formatSeconds(double seconds);   // "100:05:09"
std::string formatDuration(double seconds);  // "1年0月3天 05:09:00"

}  // namespace korvale::DateUtil
