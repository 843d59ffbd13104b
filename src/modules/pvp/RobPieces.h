#pragma once

#include "modules/pvp/SponsorPicture.h"
#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <functional>

namespace korvale {

inline constexpr std::size_t maxPieces = 5;

// The people who own the pieces of a contract; those whose piece the club has are lit.
class RobPersonView : public BaseView {
public:
    using BaseView::BaseView;
    void show(const AdCardVo& card, bool anew);  // anew: turns the lamps on one after the other
};

// The pieces on the table. Tapping a missing one opens the list of managers who may have it.
class RobPieceDots : public BaseView {
public:
    explicit RobPieceDots(Skin skin);

    rt::Signal<std::int32_t> asked;  // the player wants to see the details of a piece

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

// The animation of the signing: the pieces slide together, and the sponsor's card stamps them.
class PVPSignView : public BaseView {
public:
    PVPSignView();
    void playCompose(const AdCardVo& card, std::function<void()> done);

private:
    std::array<std::unique_ptr<PictureSlot>, maxPieces> pieces_;
    SponsorPicture card_{clip("card")};
    rt::Scope playing_;
};

// The details of a card or of one of its pieces.
class DaiyanInfoView final : public PopUpPanel {
public:
    DaiyanInfoView() : PopUpPanel("com.app.pvp.daiyanInfo") {}
    void showCard(const AdCardVo& card);
    void showPiece(std::int32_t piece, const AdCardVo& card);

private:
    void show(std::int32_t id, const AdCardVo& card);
    SponsorPicture picture_{clip("picture")};
};

// Sells a protection of two hours, during which no pieces can be taken.
class BuySafePanel final : public PopUpPanel {
public:
    BuySafePanel();
    rt::Signal<> bought;

private:
    HButton btnBuy_{clip("btnBuy")};
};

}  // namespace korvale
