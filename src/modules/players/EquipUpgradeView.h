#pragma once

#include "data/squad/Outfits.h"
#include "ui/Screens.h"

#include <array>
#include <optional>

namespace korvale {

// The panel that strengthens or refines a piece of gear: its values now and after the next step, and the cost.
class EquipUpgradeView final : public PopUpPanel {
public:
    enum Step { Strengthen, Refine };
    explicit EquipUpgradeView(Step step);

    void show(GearPiece piece);

private:
    static constexpr std::size_t valueRows = 3;

    void onOpen() override;
    void showPiece();
    std::string describe(bool rises) const;
    void showLevel(std::int32_t level, std::int32_t top);
    void showValue(const std::string& path, double before, double now);
    void showCost(std::int32_t nextLevel, bool rises);
    bool showMaterial(std::int32_t nextLevel, bool rises);
    void take(std::int32_t times);
    void cheer(std::int32_t steps);
    void hop();

    const Step step_;
    GearPiece piece_;
    PictureSlot bench_{picture("infoShower/piece")}, material_{picture("mcMaterial/icon")};
    std::int32_t materialId_ = 0;
    HButton upBtn_{clip("upBtn")}, addFiveLvBtn_{clip("addFiveLvBtn")}, addMoneyBtn_{clip("btnAddMoney")};
    const float fullBar_ = part("levelBar").width(), ground_ = part("infoShower/piece").y();

    struct Value {
        double now = 0, next = 0;
    };
    std::array<Value, valueRows> values_;
    std::optional<std::int32_t> level_;  // the level on display
    rt::Scope cheering_;
};

}  // namespace korvale
