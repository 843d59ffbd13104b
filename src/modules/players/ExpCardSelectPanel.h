#pragma once

#include "modules/players/BaseUpPlayerPanel.h"
#include "ui/control/FillBar.h"
#include "ui/control/SelectButton.h"

#include <vector>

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
    std::int64_t missingExp() const;  // up to the player's maximum level
    std::vector<PlayerPtr> surplusOf(std::vector<PlayerPtr> cards) const;
    void sum();
    void showGain(std::int32_t exp);

    SelectButton autoSelect_{clip("autoSelect")}, autoSelectS_{clip("autoSelectS")};
    FillBar bar_{part("mcGain/bar")};
    double filled_ = 0;  // fraction of the bar
    rt::Scope counting_;
};

}  // namespace korvale
