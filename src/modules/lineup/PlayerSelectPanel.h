#pragma once

#include "modules/lineup/LineupDraft.h"
#include "ui/cells/PlayerStarListItem.h"
#include "ui/control/FillBar.h"
#include "ui/control/RecommendedButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <functional>

namespace korvale {

// One of the offered players, with a button that sends him onto the field. In the super league he shows how fresh he
// is.
class PlayerItem final : public BaseView {
public:
    PlayerItem();

    void show(const PlayerInfo& player, const LineupInfo& lineup, bool isAdvised);
    rt::Signal<> chosen;

private:
    PlayerStarListItem player_{clip("playerHolder")};
    FillBar vitality_{part("hpbar/hpmask")};
    RecommendedButton upBtn_{clip("upBtn")};
};

// The panel from which the player picks one of his men for a place of a line-up. Who is offered, and what comes of it,
// its owner says.
class PlayerSelectPanel final : public PopUpPanel {
public:
    PlayerSelectPanel();

    using Picked = std::function<void(const PlayerPtr& player)>;
    // Advises the strongest, if he is stronger than the one that he takes the place of.
    void choose(std::vector<PlayerPtr> players, const PlayerInfo* out, const LineupInfo& lineup, Picked picked);

private:
    std::unique_ptr<PlayerItem> makeItem();
    void pick(const PlayerItem& item);

    const LineupInfo* lineup_ = nullptr;
    PlayerPtr advised_;
    Picked picked_;
    ScrollList<PlayerItem, PlayerPtr, &PlayerInfo::id> players_;
};

}  // namespace korvale
