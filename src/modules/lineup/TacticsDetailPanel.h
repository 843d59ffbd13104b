#pragma once

#include "modules/lineup/TacticsPitch.h"
#include "ui/control/HButton.h"

namespace korvale {

// A tactic, drawn on a pitch, with its requirements and its effect.
class TacticsDetailPanel final : public BaseView {
public:
    using BaseView::BaseView;

    void show(const LineupInfo& lineup, std::int32_t tacticsId);

    HButton btnSave{clip("btnSave")}, btnEnter{clip("btnEnter")};
    HButton btnTurnL{clip("turnL")}, btnTurnR{clip("turnR")};

private:
    TacticsPitch pitch_{*this};
};

}  // namespace korvale
