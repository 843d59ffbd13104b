#pragma once

#include "data/squad/Outfits.h"
#include "ui/Screens.h"

namespace korvale {

// The panel that strengthens or refines one piece: what it does, what it will do after the next step, and what that
// costs.
class EquipUpgradeView final : public PopUpPanel {
public:
    enum Step { Strengthen, Refine };
    explicit EquipUpgradeView(Step step);

    void show(GearPiece piece);

private:
    void onOpen() override;
    void showPiece();
    void take(std::int32_t times);

    const Step step_;
    GearPiece piece_;
    ItemCell cell_;
    PictureSlot material_{picture("mcMaterial/icon")};
    std::int32_t materialId_ = 0;
    HButton upBtn_{clip("upBtn")}, addFiveLvBtn_{clip("addFiveLvBtn")};
};

}  // namespace korvale
