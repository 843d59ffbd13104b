#pragma once

#include "modules/pvp/DaiYanPanels.h"
#include "modules/pvp/PvpPage.h"
#include "modules/pvp/SponsorPicture.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/util/Countdown.h"

namespace korvale {

// The card of a sponsor: his team is beaten once, then a star works for him.
class BusinessDaiYanItem : public BaseView {
public:
    BusinessDaiYanItem();

    HButton btnChallenge{clip("btnChallenge")};

    void show(AdCardMatchVo& sponsor);
    void step();  // a running contract goes on

private:
    bool isOpen() const;
    void showAwards();
    void showTime();

    AdCardMatchVo* sponsor_ = nullptr;
    SponsorPicture picture_{clip("picture")};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> rewards_;
    rt::DisplayObject& bar_ = part("timeProgress");
    const float fullBar_ = bar_.width();
};

class BusinessDaiyanView final : public PvpPage {
public:
    BusinessDaiyanView();

    void enter() override;
    void leave() override { seconds_.stop(); }

private:
    void refresh() override;
    void press(AdCardMatchVo& sponsor);
    void challenge(const AdCardMatchVo& sponsor);
    void explain(const AdCardMatchVo& sponsor);

    HButton nextButton_{clip("btnNext")}, lastButton_{clip("btnLast")};
    ScrollList<BusinessDaiYanItem, AdCardMatchVo*> matches_;
    DaiYanPanels panels_;
    Countdown seconds_;
};

}  // namespace korvale
