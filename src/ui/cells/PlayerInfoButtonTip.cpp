/*
 * Computes a player's attributes for a line-up and writes each into the text named after its key.
 */
#include "ui/cells/PlayerInfoButtonTip.h"

#include "data/squad/LineupInfo.h"

#include <fmt/format.h>

namespace korvale {

void PlayerInfoButtonTip::show(const PlayerInfo& player, const LineupInfo& lineup) {
    const PlayerProperty values = attributesIn(lineup, player);
    for (const Attr attribute : allAttributes)
        text(fmt::format("{}Txt", attributeKey(attribute))).setText(fmt::format("{:.0f}", values[attribute]));
}

PlayerProperty PlayerInfoButtonTip::attributesIn(const LineupInfo& lineup, const PlayerInfo& player) {
    // The bonus is a share added to 1: 85 with a bonus of 0.15 gives 97.75, which is truncated to
    // 97.
    return truncated(lineup.ownProp(player) * (lineup.bonusProp(player) + 1));
}

}  // namespace korvale
