#pragma once

#include "modules/copy/PeakRidge.h"
#include "modules/copy/SharedCopyPanel.h"

namespace korvale {

// The page of the peak duel, whose awards are used to train players. Its clubs are shown as summits.
class PveDifficultyPanel final : public SharedCopyPanel {
public:
    explicit PveDifficultyPanel(Skin skin);
    void refresh() override;

private:
    void showClub(const KingClubVo& club) override;
    void follow(int summit);

    PeakRidge ridge_{clip("ridge")};
    ScrollList<ItemCell, GoodsInfo> awards_;
};

}  // namespace korvale
