#include "modules/league/SignWindow.h"

#include "ui/util/DateUtil.h"

#include <fmt/format.h>

namespace korvale {

SignWindow::SignWindow() {
    const PVPLeagueData& season = PVPLeagueData::instance();
    const std::int64_t toStart = DateUtil::remainingSeconds(season.signInfo().start_time()),
                       toEnd = DateUtil::remainingSeconds(season.signInfo().end_time());
    open = toStart <= 0 && toEnd > 0;
    if (toStart > 0)
        time = leagueTime(toStart), mark = "后开始";
    else if (toEnd > 0)
        time = leagueTime(toEnd), mark = "后截止";
    else
        time = "联赛报名已经结束";
}

std::string leagueTime(std::int64_t seconds) {
    const std::string rest = fmt::format("{:02}: {:02}", seconds / 60 % 60, seconds % 60);
    return seconds < 3600 ? rest : fmt::format("{:02}: {}", seconds / 3600, rest);
}

}  // namespace korvale
