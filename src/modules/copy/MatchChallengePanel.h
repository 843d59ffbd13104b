#pragma once

#include "modules/copy/CopyRules.h"
#include "modules/copy/VipBuyTimePanel.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/view/PanelHeight.h"

#include <functional>

namespace korvale {

// The panel before a match: the opponent, the awards and the energy cost. A match that was won with all stars can be
// swept, i.e. repeated without playing.
class MatchChallengePanel : public PopUpPanel {
public:
    explicit MatchChallengePanel(const char* skin = "com.general.match", float cellScale = 1, float padding = 3);
    void show(const CopyClub& club);
    const CopyClub& club() const { return club_; }

protected:
    virtual void fill(const ChallengeTicket& ticket);
    virtual void showOpponent();

private:
    void onOpen() override;
    void refresh() override;
    void start(void (*match)(const CopyClub&, std::function<void()>));
    bool maySweep() const;
    void sweepThree();

    CopyClub club_;
    ChallengeTicket ticket_;
    HButton fightButton_{clip("btnFight")}, sweepButton_{clip("btnSweep")}, vipSweepButton_{clip("btnVipSweep")};
    ScrollList<ItemCell, GoodsInfo> awardList_;
    std::unique_ptr<ItemCell> face_;
    VipBuyTimePanel reset_;
};

// The match panel of a career club, which also shows the conditions for its stars.
class MatchChallengeStarPanel : public MatchChallengePanel {
public:
    MatchChallengeStarPanel();

private:
    void fill(const ChallengeTicket& ticket) override;
    void showOpponent() override;
    void onOpened() override;

    PictureSlot picture_{picture("picture")};
    HButton tacticsInfoButton_{clip("mc_zhanshu")};
    PanelHeight height_{part("ground"), tacticsInfoButton_.content()};
    BaseView tacticsInfoPanel_{clip("zhanshuPanel")};
    HButton noteClose_{clip("zhanshuPanel/btnClose")};
    rt::Scope lighting_;
};

}  // namespace korvale
