#pragma once

#include "data/match/ResultSummary.h"

#include <nlohmann/json.hpp>

#include <cstdint>

namespace wire {
class BattleProcessRspMsg;
}

namespace korvale {

// The server's record of a match, parsed and validated.
struct BattleRecord {
    ResultSummary result;
    bool pvp = false;       // against another player's team
    nlohmann::json course;  // the data for playback; null if the match can't be shown
};

// Throws BadEntry if the users are missing or the JSON is invalid.
BattleRecord readBattle(const wire::BattleProcessRspMsg& answer, std::int32_t ownId);

}  // namespace korvale
