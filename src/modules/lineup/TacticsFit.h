#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/cells/FormationSlotCell.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

struct TacticsUnlockVo;
struct TacticsUpVo;

// A tactic in a formation, at the club's level. A locked tactic counts as level 1.
struct TacticsLook {
    TacticsLook(const LineupInfo& lineup, std::int32_t tacticsId) : TacticsLook(lineup, lineup.formID, tacticsId) {}
    TacticsLook(const LineupInfo& lineup, std::int32_t formID, std::int32_t tacticsId);

    std::optional<TacticsBonus> bonusOf(const PlayerPtr& player, std::size_t slot) const;
    // Percentage of the favoured positions whose players meet all requirements.
    std::int32_t fitRate(const FormationLayout::Slots<PlayerPtr>& players) const;

    std::int32_t formID, tacticsId, level;
};

// Fills a slot of a pitch that shows a tactic.
void fillTacticsSlot(FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot, const TacticsLook& look,
                     float radius = FormationSlotCell::defaultRadius);

// Shows the fit rate as a pie ("pie"), clockwise from the top, and as a number ("rate").
class FitRateView final : public BaseView {
public:
    using BaseView::BaseView;

    void show(std::int32_t percent);
};

// Rows of the tactics tables. For an unknown id or level, an empty row without a bonus.
const TacticsUnlockVo& tacticsOf(std::int32_t tacticsId);
const TacticsUpVo& tacticsLevel(std::int32_t tacticsId, std::int32_t level);
std::string tacticsShare(double ratio);  // "+12%"

}  // namespace korvale
