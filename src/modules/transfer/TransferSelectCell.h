#pragma once

#include "data/league/TransferData.h"
#include "data/tables/squad/PlayerConfig.h"
#include "ui/cells/ItemCell.h"

#include "shop.pb.h"

namespace korvale {

// An offer of the transfer market: the player, and whether he has signed or refused.
class TransferSelectCell final : public ItemCell {
public:
    TransferSelectCell() { addChild(marks_); }

    void show(const wire::TransfeShopMsg& offer, bool selected) {
        const auto* player = PlayerConfig::instance().getPlayerConfig(offer.player_id());
        ItemCell::show(player ? playerLook(*player) : CellLook());
        setSelected(selected);
        marks_.part("signed").setVisible(offer.statu() == TransferData::Agreed);
        marks_.part("offended").setVisible(offer.statu() == TransferData::Refused);
    }

private:
    BaseView marks_{"assets.superleague.OfferMarks"};
};

}  // namespace korvale
