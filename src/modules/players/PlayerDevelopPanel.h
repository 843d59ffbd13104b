#pragma once

#include "modules/lineup/CheckFieldPlayerPanel.h"
#include "modules/lineup/PlayerFetterDescView.h"
#include "modules/players/PlayerGearPage.h"
#include "modules/players/PlayerUpgrade.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/cells/PlayerInfoButtonTip.h"
#include "ui/control/RadioGroup.h"
#include "ui/control/TabPanel.h"

#include <array>
#include <memory>
#include <utility>
#include <vector>

namespace korvale {

// Sorts the club's players: the field players first, then the bench, then the others.
std::vector<PlayerPtr> playersInOrder(std::vector<PlayerPtr> players, const LineupInfo& lineup);
std::int32_t openSkills(const PlayerConfigInfo& player);  // 0 to 4

// The page that develops a player: his attributes and upgrades, his gear, and his bonds.
class PlayerDevelopPanel final : public IPanel {
public:
    PlayerDevelopPanel();

    // Selects the player for the next show(), and the line-up in which his attributes are computed.
    void choose(PlayerPtr player, bool superLeague);
    const PlayerPtr& player() const { return player_; }  // on display

    void show() override;
    void hide(std::function<void()> done) override;

private:
    enum Page { Attributes, Gear, Fetters };

    const LineupInfo& lineup() const;
    void showSteps();  // only the upgrades that the manager's level has unlocked
    void showPage(int page);
    void showPlayer();
    void showSkills();
    void playerChanged(const PlayerPtr& player);
    void playersChanged();  // added or removed

    PlayerPtr wanted_, player_;
    bool superLeague_ = false;
    PlayerAvatarCard card_;
    RadioGroup pages_{clip("pages")};
    PlayerInfoButtonTip attributes_{clip("property0/detailInfoView")};
    ScrollList<ItemCell, PlayerPtr, &PlayerInfo::id> list_;
    PlayerFetterDescView fetters_{clip("property2")};
    HButton infoBtn_{clip("property0/btnPlayerInfo")};
    std::unique_ptr<CheckFieldPlayerPanel> info_;
    HButton upLvBtn_{clip("mcBtns0/upLvBtn")}, upStarBtn_{clip("mcBtns0/upStarBtn")};
    HButton upStageBtn_{clip("mcBtns0/upStageBtn")}, breachBtn_{clip("mcBtns0/breachBtn")};
    const std::array<std::pair<HButton*, GrowthStep>, 4> steps_{{{&upLvBtn_, GrowthStep::Level},
                                                                 {&upStarBtn_, GrowthStep::Star},
                                                                 {&upStageBtn_, GrowthStep::Stage},
                                                                 {&breachBtn_, GrowthStep::Evolve}}};
    PlayerGearPage gear_{clip("property1"), clip("mcBtns1")};
    PlayerUpgrade upgrade_{content()};
    CallLater listing_;
    rt::Scope shown_;
};

}  // namespace korvale
