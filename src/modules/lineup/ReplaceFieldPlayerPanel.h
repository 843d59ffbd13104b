#pragma once

#include "modules/lineup/CheckFieldPlayerPanel.h"
#include "modules/lineup/LineupDraft.h"
#include "modules/lineup/PlayerSelectPanel.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/LevelLockButton.h"
#include "ui/control/TabPanel.h"
#include "ui/pitch/FormationFieldView.h"

#include <array>
#include <optional>

namespace korvale {

// The eleven on their pitch, and the bench beside it. A man is carried to another place, tapped for his card, replaced
// from there, or the game recommends the best ones.
class ReplaceFieldPlayerPanel final : public IPanel {
public:
    explicit ReplaceFieldPlayerPanel(LineupDraft& draft);

    void show() override;

    rt::Signal<const PlayerPtr&> strengthened;  // the player wants to develop him

private:
    void showLineup();
    void showBench();
    void showCard(const PlayerPtr& player);
    void replace(const PlayerPtr& target);
    void recommend();

    LineupDraft& draft_;
    FormationFieldView<ItemCell> pitch_;
    std::array<ItemCell, 4> bench_;
    HButton recommendBtn_{clip("recommendBtn")}, playerListBtn_{clip("playerListBtn")};
    HButton tacticsBtn_{clip("tacticsBtn")}, benchBtn_{clip("benchBtn")};
    LevelLockButton benchLock_, tacticsLock_;
    std::optional<CheckFieldPlayerPanel> card_;
    std::optional<PlayerSelectPanel> select_;
};

}  // namespace korvale
