#pragma once

#include "modules/lineup/TacticsPitch.h"
#include "ui/control/HButton.h"

namespace korvale {

// A tactics in light on a pitch, and a plate with what it asks of the men whom it favours and what it gives.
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
