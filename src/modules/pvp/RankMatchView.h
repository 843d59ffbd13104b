#pragma once

#include "modules/pvp/LadderPanels.h"
#include "modules/pvp/LadderPodium.h"
#include "modules/pvp/PvpPage.h"
#include "modules/store/HighLadderStoreView.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include "match.pb.h"

#include <optional>

namespace korvale {

// A club on its step of the ladder. The whole column is a button.
class LadderRankItem : public BaseView {
public:
    LadderRankItem();

    void show(const wire::RankUserMsg& club, int step, bool advised);
    void rise(int step);  // animates it up from the floor

private:
    float home() const;  // y of the column
    void settle();       // moves the column there without animation

    BaseView column_{clip("shaft/column")};
    UserPortrait icon_{column_.picture("icon"), column_.picture("badge")};
    int step_ = -1;
    float deeper_ = 0;  // extra height of the screen over the design
};

// The ladder page: the player's club on the lowest step, and the clubs that it can challenge above.
class RankMatchView final : public PvpPage {
public:
    RankMatchView();

    void enter() override;
    void leave() override { top_.leave(); }

private:
    void showList();
    void rise();
    void riseAgain();
    void showCounts();
    void challenge(const wire::RankUserMsg& club);

    HButton btnLog_{clip("btnLog")}, btnRank_{clip("btnRank")}, btnRule_{clip("btnRule")},
        btnCharge_{clip("btnCharge")};
    ScrollList<LadderRankItem, wire::RankUserMsg, &wire::RankUserMsg::rank> scroll_;
    LadderPodium top_{clip("top")};
    std::optional<RankLogView> rankLogView_;
    std::optional<RankListView> rankListView_;
    std::optional<RankRulePanel> rankRulePanel_;
    std::optional<HighLadderStoreView> store_;
    std::int32_t advised_ = 0;  // rank of the recommended opponent
    bool rising_ = false;
};

}  // namespace korvale
