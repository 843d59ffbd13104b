/*
 * Measures how well players suit a tactic in a given formation, and draws the result in slot cells
 * and as a ring. TacticsLook fixes formation, tactic and level; its bonusOf() serves both the
 * single cells and the overall rate.
 */
#include "modules/lineup/TacticsFit.h"

#include "data/Percents.h"
#include "data/ThemeColour.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/text/TextField.h"
#include "ui/image/Sector.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

namespace korvale {
namespace {
constexpr rt::Point pieMiddle{68, 68};
constexpr float pieRadius = 59, ringWidth = 14;  // the middle of the pie is covered by the skin
}  // namespace

TacticsLook::TacticsLook(const LineupInfo& lineup, std::int32_t formID, std::int32_t tacticsId)
    : formID(formID), tacticsId(tacticsId) {
    const TacticsInfo* own = lineup.getTactics(tacticsId);
    // A tactic the line-up does not have yet is judged at level 1, so it can still be previewed.
    level = own ? own->lv : 1;
}

std::optional<TacticsBonus> TacticsLook::bonusOf(const PlayerPtr& player, std::size_t slot) const {
    if (!player) return std::nullopt;
    return TacticsConfig::instance().getBonus(tacticsId, level, formID, slot, truncated(player->totalProp()));
}

std::int32_t TacticsLook::fitRate(const FormationLayout::Slots<PlayerPtr>& players) const {
    const std::size_t places = TacticsConfig::instance().getAdditionPlaces(tacticsId, formID).size();
    // Avoids dividing by zero below. With 7 places and 5 fitting players the result is 71.43,
    // rounded to 71.
    if (places == 0) return 0;
    std::int32_t fitting = 0;
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (const auto bonus = bonusOf(players[slot], slot); bonus && bonus->fits) ++fitting;
    return std::int32_t(std::lround(fitting * 100.0 / double(places)));
}

void fillTacticsSlot(FormationSlotCell& cell, const PlayerPtr& player, std::size_t slot, const TacticsLook& look,
                     float radius) {
    cell.setVisible(player != nullptr);
    if (!player) return;
    cell.show(player->config, radius);
    cell.showBonus(look.bonusOf(player, slot));
}

void FitRateView::show(std::int32_t percent) {
    const rt::Colour colour(themeColour("turf"));
    rt::Shape& pie = shape("pie");
    pie.clear();
    drawSector(pie, pieMiddle, pieRadius, percent / 100.0, colour);
    if (percent > 0 && percent < 100)  // rounded ends
        for (const double share : {0.0, percent / 100.0}) {
            // Angles start at the top: share 0 puts the cap at (68, 16) and 0.25 at (120, 68), as
            // the middle of the ring is 52 from the centre.
            const double angle = share * 2 * std::numbers::pi;
            const float radius = pieRadius - ringWidth / 2;
            pie.circle(pieMiddle + rt::Point{float(std::sin(angle)), -float(std::cos(angle))} * radius, ringWidth / 2,
                       colour);
        }
    rt::TextField &number = text("rate"), &sign = text("percent");
    number.setText(std::to_string(percent));
    // Centres number and sign as a pair, taking the number to be centred in its field. With a
    // field of 60, digits of 40 and a sign of 16, the field starts at 30, the digits span 40 to 80
    // and the sign ends at 96, evenly about 68.
    number.setX(pieMiddle.x - (number.width() + sign.textWidth()) / 2);
    sign.setX(number.x() + (number.width() + number.textWidth()) / 2);
}

const TacticsUnlockVo& tacticsOf(std::int32_t tacticsId) {
    // A static empty row replaces a missing one, so callers get a lasting reference and need no
    // null check.
    static const TacticsUnlockVo none;
    const TacticsUnlockVo* row = TacticsConfig::instance().getUnlock(tacticsId);
    return row ? *row : none;
}

const TacticsUpVo& tacticsLevel(std::int32_t tacticsId, std::int32_t level) {
    static const TacticsUpVo none;
    const TacticsUpVo* row = TacticsConfig::instance().getUp(tacticsId, level);
    return row ? *row : none;
}

std::string tacticsShare(double ratio) {
    return fmt::format("+{}%", wholePercents(ratio));
}

}  // namespace korvale
