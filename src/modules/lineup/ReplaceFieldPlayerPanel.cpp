#include "modules/lineup/ReplaceFieldPlayerPanel.h"

#include "data/UserData.h"
#include "data/badges/CounterManager.h"
#include "data/tables/FetterConfig.h"
#include "data/tables/ModuleOpenConfig.h"
#include "modules/lineup/LineupChoices.h"
#include "runtime/text/TextField.h"
#include "ui/guide/GuideMoment.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <algorithm>

namespace korvale {

namespace {

constexpr float fieldScale = 0.92f, benchScale = 0.89f, benchStep = 118;

void fillCell(ItemCell& cell, const PlayerPtr& player, std::size_t) {
    if (player)
        cell.show(playerLook(*player));
    else
        cell.showPlace();
    if (player && player->srcID == UserData::instance().userInfo.selectPlayer)
        guideAt(GuideMoment::Star, cell.content());
}

void leaveFor(std::string_view id) {
    ModuleManager::instance().leaveWith(ModuleIds::LineupModule, id, {});
}

}  // namespace

ReplaceFieldPlayerPanel::ReplaceFieldPlayerPanel(LineupDraft& draft)
    : IPanel("assets.team.ReplaceFieldPlayerPanelSkin"),
      draft_(draft),
      pitch_(clip("fieldHolder"), fillCell, fieldScale),
      benchLock_(clip("benchLockBtn"), ModuleOpenConfig::instance().getOpenLevel("XT00101"), {0, 15}),
      tacticsLock_(clip("tacticsLockBtn"), ModuleOpenConfig::instance().getOpenLevel("XT00103"), {0, 15}) {
    for (std::size_t i = 0; i < bench_.size(); ++i) {
        bench_[i].content().setScale(benchScale);
        bench_[i].setPosition(0, benchStep * float(i));
        clip("benchBtn/cells").add(bench_[i].content().shared_from_this());
    }
    benchBtn_.setPressScale(1.03f);
    CounterManager::instance().bindBadge(Badge::BENCH, part("teamTag"));

    draft_.changed.connect(scope_, [this] { showLineup(); });
    pitch_.swapped.connect(scope_, [this](std::size_t, std::size_t) { draft_.change(pitch_.players()); });
    pitch_.chosen.connect(scope_, [this](std::size_t slot) {
        if (const PlayerPtr player = pitch_.players()[slot]) showCard(player);
    });
    recommendBtn_.clicked.connect(scope_, [this] { recommend(); });
    benchBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::BenchPlayerModule); });
    playerListBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::PlayerListModule); });
    tacticsBtn_.clicked.connect(scope_, [] { leaveFor(ModuleIds::LineupTactics); });
}

void ReplaceFieldPlayerPanel::show() {
    benchLock_.lockFor(UserData::instance().userInfo.lv());
    tacticsLock_.setVisible(false);
    showLineup();
}

void ReplaceFieldPlayerPanel::showLineup() {
    pitch_.show(draft_.formID(), draft_.players());
    showBench();
}

void ReplaceFieldPlayerPanel::showBench() {
    const FetterConfig& places = FetterConfig::instance();
    const std::vector<PlayerPtr>& bench = draft_.bench();
    const std::int32_t open = places.getBenchOpenCount(UserData::instance().userInfo.lv());
    text("benchBtn/countTxt").setText(fmt::format("{}/{}", bench.size(), open));
    for (std::size_t i = 0; i < bench_.size(); ++i) {
        if (i < bench.size())
            bench_[i].show(playerLook(*bench[i]));
        else
            bench_[i].showPlace(std::int32_t(i) < open ? 0 : places.getBenchOpenLevel(std::int32_t(i)));
    }
}

void ReplaceFieldPlayerPanel::showCard(const PlayerPtr& player) {
    if (!card_) card_.emplace();
    card_->show(*player, draft_.booked(), [this, player](int button) {
        if (button == 0)
            replace(player);
        else
            strengthened.emit(player);
    });
}

void ReplaceFieldPlayerPanel::replace(const PlayerPtr& target) {
    if (!select_) select_.emplace();
    select_->choose(LineupChoices::forField(draft_, *target), draft_.booked(), [this, target](const PlayerPtr& player) {
        FormationLayout::Slots<PlayerPtr> players = draft_.players();
        const auto place = std::ranges::find(players, target);
        if (place == players.end()) return;  // he has gone in the meantime
        *place = player;
        draft_.change(players, LineupChoices::benchAfterReplace(draft_.bench(), player, target), draft_.formID());
    });
}

void ReplaceFieldPlayerPanel::recommend() {
    guideAt(GuideMoment::BestEleven);
    if (const auto eleven = LineupChoices::recommended(draft_))
        draft_.change(*eleven);
    else
        MsgBox::showTips("阵容已是最优!");
}

}  // namespace korvale
