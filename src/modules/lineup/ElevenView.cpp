/*
 * Shows a LineupDraft as a pitch and a bench column, and turns gestures into changes of that
 * draft. Swaps and replacements are written to the draft, and its changed signal leads back to
 * refresh(), which redraws both parts. Tapping a player opens his card, from which replace() leads
 * on to the selection panel. Both panels are created at first use and then kept.
 */
#include "modules/lineup/ElevenView.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/user/UserData.h"
#include "modules/lineup/LineupChoices.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr float fieldScale = 0.92f, benchScale = 0.9f, benchStep = 118;
}

ElevenView::ElevenView(Skin skin, LineupDraft& draft)
    : BaseView(std::move(skin)),
      draft_(draft),
      pitch_(
          clip("fieldHolder"),
          [this](ItemCell& cell, const PlayerPtr& player, std::size_t) {
              if (player)
                  cell.show(lookOf(*player));
              else
                  cell.showPlace();
          },
          fieldScale) {
    for (std::size_t i = 0; i < bench_.size(); ++i) {
        bench_[i].content().setScale(benchScale);
        bench_[i].setPosition(0, benchStep * float(i));
        seats_.add(bench_[i].content().shared_from_this());
    }
    // The extra height is added to the height read at construction, not to the current one, so
    // repeated signals don't add up.
    seats_.extraHeightChanged.connect(scope_, [this, designSize = benchHeight_](float by) {
        benchHeight_ = designSize + by;
        showBench();
    });
    draft_.changed.connect(scope_, [this] { refresh(); });
    pitch_.swapped.connect(scope_, [this](std::size_t, std::size_t) { draft_.change(pitch_.players()); });
    pitch_.chosen.connect(scope_, [this](std::size_t slot) {
        // A tap on an empty slot does nothing.
        if (const PlayerPtr player = pitch_.players()[slot]) showCard(player);
    });
}

CellLook ElevenView::lookOf(const PlayerInfo& player) const {
    CellLook look = playerLook(player);
    // The conversion to double keeps the fraction in the division. Outside the super league
    // vitality stays unset.
    if (draft_.isSuperLeague()) look.vitality = double(player.vit) / FightCapacityUtil::fresh;
    return look;
}

void ElevenView::refresh() {
    pitch_.show(draft_.formID(), draft_.players());
    showBench();
}

// Searches the cells on the pitch, so refresh() must have filled them first. Nothing happens if
// the chosen player isn't in the eleven.
void ElevenView::triggerStarGuide() {
    const auto& players = pitch_.players();
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (players[slot] && players[slot]->srcID == UserData::instance().userInfo.selectPlayer)
            triggerGuide(GuideTrigger::Star, pitch_.cellAt(slot).content());
}

void ElevenView::showBench() {
    const FetterConfig& places = FetterConfig::instance();
    const std::vector<PlayerPtr>& bench = draft_.bench();
    const std::int32_t open = places.getBenchOpenCount(UserData::instance().userInfo.lv());
    text("benchBtn/countTxt").setText(fmt::format("{}/{}", bench.size(), open));
    for (std::size_t i = 0; i < bench_.size(); ++i) {
        // A cell shows only if its whole step fits. With a height of 500 the fourth ends at 472
        // and is visible; the fifth would end at 590 and is hidden.
        bench_[i].setVisible(benchStep * float(i + 1) <= benchHeight_);
        if (!bench_[i].visible()) continue;
        if (i < bench.size())
            bench_[i].show(lookOf(*bench[i]));
        else
            bench_[i].showPlace(std::int32_t(i) < open ? 0 : places.getBenchOpenLevel(std::int32_t(i)));
    }
}

void ElevenView::showCard(const PlayerPtr& player) {
    if (!card_) card_.emplace();
    // The player is captured by copy, since the reference may be gone by the time a button is
    // pressed.
    card_->show(*player, draft_.serverLineup(), [this, player](int button) {
        if (button == 0)
            replace(player);
        else
            strengthened.emit(player);
    });
}

void ElevenView::replace(const PlayerPtr& target) {
    if (!select_) select_.emplace();
    select_->choose(LineupChoices::forField(draft_, *target), target.get(), draft_.serverLineup(),
                    [this, target](const PlayerPtr& player) {
                        FormationLayout::Slots<PlayerPtr> players = draft_.players();
                        // The choice arrives later, when the draft may have changed, so the target
                        // is looked up again in its current players.
                        const auto place = std::ranges::find(players, target);
                        if (place == players.end()) return;  // replaced in the meantime
                        *place = player;
                        // Field and bench go into the draft in one change, so that it doesn't pass
                        // through a state with the new player in both or the old one in neither.
                        draft_.change(players, LineupChoices::benchAfterReplace(draft_.bench(), player, target),
                                      draft_.formID());
                    });
}

}  // namespace korvale
