#include "data/tables/FormationLayout.h"
#include "server/match/Dice.h"
#include "server/match/Record.h"
#include "server/match/Statistics.h"

namespace korvale::server::match {

Record play(const Terms& terms) {
    Record record{terms, {}};
    Dice dice(terms.seed);
    const double luck = dice.about(0.07f);
    for (const Stretch& stretch : plan(terms)) {
        Segment& segment = record.segments.emplace_back(Segment{.stretch = stretch});
        segment.frameCount = 300 + 3 * dice.below(60);
        if (!stretch.goal) continue;
        const auto* lines = FormationLayout::getPositions(
            terms.halves[std::size_t(stretch.half)][std::size_t(stretch.attack)].formation);
        int slot = dice.below(7);
        while (lines && (*lines)[std::size_t(slot)] != FormationLayout::CF && dice.chance(0.6f)) slot = dice.below(7);
        segment.events.push_back({segment.frameCount - 66, stretch.attack == kHome ? 45.0f : -45.0f, 0,
                                  slot + kTeam * stretch.attack, Event::Shot | Event::OnTarget | Event::Goal});
    }
    for (Segment& segment : record.segments) {
        segment.minutes = 45.0 * segment.frameCount / record.frameCount(segment.stretch.half);
        countSegment(segment, terms.halves[std::size_t(segment.stretch.half)], 0.5, luck, dice);
    }
    return record;
}

}  // namespace korvale::server::match
