#pragma once

#include "modules/lineup/BenchSlots.h"
#include "modules/lineup/CheckFieldPlayerPanel.h"
#include "modules/lineup/LineupDraft.h"
#include "modules/lineup/PlayerSelectPanel.h"
#include "ui/cells/ItemCell.h"
#include "ui/pitch/FormationFieldView.h"

#include <array>
#include <optional>

namespace korvale {

// The eleven of a line-up on a pitch, with the bench beside it. Players can be dragged to another slot, or tapped for a
// card from which they can be replaced. In the super league each one shows his fitness.
class ElevenView final : public BaseView {
public:
    ElevenView(Skin skin, LineupDraft& draft);

    void refresh() override;
    void triggerStarGuide();  // for the player chosen at the start of the game

    rt::Signal<const PlayerPtr&> strengthened;  // the user pressed "强化" on a player's card

private:
    CellLook lookOf(const PlayerInfo& player) const;
    void showBench();
    void showCard(const PlayerPtr& player);
    void replace(const PlayerPtr& target);

    LineupDraft& draft_;
    FormationFieldView<ItemCell> pitch_;
    rt::Clip& seats_ = clip("benchBtn/cells");
    float benchHeight_ = seats_.height();
    std::array<ItemCell, BenchSlots::count> bench_;
    std::optional<CheckFieldPlayerPanel> card_;
    std::optional<PlayerSelectPanel> select_;
};

}  // namespace korvale
