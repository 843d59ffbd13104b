#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Formats dates, times and durations. Moments are in milliseconds since 1970, and shown in the device's time zone. The
// current time is the server's.
namespace korvale::DateUtil {

// "yyyy-mm-dd", "yy-mm-dd", "dd/mm/yyyy", "dd/mm/yy", "mm-dd-hh", "年/月/日" or "月/日"; for other formats, the text is
// empty. Dates more than thirty years ahead are "无限期".
std::string formatDate(std::int64_t moment, std::string_view format = "yyyy-mm-dd");
// "hh:mm:ss", "hh:mm", "mm:ss" or "hh"; other formats are treated as the first.
std::string formatTime(std::int64_t moment, std::string_view format = "hh:mm:ss");

// Seconds until `end`, rounded up; 0 if it has passed.
std::int64_t remainingSeconds(std::int64_t end);
// "100:05:09"; "mm:ss" omits the hours.
std::string formatRemaining(std::int64_t end, std::string_view format = "hh:mm:ss");

std::string formatSeconds(double seconds);   // "100:05:09"
std::string formatDuration(double seconds);  // "1年0月3天 05:09:00"

}  // namespace korvale::DateUtil
