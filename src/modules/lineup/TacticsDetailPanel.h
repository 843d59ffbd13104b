#pragma once

#include "modules/lineup/TacticsLights.h"
#include "ui/control/HButton.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// A tactics in light on a pitch, and a plate with what it asks of the men whom it favours and what it gives.
class TacticsDetailPanel final : public BaseView {
public:
    explicit TacticsDetailPanel(Skin skin);

    void show(const LineupInfo& lineup, std::int32_t tacticsId);

    HButton btnSave{clip("btnSave")}, btnEnter{clip("btnEnter")};
    HButton btnTurnL{clip("turnL")}, btnTurnR{clip("turnR")};

private:
    TacticsLook look_;
    TacticsLights lights_{clip("lights")};
    FormationFieldView<FormationSlotCell> pitch_;
};

}  // namespace korvale
