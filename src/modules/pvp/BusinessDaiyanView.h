/*
 * Declares the page of sponsors and the card for one sponsor. The page owns the list, its arrows
 * and the contract panels, while each card keeps its own copy of its sponsor and can therefore
 * update the time between two refreshes. The button of a card is public because the page connects
 * it and marks the recommended one.
 */
#pragma once

#include "data/league/EndorsementData.h"
#include "modules/pvp/DaiYanPanels.h"
#include "modules/pvp/PvpPage.h"
#include "modules/pvp/SponsorBillboard.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/FillBar.h"
#include "ui/control/RecommendedButton.h"
#include "ui/list/PageArrows.h"
#include "ui/list/ScrollList.h"
#include "ui/util/Countdown.h"

namespace korvale {

// A sponsor's card. After the player has beaten the sponsor's team, a star can work for him.
class BusinessDaiYanItem : public BaseView {
public:
    BusinessDaiYanItem();

    RecommendedButton btnChallenge{clip("btnChallenge")};

    void show(const Sponsor& sponsor);
    void step();  // updates the remaining time
    void lightUp() { picture_.flicker(); }

private:
    bool isOpen() const;
    void showAwards();
    void showTime();

    Sponsor sponsor_{};
    std::int32_t state_ = SponsorLocked;  // the state shown, which may have expired
    SponsorBillboard picture_{clip("picture")};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> rewards_;
    FillBar bar_{part("timeProgress")};
};

class BusinessDaiyanView final : public PvpPage {
public:
    BusinessDaiyanView();

    void enter() override;
    // Ends the counter that enter() started, so the cards are not updated after the page is left.
    void leave() override { seconds_.stop(); }

private:
    std::string_view background() const override { return "union"; }
    void refresh() override;
    const Sponsor* next() const;
    void lightNext();
    void press(const Sponsor& sponsor);
    void challenge(const AdCardMatchVo& sponsor);
    void explain(const Sponsor& sponsor);

    ScrollList<BusinessDaiYanItem, Sponsor, &Sponsor::match> matches_;
    // Members are built in the order of their declaration, so arrows_ has to stay below matches_,
    // which it refers to.
    PageArrows arrows_{matches_, clip("btnLast"), clip("btnNext")};
    DaiYanPanels panels_;
    Countdown seconds_;
};

}  // namespace korvale
