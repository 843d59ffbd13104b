#pragma once

#include "modules/lineup/TacticsLights.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// The pitch on which a tactics is looked at: its light ("lights"), and the eleven above it ("fieldHolder"), of whom
// those whom it doesn't touch stand in the background.
class TacticsPitch {
public:
    explicit TacticsPitch(BaseView& view, float radius = FormationSlotCell::defaultRadius);

    void show(const TacticsLook& look, const FormationLayout::Slots<PlayerPtr>& players);

private:
    TacticsLook look_;
    TacticsLights lights_;
    FormationFieldView<FormationSlotCell> field_;
};

}  // namespace korvale
