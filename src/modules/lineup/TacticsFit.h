#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/cells/FormationSlotCell.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

struct TacticsUnlockVo;
struct TacticsUpVo;

// A tactics in a formation, at the level that the club has reached. A locked one counts as level 1.
struct TacticsLook {
    TacticsLook(const LineupInfo& lineup, std::int32_t tacticsId) : TacticsLook(lineup, lineup.formID, tacticsId) {}
    TacticsLook(const LineupInfo& lineup, std::int32_t formID, std::int32_t tacticsId);

    std::optional<TacticsBonus> bonusOf(const PlayerPtr& player, std::size_t slot) const;
    // How many percent of the favoured places have men who reach all that it asks for.
    std::int32_t fitRate(const FormationLayout::Slots<PlayerPtr>& players) const;

    std::int32_t formID, tacticsId, level;
};

// Fills a place of a pitch on which tactics are looked at.
void fillTacticsSlot(FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot, const TacticsLook& look,
                     float radius = FormationSlotCell::defaultRadius);

// The plate of the fit rate: a pie ("pie") that fills from twelve o'clock, and a number ("rate").
class FitRateView final : public BaseView {
public:
    using BaseView::BaseView;

    void show(std::int32_t percent);
};

// The rows of a tactics and of a level of it. One that the tables don't have is nameless and gives nothing.
const TacticsUnlockVo& tacticsOf(std::int32_t tacticsId);
const TacticsUpVo& tacticsLevel(std::int32_t tacticsId, std::int32_t level);
std::string tacticsShare(double ratio);  // "+12%"

}  // namespace korvale
