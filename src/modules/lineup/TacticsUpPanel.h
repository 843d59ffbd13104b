#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"

namespace korvale {

// The panel that upgrades a tactic: its current and next level, and the cost. It slides in from below.
class TacticsUpPanel final : public BaseView {
public:
    explicit TacticsUpPanel(Skin skin);

    void show(const LineupInfo& lineup, std::int32_t tacticsId);
    void slide(bool in);

    HButton btnUp{clip("btnUp")}, btnUse{clip("btnSave")}, closeBtn{clip("closeBtn")};

private:
    ItemCell icon_;
    const float home_ = y();
    rt::Scope sliding_;
};

}  // namespace korvale
