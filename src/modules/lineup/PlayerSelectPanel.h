#pragma once

#include "modules/lineup/LineupDraft.h"
#include "ui/cells/PlayerStarListItem.h"
#include "ui/control/FillBar.h"
#include "ui/control/RecommendedButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <functional>

namespace korvale {

// A player to choose, with a button that selects him. In the super league it shows his fitness.
class PlayerItem final : public BaseView {
public:
    PlayerItem();

    void show(const PlayerInfo& player, const LineupInfo& lineup, bool isRecommended);
    rt::Signal<> chosen;

private:
    PlayerStarListItem player_{clip("playerHolder")};
    FillBar vitality_{part("hpbar/hpmask")};
    RecommendedButton upBtn_{clip("upBtn")};
};

// The panel in which the user picks a player for a slot of a line-up.
class PlayerSelectPanel final : public PopUpPanel {
public:
    PlayerSelectPanel();

    using Picked = std::function<void(const PlayerPtr& player)>;
    // Recommends the strongest player if he is stronger than `out`. Calls `picked` with the chosen one.
    void choose(std::vector<PlayerPtr> players, const PlayerInfo* out, const LineupInfo& lineup, Picked picked);

private:
    void onOpened() override;
    std::unique_ptr<PlayerItem> makeItem();
    void pick(const PlayerItem& item);

    const LineupInfo* lineup_ = nullptr;
    PlayerPtr recommended_;
    Picked picked_;
    ScrollList<PlayerItem, PlayerPtr, &PlayerInfo::id> players_;
};

}  // namespace korvale
