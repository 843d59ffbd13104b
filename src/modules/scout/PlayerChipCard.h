#pragma once

#include "runtime/skin/Library.h"
#include "ui/cells/PlayerAvatarCard.h"

namespace korvale {

// The card of a player whom scouts have found. For a piece of a player, only his eyes are visible.
class PlayerChipCard : public PlayerAvatarCard {
public:
    PlayerChipCard() { content().add(chip_); }

    void showChip(bool isChip) { chip_->setVisible(isChip); }

private:
    std::shared_ptr<rt::Picture> chip_ = rt::make<rt::Picture>(rt::library().picture("assets.scout.chip"));
};

}  // namespace korvale
