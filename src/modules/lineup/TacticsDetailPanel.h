#pragma once

#include "modules/lineup/TacticsFit.h"
#include "ui/control/HButton.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// The plate of a tactics, on a pitch: the places that it favours, what it asks of the men there, and what it gives.
class TacticsDetailPanel final : public BaseView {
public:
    explicit TacticsDetailPanel(Skin skin);

    void show(const LineupInfo& lineup, std::int32_t tacticsId);

    HButton btnSave{clip("btnSave")}, btnEnter{clip("btnEnter")};
    HButton btnTurnL{clip("turnL")}, btnTurnR{clip("turnR")};

private:
    TacticsLook look_;
    FormationFieldView<FormationSlotCell> pitch_;
};

}  // namespace korvale
