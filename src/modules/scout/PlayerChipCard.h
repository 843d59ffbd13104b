#pragma once

#include "runtime/skin/Library.h"
#include "ui/cells/PlayerAvatarCard.h"

namespace korvale {

// A player whom scouts have found, or a piece of him: then only his eyes are seen.
class PlayerChipCard : public PlayerAvatarCard {
public:
    PlayerChipCard() { content().add(chip_); }

    void showChip(bool isChip) { chip_->setVisible(isChip); }

private:
    std::shared_ptr<rt::Picture> chip_ = rt::make<rt::Picture>(rt::library().picture("assets.scout.chip"));
};

}  // namespace korvale
