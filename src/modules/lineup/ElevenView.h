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

// The eleven of a line-up on their pitch, and the bench beside it. A man is carried to another place, tapped for his
// card, and replaced from there. In the super league everybody shows how fresh he is.
class ElevenView final : public BaseView {
public:
    ElevenView(Skin skin, LineupDraft& draft);

    void refresh() override;
    void pointOutStar();  // with whom the manager has begun, to the guide

    rt::Signal<const PlayerPtr&> strengthened;  // the player wants to develop him

private:
    CellLook lookOf(const PlayerInfo& player) const;
    void showBench();
    void showCard(const PlayerPtr& player);
    void replace(const PlayerPtr& target);

    LineupDraft& draft_;
    FormationFieldView<ItemCell> pitch_;
    rt::Clip& seats_ = clip("benchBtn/cells");
    float benchRoom_ = seats_.height();
    std::array<ItemCell, BenchSlots::count> bench_;
    std::optional<CheckFieldPlayerPanel> card_;
    std::optional<PlayerSelectPanel> select_;
};

}  // namespace korvale
