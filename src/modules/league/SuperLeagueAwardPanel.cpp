#include "modules/league/SuperLeagueAwardPanel.h"

#include "data/tables/LeagueRewardConfig.h"
#include "modules/league/SignWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {

namespace {
constexpr std::int32_t leagues = 5, divisions = 2, bands = 4;
}

SuperLeagueAwardPanel::SuperLeagueAwardPanel() : PopUpPanel("assets.superleague.AwardSkin") {
    btnBack_.clicked.connect(scope_, [this] {
        division_ = (division_ + 1) % divisions;
        if (division_ == 0) league_ = (league_ + 1) % leagues;
        refresh();
    });
    btnSign_.clicked.connect(scope_, [this] { signing.emit(); });
}

void SuperLeagueAwardPanel::show() {
    const LeaguePlace& place = PVPLeagueData::instance().place();
    signs_ = false;
    league_ = place.isIn() ? std::clamp(place.leagueType, 0, leagues - 1) : 0;
    division_ = std::max(0, place.jobs);
    open();
}

void SuperLeagueAwardPanel::show(std::int32_t league, std::int32_t division) {
    signs_ = true;
    league_ = league;
    division_ = division;
    open();
}

void SuperLeagueAwardPanel::onOpen() {
    refresh();
    seconds_.countUp(0, [this](int) { showWindow(); });
}

void SuperLeagueAwardPanel::refresh() {
    text("txtHead").setText(LeaguePlace::divisionName(division_) + LeaguePlace::competitionName(league_) + "奖励");
    for (std::int32_t band = 1; band <= bands; ++band) {
        const auto* reward = LeagueRewardConfig::instance().getReward(league_, division_, band);
        constexpr std::array<std::size_t, 3> columns{2, 0, 1};  // money for transfers comes first
        for (std::size_t i = 0; i < columns.size(); ++i)
            text(fmt::format("txt{}{}", band, i + 1))
                .setText(reward && columns[i] < reward->rewardInfo.size()
                             ? std::to_string(reward->rewardInfo[columns[i]].count)
                             : "");
    }
    showWindow();
}

void SuperLeagueAwardPanel::showWindow() {
    const SignWindow window;
    const bool isSigned = PVPLeagueData::instance().isSigned();
    text("txtTime").setText(signs_ ? window.time + window.mark : "");
    btnSign_.setVisible(signs_);
    btnSign_.setEnabled(window.open && !isSigned);
    btnSign_.setLabel(isSigned ? "已报名" : "报 名");
}

}  // namespace korvale
