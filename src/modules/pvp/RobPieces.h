#pragma once

#include "modules/pvp/SponsorPicture.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <functional>

namespace korvale {

inline constexpr std::size_t maxPieces = 5;

// The people behind the pieces of a contract: in the light who has been won over, the others in the dark.
class RobPersonView : public BaseView {
public:
    using BaseView::BaseView;
    void show(const AdCardVo& card, bool anew);  // anew: the lamps go on one after another
};

// The pieces on the table; the place of a missing one leads to those who have it.
class RobPieceDots : public BaseView {
public:
    explicit RobPieceDots(Skin skin);

    rt::Signal<std::int32_t> asked;  // what a piece is that the club has

    void show(const AdCardVo& card);

private:
    void press(std::size_t index);

    struct Place {
        std::unique_ptr<HButton> dot;
        std::unique_ptr<PictureSlot> icon;
    };
    std::array<Place, maxPieces> places_;
    const AdCardVo* card_ = nullptr;
};

// The scene of the signing: the papers slide together, and the sponsor's card comes down on them like a stamp.
class PVPSignView : public BaseView {
public:
    PVPSignView();
    void playCompose(const AdCardVo& card, std::function<void()> done);

private:
    std::array<std::unique_ptr<PictureSlot>, maxPieces> pieces_;
    SponsorPicture card_{clip("card")};
    rt::Scope playing_;
};

// The panel that tells what a card or one of its pieces is.
class DaiyanInfoView final : public PopUpPanel {
public:
    DaiyanInfoView() : PopUpPanel("com.app.pvp.daiyanInfo") {}
    void showCard(const AdCardVo& card);
    void showPiece(std::int32_t piece, const AdCardVo& card);

private:
    void show(std::int32_t id, std::string_view name, const AdCardVo& card);
    ItemCell cell_{clip("cell")};
};

// The panel that sells two hours in which nobody takes pieces away.
class BuySafePanel final : public PopUpPanel {
public:
    BuySafePanel();
    rt::Signal<> bought;

private:
    HButton btnBuy_{clip("btnBuy")};
};

}  // namespace korvale
