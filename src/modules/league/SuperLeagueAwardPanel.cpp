/*
 * Shows the season's rewards page by page, a page being one division of one league. The two show()
 * overloads choose the page and open the panel, and fill() writes the page that page_ names.
 * signsUp_ remembers the page for which sign-up was offered, and a timer keeps the remaining time
 * current. Turning a page is animated in turning_, which refresh() can break off at any point.
 */
#include "modules/league/SuperLeagueAwardPanel.h"

#include "data/tables/league/LeagueRewardConfig.h"
#include "modules/league/LeagueArt.h"
#include "modules/league/SignWindow.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {

SuperLeagueAwardPanel::SuperLeagueAwardPanel() : PopUpPanel("assets.superleague.AwardSkin") {
    btnBack_.clicked.connect(scope_, [this] {
        // Goes through the divisions first. When they wrap to 0, the next league follows, and
        // after the last league the first one returns.
        page_.division = (page_.division + 1) % SuperLeague::divisions;
        if (page_.division == 0) page_.league = (page_.league + 1) % SuperLeague::leagues;
        turn();
    });
    btnSign_.clicked.connect(scope_, [this] { signing.emit(); });
}

void SuperLeagueAwardPanel::show() {
    const LeaguePlace& place = PVPLeagueData::instance().place();
    signsUp_.reset();
    // A player without a place starts at league 0, and a negative division is raised to 0.
    page_ = {place.isIn() ? std::clamp(place.leagueType, 0, SuperLeague::leagues - 1) : 0, std::max(0, place.jobs)};
    open();
}

void SuperLeagueAwardPanel::show(std::int32_t league, std::int32_t division) {
    signsUp_ = page_ = {league, division};
    open();
}

void SuperLeagueAwardPanel::onOpen() {
    // Without the sign-up button, the other button moves to the edge.
    btnBack_.content().setX(signsUp_ ? backX_ : btnSign_.x() + btnSign_.width() - btnBack_.width());
    refresh();
    // A start time of 0 means that the sign-up period has not been loaded yet.
    if (PVPLeagueData::instance().signInfo().start_time() == 0) {
        const ProtocolManager::BackgroundRequests inBackground;
        // The answer itself isn't read here, since SignWindow takes the times from PVPLeagueData.
        net().call(openScope_, wire::PVPLeagueSignInfoReqMsg(),
                   [this](const wire::PVPLeagueSignInfoRspMsg&) { showWindow(); });
    }
    seconds_.countUp(0, [this](int) { showWindow(); });
}

// The old cups sink into their steps, then the new ones rise, from the fourth to the first.
void SuperLeagueAwardPanel::turn() {
    constexpr double sink = 0.15, rise = 0.25, apart = 0.05;
    constexpr float deep = 250;
    // Quick clicks drop the pending change of the earlier turn. page_ has already moved on, so the
    // one fill() that still runs shows the latest page.
    turning_.end();
    for (Cup& cup : cups_)
        rt::tweens().to(turning_, cup.part, sink, {{rt::Property::Y, cup.floor + deep}}, {.ease = rt::Ease::QuadIn});
    rt::frames().after(turning_, std::chrono::duration_cast<rt::Nanos>(rt::Seconds(sink)), [this] {
        // The contents change only after the sinking time, while the cups are down.
        fill();
        for (std::size_t i = 0; i < cups_.size(); ++i) {
            cups_[i].part.setY(cups_[i].floor + deep);
            // The last cup starts at once and the first after 0.15 s.
            rt::tweens().to(turning_, cups_[i].part, rise, {{rt::Property::Y, cups_[i].floor}},
                            {.ease = rt::Ease::BackOut, .delay = rt::Seconds(apart * double(cups_.size() - 1 - i))});
        }
    });
}

void SuperLeagueAwardPanel::refresh() {
    // A broken-off turn may leave cups below their steps, so they are put back before the page is
    // filled.
    turning_.end();
    for (Cup& cup : cups_) cup.part.setY(cup.floor);
    fill();
}

void SuperLeagueAwardPanel::fill() {
    picture("mcCup/picture").setImage(rt::library().picture(leagueCup(page_.league, page_.division)));
    clip("light").gotoAndStop(page_.league + 1);
    text("txtHead").setText(LeaguePlace::divisionName(page_.division) + LeaguePlace::competitionName(page_.league) +
                            "奖励");
    constexpr std::int32_t bands = 4;
    for (std::int32_t band = 1; band <= bands; ++band) {
        clip(fmt::format("edge{}", band)).gotoAndStop(page_.league + 1);
        const auto* reward = LeagueRewardConfig::instance().getReward(page_.league, page_.division, band);
        constexpr std::array<std::size_t, 3> columns{2, 0, 1};  // transfer money first
        // Entry 2 of the reward goes to the first column, then entries 0 and 1. A missing entry
        // clears its text, so nothing remains from the previous page.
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
    rt::TextField &time = text("txtTime"), &mark = text("txtMark");
    time.setText(window.time);
    mark.setText(window.mark);
    // The mark follows the time text, whose width changes.
    mark.setX(time.x() + time.textWidth() + 6);
    // An empty signsUp_ equals no page, so the button appears only on the page that was opened for
    // sign-up.
    btnSign_.setVisible(signsUp_ == page_);
    window.show(btnSign_);
}

}  // namespace korvale
