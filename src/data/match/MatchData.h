#pragma once

#include "data/match/MatchSegment.h"

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <memory>
#include <vector>

namespace korvale {

// A match that the server has played, as it is shown: who plays, and the segments in their order.
struct MatchData {
    MatchTeamData homeTeam, awayTeam;
    std::vector<std::int32_t> goalA, goalB;  // both sides' scorers, by the player table
    std::vector<std::unique_ptr<MatchSegment>> segments;
    SegmentStats stats;                // of all segments
    bool isNonPvp = false;             // against a club of the computer
    int homeScore = 0, awayScore = 0;  // when it begins
    bool isReplay = false;             // of one that was seen before
    bool canReplace = true;            // men, while it runs

    const MatchTeamData& team(int side) const { return side == side::Home ? homeTeam : awayTeam; }
    // Who scores a side's goal, counted from 0; 0: the record doesn't name him.
    std::int32_t scorer(int side, std::size_t goal) const;

    // Both sides' scorers: as they were seen, those that nobody saw by the record.
    struct GoalLists {
        std::vector<GoalRecord> home, away;
    };
    GoalLists goalLists() const;
};

// A builder of matches from the server's records.
struct MatchReplayBuilder {
    // Of the record's "battleJson". Throws BadEntry when it names no segments.
    static std::unique_ptr<MatchData> buildFromBattle(MatchTeamData home, MatchTeamData away,
                                                      const nlohmann::json& course);
};

}  // namespace korvale
