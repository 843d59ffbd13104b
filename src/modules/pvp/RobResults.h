/*
 * Declares two panels that present the outcome of the talks, and the test for a won piece that
 * they share. The caller passes the answer and the target to show(), and learns from closed when
 * it can go on.
 */
#pragma once

#include "modules/pvp/NegotiationRoom.h"
#include "modules/pvp/RobTarget.h"
#include "modules/pvp/SponsorPicture.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include "match.pb.h"

namespace korvale {

// Success alone isn't enough: an ad_chip of 0 means that the talks went well but brought no piece.
inline bool hasWonPiece(const wire::LootBattleRspMsg& result) {
    return result.is_succeed() && result.ad_chip() > 0;
}

// The result of the talks: whether the piece was won.
class PkResultPanel final : public PopUpPanel {
public:
    PkResultPanel();
    void show(const wire::LootBattleRspMsg& result, const RobTarget& target);
    rt::Signal<> closed;

private:
    // Emitted here and not in the button's handler, so that the signal follows the closing itself.
    void onClose() override { closed.emit(); }

    HButton confirm_{clip("confirm")};
    SponsorPicture card_{clip("card")};
    PictureSlot piece_{picture("container/piece")};
    NegotiationRoom room_{clip("room")};
};

// The result of talks without an animation.
class PkSaoDanResultPanel final : public PopUpPanel {
public:
    PkSaoDanResultPanel();
    void show(const wire::LootBattleRspMsg& result, const RobTarget& target);
    rt::Signal<> closed;

private:
    void onClose() override { closed.emit(); }

    HButton btnOk_{clip("btnOk")};
    NegotiationRoom room_{clip("room")};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> rewards_;
};

}  // namespace korvale
