/*
 * Shows a tactic by passing the same look and players to the lights and to the field, whose
 * callback fades the slots without a bonus.
 */
#include "modules/lineup/TacticsPitch.h"

#include "data/squad/FormationData.h"

namespace korvale {

TacticsPitch::TacticsPitch(BaseView& view, float radius)
    : look_(FormationData::instance().lineup(), 1),
      lights_(view.clip("lights")),
      field_(view.clip("fieldHolder"),
             [this, radius](FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot) {
                 constexpr float background = 0.62f;
                 fillTacticsSlot(cell, player, slot, look_, radius);
                 cell.content().setAlpha(look_.bonusOf(player, slot) ? 1 : background);
             }) {
    field_.animateMoves = true;
}

void TacticsPitch::show(const TacticsLook& look, const FormationLayout::Slots<PlayerPtr>& players) {
    // Has to come before field_.show(), since the slot callback reads look_.
    look_ = look;
    lights_.show(look, players);
    field_.show(look.formID, players);
}

}  // namespace korvale
