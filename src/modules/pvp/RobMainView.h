#pragma once

#include "data/bags/Gains.h"
#include "modules/pvp/PvpPage.h"
#include "modules/pvp/RobPieces.h"
#include "modules/pvp/RobViewLogPanel.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/util/Countdown.h"

#include <optional>

namespace korvale {

// A sponsor in the list of those open for talks.
class DaiyanItem : public BaseView {
public:
    DaiyanItem() : BaseView("com.app.pvp.daiyanItem") {}
    void show(const AdCardVo& card, bool selected);

private:
    SponsorPicture picture_{clip("picture")};
};

// The page of the endorsement talks. A contract needs all of its pieces, and missing ones are won from other managers.
class RobMainView final : public PvpPage {
public:
    RobMainView();

    std::string_view background() const override { return "daiyan"; }
    void enter() override;
    void leave() override { protection_.stop(); }

private:
    void showCards();
    void select(const AdCardVo& card);
    void check();
    void signed_(const AdCardVo& card);
    void showProtection();

    HButton btnLog_{clip("btnLog")}, btnBuy_{clip("btnBuy")};
    HButton btnInfo_{clip("btnCheck")}, btnSign_{clip("btnSign")};  // both in the same position: only one is visible
    SponsorPicture screen_{clip("daiyanSelect")};
    ScrollList<DaiyanItem, const AdCardVo*> cards_;
    RobPersonView people_{clip("personList")};
    RobPieceDots pieces_{clip("pcList")};
    PVPSignView signing_;
    std::optional<BuySafePanel> buySafePanel_;
    std::optional<RobViewLogPanel> log_;
    DaiyanInfoView info_;
    Countdown protection_;
    const AdCardVo* card_ = nullptr;
    bool composing_ = false;  // a card is being signed, including the animation
    Gains::Hold hold_;        // holds its gains back until the animation has ended
};

}  // namespace korvale
