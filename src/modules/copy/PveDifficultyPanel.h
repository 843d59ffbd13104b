#pragma once

#include "modules/copy/PeakRidge.h"
#include "modules/copy/SharedCopyPanel.h"

namespace korvale {

// The page of the peak duel, whose victories bring what players are trained with. Its clubs are summits of a ridge.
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
