#pragma once

#include "data/Goods.h"
#include "data/league/CopyData.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The contents of a match panel: the opponent, the possible awards and the conditions.
struct ChallengeTicket {
    std::int32_t power = 0, energy = 0;
    std::string title, describe, formation;
    std::uint32_t euro = 0, exp = 0;
    std::vector<GoodsInfo> awards;  // without euro and experience
    std::array<std::string, 3> conditions;
    int stars = 0;
    bool canSweep = false;
    int left = 0;  // remaining challenges today
};
ChallengeTicket ticketOf(const CopyClub& club);

std::string formationText(const std::string& formation);  // "451" becomes "4-5-1"

}  // namespace korvale
