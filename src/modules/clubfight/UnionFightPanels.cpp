/*
 * Fills three pop-ups of the club fight: the announcement of the next fight, the club ranking and
 * the rules. The first two request their data from UnionFightData on opening and bind the answers
 * to openScope_. The announcement is filled directly from its answer, whereas the ranking is
 * redrawn by the update signal of UnionFightNotifier. The rules come from the text table and are
 * set once in the constructor.
 */
#include "modules/clubfight/UnionFightPanels.h"

#include "data/ThemeColour.h"
#include "data/club/UnionFightData.h"
#include "data/club/UnionFightNotifier.h"
#include "data/club/UnionInfo.h"
#include "ui/util/DateUtil.h"
#include "ui/util/Medals.h"

namespace korvale {

UnionFightTrailerPanel::UnionFightTrailerPanel() : PopUpPanel("assest.union.unionTrailerSkin") {
    mcOk_.clicked.connect(scope_, [this] { close(); });
}

void UnionFightTrailerPanel::onOpen() {
    // Blank both sides first, so that the data of an earlier opening is not shown while the answer
    // is awaited.
    showClub("Left", {}, left_);
    showClub("Right", {}, right_);
    text("txtTime").setText("00:00:00");
    UnionFightData::instance().requestPreparation(rt::bound(openScope_, [this](Outcome outcome) {
        if (!outcome.succeeded()) return;
        const UnionFightTrailerInfo& next = *UnionFightData::instance().preparation();
        showClub("Left", next.left, left_);
        showClub("Right", next.right, right_);
        // An empty name on the right means that the club has no opponent this time, so the text
        // for a bye takes its place.
        if (next.right.name.empty()) text("txtRightName").setText("轮空");
        // Copies the start time, because the callback runs on after this function and its
        // reference to the data have ended.
        const auto tick = [this, start = next.startTime](int) {
            text("txtTime").setText(DateUtil::formatRemaining(start));
        };
        // Shows the remaining time at once instead of leaving the zeros until the first count.
        tick(0);
        tick_.countUp(0, tick);
    }));
}

// The side is part of the field names, for example "Left" gives txtLeftName and txtLeftCore.
void UnionFightTrailerPanel::showClub(const char* side, const UnionFightTrailerInfo::Club& club, PictureSlot& badge) {
    text(fmt::format("txt{}Name", side)).setText(club.name);
    text(fmt::format("txt{}Core", side)).setText(std::to_string(club.score));
    badge.show(club.name.empty() ? "" : UnionInfo::getIconUrl(club.icon));
}

void UnionFightRankItemView::show(const UnionFightRankInfo& club) {
    // Ranks count from 0, so rank 0 is place 1. The number is left blank if showMedal reports a
    // medal for the place.
    const std::int32_t place = club.rank + 1;
    text("txtRank").setText(showMedal(clip("mcRank"), place) ? "" : std::to_string(place));
    // Shades alternate rows: ranks 1, 3 and 5, which are places 2, 4 and 6.
    part("mcBg").setVisible(club.rank % 2 != 0);
    text("txtUnionName").setText(club.clubName);
    text("txtLv").setText(fmt::format("LV {}", club.lv));
    text("txtCore").setText(std::to_string(club.score));
    badge_.show(UnionInfo::getIconUrl(club.icon));
}

void UnionFightRankItemView::setTextColour(std::uint32_t colour) {
    for (const char* name : {"txtRank", "txtUnionName", "txtLv", "txtCore"}) text(name).setTextColour(colour);
}

UnionFightRankView::UnionFightRankView()
    : PopUpPanel("assest.union.unionFightRankSkin"),
      clubs_(clip("mcContent"), {.selectable = false},
             [](UnionFightRankItemView& row, const UnionFightRankInfo& club) { row.show(club); }) {
    own_.setTextColour(themeColour("night"));
}

void UnionFightRankView::onOpen() {
    // Connected before the request is sent, so that an update caused by it finds its listener.
    UnionFightNotifier::e().onUnionFightRankUpdate.connect(openScope_, [this] { refresh(); });
    own_.setVisible(false);
    UnionFightData::instance().requestScoreRank(rt::bound(openScope_, [this](Outcome outcome) {
        // Without rows to show, the loading state has to be ended by hand.
        if (!outcome.succeeded()) clubs_.endLoading();
    }));
}

void UnionFightRankView::refresh() {
    const UnionFightData& fight = UnionFightData::instance();
    clubs_.update(fight.rankList());
    // The club's own row stays hidden while it has no rank.
    own_.setVisible(fight.selfRank() != nullptr);
    if (fight.selfRank()) own_.show(*fight.selfRank());
}

UnionRulePanel::UnionRulePanel()
    : PopUpPanel("assest.union.unionRuleSkin"),
      rules_(clip("mcContent"), {.colNum = 4, .padding = 16, .selectable = false}, "assest.union.unionRuleItemSkin",
             [](BaseView& row, const std::string& rule, ListRowState place) {
                 row.text("txt").setMarkup(rule);
                 // Frames count from 1 and rows from 0, so the first rule uses frame 1.
                 row.clip("icon").gotoAndStop(place.index + 1);
             }) {
    // Both ends are included, which makes eight rules. The next id, 2091009, already belongs to
    // the sign-up status texts.
    constexpr std::int32_t first = 2091001, last = 2091008;
    std::vector<std::string> rules;
    for (std::int32_t id = first; id <= last; ++id) rules.push_back(getString(id));
    rules_.setData(std::move(rules));
}

}  // namespace korvale
