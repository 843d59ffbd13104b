#pragma once

#include "data/Goods.h"
#include "data/league/CopyData.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The ticket to a match: what it tells of the club, what can be won, and what it takes.
struct ChallengeTicket {
    std::int32_t power = 0, energy = 0;
    std::string title, describe, formation;
    std::uint32_t euro = 0, exp = 0;
    std::vector<GoodsInfo> awards;  // the others
    std::array<std::string, 3> conditions;
    int stars = 0;
    bool canSweep = false;
    int left = 0;  // challenges today
};
ChallengeTicket ticketOf(const CopyClub& club);

std::string formationText(const std::string& formation);  // "451" as 4-5-1

}  // namespace korvale
