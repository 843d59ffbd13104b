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

// The club's players: who plays first, then the bench, then the others.
std::vector<PlayerPtr> playersInOrder(std::vector<PlayerPtr> players, const LineupInfo& lineup);
std::int32_t openSkills(const PlayerConfigInfo& player);  // 0 to 4

// The page of one player of the club: what he can and how he grows, what he wears, with whom he plays well.
class PlayerDevelopPanel final : public IPanel {
public:
    PlayerDevelopPanel();

    // Whom the next show begins with, and in which line-up his figures count.
    void choose(PlayerPtr player, bool superLeague);
    const PlayerPtr& player() const { return player_; }  // the one who is shown

    void show() override;
    void hide(std::function<void()> done) override;

private:
    enum Page { Attributes, Gear, Fetters };

    const LineupInfo& lineup() const;
    void showSteps();  // those that the manager's level has opened
    void showPage(int page);
    void showPlayer();
    void showSkills();
    void playerChanged(const PlayerPtr& player);
    void playersChanged();  // somebody has come or gone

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
