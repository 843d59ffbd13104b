/*
 * Offers the candidates for a slot in two columns and hands the chosen one to the caller's
 * callback. A row only emits `chosen`; pick() finds the player behind it, closes the panel and
 * reports him.
 */
#include "modules/lineup/PlayerSelectPanel.h"

#include "data/squad/FightCapacityUtil.h"
#include "modules/lineup/LineupChoices.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {

PlayerItem::PlayerItem() : BaseView("assets.player.PlayerUpFieldItemSkin") {
    upBtn_.clicked.connect(scope_, [this] { chosen.emit(); });
}

void PlayerItem::show(const PlayerInfo& player, const LineupInfo& lineup, bool isRecommended) {
    player_.show(player, lineup);
    upBtn_.setRecommended(isRecommended);
    part("hpbar").setVisible(lineup.isSuperLeague());
    vitality_.show(double(player.vit) / FightCapacityUtil::fresh);
}

PlayerSelectPanel::PlayerSelectPanel()
    : PopUpPanel("assets.player.PlayerSelectPanel"),
      players_(
          clip("listHolder"), {.colNum = 2, .padding = 12, .selectable = false}, [this] { return makeItem(); },
          [this](PlayerItem& item, const PlayerPtr& player) { item.show(*player, *lineup_, player == recommended_); }) {
}

void PlayerSelectPanel::choose(std::vector<PlayerPtr> players, const PlayerInfo* out, const LineupInfo& lineup,
                               Picked picked) {
    // Only the address is kept and rows read it when drawn, so the line-up must outlive the list's
    // use of it.
    lineup_ = &lineup;
    // Has to come before `players` is moved into the list, and before the rows compare themselves
    // with the recommended player.
    recommended_ = LineupChoices::betterThan(out, players, lineup);
    picked_ = std::move(picked);
    players_.setData(std::move(players));
    open();
}

void PlayerSelectPanel::onOpened() {
    // With no candidates there is no first row to point the guide at.
    if (const PlayerItem* first = players_.rowAt(0)) triggerGuide(GuideTrigger::Candidate, first->content());
}

std::unique_ptr<PlayerItem> PlayerSelectPanel::makeItem() {
    auto item = std::make_unique<PlayerItem>();
    item->chosen.connect(scope_, [this, &item = *item] { pick(item); });
    return item;
}

// Ignores further taps while the panel fades out.
void PlayerSelectPanel::pick(const PlayerItem& item) {
    const int index = players_.indexOf(item);
    if (index < 0 || !picked_) return;
    // Callback and player are taken out first, so the callback may call choose() again without
    // disturbing this choice.
    const Picked picked = std::exchange(picked_, nullptr);
    const PlayerPtr player = players_[index];
    close();
    picked(player);
}

}  // namespace korvale
