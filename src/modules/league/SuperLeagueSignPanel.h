#pragma once

#include "modules/league/LeaguePanel.h"
#include "modules/league/SignCard.h"
#include "modules/league/SuperLeagueAwardPanel.h"
#include "modules/league/SuperLeagueRules.h"
#include "ui/control/TabBar.h"
#include "ui/list/ScrollList.h"

#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// The clubs that have signed up for one league, by its halves.
class SuperLeagueSignListPanel final : public PopUpPanel {
public:
    SuperLeagueSignListPanel();

    void show(std::int32_t league, std::int32_t division);
    void refresh() override;

    rt::Signal<> tried;               // a sign-up has ended, successfully or not
    rt::Signal<std::int32_t> closed;  // with the league

private:
    void onOpen() override;
    void onClose() override;
    void showWindow();
    void sign();

    std::int32_t league_ = 0, division_ = 0;
    TabBar halves_{clip("halves")};
    HButton btnSign_{clip("btnSign")}, btnAward_{clip("btnAward")};
    ScrollList<FaceRow, wire::TeamBase, &wire::TeamBase::user_id> teams_;
    SuperLeagueAwardPanel awards_;
    Countdown seconds_;
};

// The sign-up page: five leagues with the number of clubs in each.
class SuperLeagueSignPanel final : public LeaguePanel {
public:
    SuperLeagueSignPanel();
    void enter() override;
    void refresh() override;

    std::int32_t division = 0;

private:
    void load();
    void showWindow();
    void showWinners();

    HButton btnRule_{clip("btnRule")};
    std::optional<SuperLeagueSignListPanel> list_;
    std::optional<SuperLeagueRulePanel> rules_;
    std::optional<SuperLeagueShowsView> winners_;
    std::vector<std::unique_ptr<SignCard>> cards_;
    bool winnersShown_ = false, wasSigned_ = false;
};

}  // namespace korvale
