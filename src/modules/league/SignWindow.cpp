/*
 * Works out at construction whether sign-up is open and which time to show, so a caller needs a
 * fresh object for each update.
 */
#include "modules/league/SignWindow.h"

#include "data/league/PVPLeagueData.h"
#include "ui/control/HButton.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

namespace korvale {

SignWindow::SignWindow() {
    const PVPLeagueData& season = PVPLeagueData::instance();
    const std::int64_t toStart = DateUtil::remainingSeconds(season.signInfo().start_time()),
                       toEnd = DateUtil::remainingSeconds(season.signInfo().end_time());
    open = toStart <= 0 && toEnd > 0;
    // Counts to the start first, then to the end.
    time = toStart > 0 ? leagueTime(toStart) : toEnd > 0 ? leagueTime(toEnd) : "联赛报名已经结束";
    mark = toStart > 0 ? "后开始" : toEnd > 0 ? "后截止" : "";
}

void SignWindow::show(HButton& sign) const {
    const bool isSigned = PVPLeagueData::instance().isSigned();
    sign.setEnabled(open && !isSigned);
    sign.setLabel(isSigned ? "已报名" : "报 名");
}

std::string leagueTime(std::int64_t seconds) {
    // Minutes wrap at the hour: 7325 seconds become "02: 02: 05".
    const std::string rest = fmt::format("{:02}: {:02}", seconds / 60 % 60, seconds % 60);
    return seconds < 3600 ? rest : fmt::format("{:02}: {}", seconds / 3600, rest);
}

}  // namespace korvale
