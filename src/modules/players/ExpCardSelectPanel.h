#pragma once

#include "modules/players/BaseUpPlayerPanel.h"
#include "ui/control/SelectButton.h"

#include <span>

namespace korvale {

// The panel that raises a player's level with experience cards.
class ExpCardSelectPanel final : public BaseUpPlayerPanel {
public:
    ExpCardSelectPanel();

private:
    void onOpen() override;
    void selectionChanged(int index) override;
    void listChanged() override { sum(); }
    std::int32_t cost() const override { return GrowthRules::expOf(list_.selectedData()); }
    bool isReady() const override;

    void chooseAll();
    bool isEnough(std::int64_t exp) const;  // to reach the player's maximum level
    std::size_t enoughOf(std::span<const PlayerPtr> cards) const;
    void sum();

    SelectButton autoSelect_{clip("autoSelect")}, autoSelectS_{clip("autoSelectS")};
};

}  // namespace korvale
