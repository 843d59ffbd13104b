/*
 * Shows the club fight's matches for one battlefield, with the scores of both clubs above them.
 * open() chooses the battlefield, and refresh() redraws everything from the stored result and the
 * server's clock. Because phases and countdowns depend on that clock, a ticker repeats refresh()
 * even when no new data comes. Clicks on a replay or a locked tab are passed on as signals for the
 * owner to handle.
 */
#include "modules/clubfight/UnionFightDetailView.h"

#include "data/ThemeColour.h"
#include "data/club/UnionFightData.h"
#include "data/club/UnionInfo.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"
#include "runtime/text/TextField.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr const char* noOpponent = "轮空";

// Matches by name and looks only at the self side. An absent fighter never counts as the player.
bool isOwn(const UnionBattleInfo& battle) {
    return battle.self.isThere() && battle.self.name == UserData::instance().userInfo.name;
}

}  // namespace

UnionFightDetailItemView::UnionFightDetailItemView() : BaseView("assest.union.unionFightDetailItemSkin") {}

void UnionFightDetailItemView::show(const UnionBattleInfo& battle, int index) {
    using Phase = UnionBattleInfo::Phase;
    // Determined once for the row, so that both sides and the middle text agree even if the phase
    // changes meanwhile.
    const Phase phase = battle.phaseAt(ServerClock::time());
    part("mcBg").setVisible(index % 2 != 0);
    showSide("L", battle.self, phase == Phase::Over, left_);
    text("txtNameL").setTextColour(isOwn(battle) ? themeColour("hi") : themeColour("text"));
    showSide("R", battle.enemy, phase == Phase::Over, right_);

    const bool both = battle.self.isThere() && battle.enemy.isThere();
    const bool canLook = phase == Phase::InPlay && battle.hasReplay();
    mcLookFight.setVisible(canLook);
    mcLookFight.setRecommended(isOwn(battle));
    // The middle shows one thing at a time: nothing beside the replay button, a countdown before
    // the start, or the result once both fighters have finished. With cores of 3 and 1 that reads
    // "3:1"; a finished match lacking a fighter shows noOpponent instead.
    text("txtCore").setText(canLook                  ? ""
                            : phase == Phase::ToCome ? DateUtil::formatRemaining(battle.time, "mm:ss")
                            : both && phase == Phase::Over
                                ? fmt::format("{}:{}", battle.self.fightCore, battle.enemy.fightCore)
                                : noOpponent);
}

void UnionFightDetailItemView::showSide(const char* side, const UnionBattleInfo::Side& fighter, bool over,
                                        PictureSlot& head) {
    // The side letter completes the names of the skin parts: "L" gives txtNameL, txtFightL and so
    // on, so both sides need the same set.
    text(fmt::format("txtName{}", side)).setText(fighter.isThere() ? fighter.name : noOpponent);
    text(fmt::format("txtFight{}", side)).setText(std::to_string(fighter.fight));
    // The score stays 0 until the match is over, even if the data already holds a value.
    text(fmt::format("txtCore{}", side)).setText(std::to_string(over ? fighter.core : 0));
    part(fmt::format("mcHeadDefault{}", side)).setVisible(!fighter.isThere());
    head.show(fighter.isThere() ? UserInfo::getIconUrl(fighter.icon) : "");
}

UnionFightDetailView::UnionFightDetailView(Skin skin)
    : BaseView(std::move(skin)),
      battles_(
          clip("mcContent"), {.padding = 4, .selectable = false}, [this] { return newRow(); },
          [](UnionFightDetailItemView& row, const UnionBattleInfo& battle, ListRowState place) {
              row.show(battle, place.index);
          }) {
    tabs_.clicked.connect(scope_, [this](int index) { open(index); });
    mcLock3_.clicked.connect(scope_, [this] { lockedClicked.emit(); });
}

std::unique_ptr<UnionFightDetailItemView> UnionFightDetailView::newRow() {
    auto row = std::make_unique<UnionFightDetailItemView>();
    row->mcLookFight.clicked.connect(scope_, [this, &row = *row] {
        // The row's match is looked up at the click, because refreshes can change what a row
        // shows. A row no longer in the list gives a negative index and is ignored.
        if (const int index = battles_.indexOf(row); index >= 0) lookFight.emit(battles_[index]);
    });
    return row;
}

void UnionFightDetailView::open(int index) {
    // Returns before anything changes, so the battlefield shown so far stays selected.
    if (index == GameDefine::UNION_FIGHT_SUBSTITUTES) return lockedClicked.emit();
    selectedIndex_ = index;
    tabs_.light(index);
    // Lets the new battlefield scroll to the player's match once more.
    ownIsShown_ = false;
    refresh();
    tick_.countUp(0, [this](int) { refresh(); });
}

void UnionFightDetailView::refresh() {
    const UnionFightResultInfo& result = UnionFightData::instance().fightResult();
    // One time for the scores and the matches, so that the totals fit the list below them.
    const std::int64_t now = ServerClock::time();
    showClub("L", result.self, result.selfScore(now), left_);
    showClub("R", result.enemy, result.enemyScore(now), right_);
    battles_.update(result.battlesOf(selectedIndex_, now));
    // Scrolls only until it has succeeded once; otherwise each tick would pull the list back while
    // the player scrolls.
    if (!ownIsShown_) showOwn();
}

// Scrolls to the player's match once the matches are loaded.
void UnionFightDetailView::showOwn() {
    const auto own = std::ranges::find_if(battles_.data(), isOwn);
    // The flag stays false here, so the next refresh() tries again, for instance after the matches
    // have arrived.
    if (own == battles_.data().end()) return;
    battles_.showIndex(int(own - battles_.data().begin()));
    ownIsShown_ = true;
}

void UnionFightDetailView::showClub(const char* side, const UnionFightResultInfo::Club& club,
                                    const UnionFightResultInfo::Score& score, PictureSlot& badge) {
    // An id of 0 or less means no opposing club or no data: the name becomes noOpponent, the
    // numbers 0 and the badge empty.
    const bool there = club.id > 0;
    const auto show = [&](const char* name, std::int32_t number) {
        text(fmt::format("txt{}{}", name, side)).setText(std::to_string(there ? number : 0));
    };
    text(fmt::format("txtName{}", side)).setText(there ? club.name : noOpponent);
    show("S", score.win);
    show("T", score.tied);
    show("F", score.fail);
    show("Core", score.core);
    badge.show(there ? UnionInfo::getIconUrl(club.icon) : "");
}

}  // namespace korvale
