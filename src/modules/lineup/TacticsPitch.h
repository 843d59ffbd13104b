#pragma once

#include "modules/lineup/TacticsLights.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// A pitch that shows a tactic: its lights ("lights"), and above them the players ("fieldHolder"). Players that it
// doesn't favour are faded.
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
