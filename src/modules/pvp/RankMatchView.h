#pragma once

#include "modules/pvp/LadderPanels.h"
#include "modules/pvp/LadderPodium.h"
#include "modules/pvp/PvpPage.h"
#include "modules/store/HighLadderStoreView.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/list/ScrollList.h"

#include "match.pb.h"

#include <optional>

namespace korvale {

// A club on its step of the ladder. The whole column is a button.
class LadderRankItem : public BaseView {
public:
    LadderRankItem();

    void show(const wire::RankUserMsg& club, int step, bool advised);
    void rise(int step);  // out of the floor

private:
    float home() const;  // of its column
    void settle();       // there, without motion

    BaseView column_{clip("shaft/column")};
    PictureSlot icon_{column_.picture("icon")};
    int step_ = -1;
    float deeper_ = 0;  // than in the design lies the floor
};

// The page of the ladder: the player's club on the lowest step, and those that it may challenge above it.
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
    std::int32_t advised_ = 0;  // the place of the rival whose button is green
    bool rising_ = false;
};

}  // namespace korvale
