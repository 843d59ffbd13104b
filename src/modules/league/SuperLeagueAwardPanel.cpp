#include "modules/league/SuperLeagueAwardPanel.h"

#include "data/tables/league/LeagueRewardConfig.h"
#include "modules/league/SignWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {

SuperLeagueAwardPanel::SuperLeagueAwardPanel() : PopUpPanel("assets.superleague.AwardSkin") {
    btnBack_.clicked.connect(scope_, [this] {
        page_.division = (page_.division + 1) % SuperLeague::divisions;
        if (page_.division == 0) page_.league = (page_.league + 1) % SuperLeague::leagues;
        refresh();
    });
    btnSign_.clicked.connect(scope_, [this] { signing.emit(); });
}

void SuperLeagueAwardPanel::show() {
    const LeaguePlace& place = PVPLeagueData::instance().place();
    signsUp_.reset();
    page_ = {place.isIn() ? std::clamp(place.leagueType, 0, SuperLeague::leagues - 1) : 0, std::max(0, place.jobs)};
    open();
}

void SuperLeagueAwardPanel::show(std::int32_t league, std::int32_t division) {
    signsUp_ = page_ = {league, division};
    open();
}

void SuperLeagueAwardPanel::onOpen() {
    refresh();
    seconds_.countUp(0, [this](int) { showWindow(); });
}

void SuperLeagueAwardPanel::refresh() {
    text("txtHead").setText(LeaguePlace::divisionName(page_.division) + LeaguePlace::competitionName(page_.league) +
                            "奖励");
    constexpr std::int32_t bands = 4;
    for (std::int32_t band = 1; band <= bands; ++band) {
        const auto* reward = LeagueRewardConfig::instance().getReward(page_.league, page_.division, band);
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
    text("txtTime").setText(signsUp_ ? window.words : "");
    btnSign_.setVisible(signsUp_ == page_);
    window.show(btnSign_);
}

}  // namespace korvale
