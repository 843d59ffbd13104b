#pragma once

#include "data/match/ResultSummary.h"

#include <nlohmann/json.hpp>

#include <cstdint>

namespace wire {
class BattleProcessRspMsg;
}

namespace korvale {

// The server's record of a match, read and checked.
struct BattleRecord {
    ResultSummary result;
    bool pvp = false;       // against another player's team
    nlohmann::json course;  // what is played back; null where there is nothing to see
};

// Throws BadEntry for a record without users or without a readable course.
BattleRecord readBattle(const wire::BattleProcessRspMsg& answer, std::int32_t ownId);

}  // namespace korvale
