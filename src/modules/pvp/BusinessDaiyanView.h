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

// The card of a sponsor: his team is beaten once, then a star works for him.
class BusinessDaiYanItem : public BaseView {
public:
    BusinessDaiYanItem();

    RecommendedButton btnChallenge{clip("btnChallenge")};

    void show(const Sponsor& sponsor);
    void step();  // a running contract goes on
    void lightUp() { picture_.flicker(); }

private:
    bool isOpen() const;
    void showAwards();
    void showTime();

    Sponsor sponsor_{};
    std::int32_t state_ = SponsorLocked;  // as it is shown
    SponsorBillboard picture_{clip("picture")};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> rewards_;
    FillBar bar_{part("timeProgress")};
};

class BusinessDaiyanView final : public PvpPage {
public:
    BusinessDaiyanView();

    void enter() override;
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
    PageArrows arrows_{matches_, clip("btnLast"), clip("btnNext")};
    DaiYanPanels panels_;
    Countdown seconds_;
};

}  // namespace korvale
