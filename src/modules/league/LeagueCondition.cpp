/*
 * Computes a line-up's power, its loss by fatigue and its average freshness.
 */
#include "modules/league/LeagueCondition.h"

#include "data/Markup.h"
#include "data/squad/FightCapacityUtil.h"

namespace korvale {

LeagueCondition::LeagueCondition(const LineupInfo& lineup)
    : power(FightCapacityUtil::leagueFightPower(lineup)),
      lost(power - FightCapacityUtil::leagueFightPower(lineup, true)) {
    std::int32_t sum = 0;
    for (const PlayerPtr& player : lineup.players)
        if (player) sum += player->vit;
    // Empty slots add nothing but still count in the divisor.
    freshness = double(sum) / double(FightCapacityUtil::fresh * lineup.players.size());
}

std::string LeagueCondition::description() const {
    // The limits belong to the lower level: exactly 0.7 is "一般".
    if (freshness > 0.7) return colorText("充沛", themeColour("ok"));
    if (freshness > 0.3) return colorText("一般", themeColour("warn"));
    return colorText("疲劳", themeColour("bad"));
}

}  // namespace korvale
