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

// A sponsor in the column of those whom the club can talk to.
class DaiyanItem : public BaseView {
public:
    DaiyanItem() : BaseView("com.app.pvp.daiyanItem") {}
    void show(const AdCardVo& card, bool selected);

private:
    SponsorPicture picture_{clip("picture")};
};

// The page of the endorsement talks: a contract is made of pieces, behind each of which somebody has to be won over.
// The missing ones are taken from other managers.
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
    HButton btnInfo_{clip("btnCheck")}, btnSign_{clip("btnSign")};  // at one place: what can be done with the card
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
    bool composing_ = false;  // a card is being signed
    Gains::Hold hold_;        // it is told afterwards
};

}  // namespace korvale
