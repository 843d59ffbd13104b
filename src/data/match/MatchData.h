#pragma once

#include "data/match/MatchSegment.h"

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <memory>
#include <vector>

namespace korvale {

// A match that the server has simulated: the teams and the segments in order.
struct MatchData {
    MatchTeamData homeTeam, awayTeam;
    std::vector<std::int32_t> goalA, goalB;  // ids of both sides' scorers, see PlayerConfig
    std::vector<std::unique_ptr<MatchSegment>> segments;
    SegmentStats stats;                // sum of all segments
    bool isNonPvp = false;             // against a bot club
    int homeScore = 0, awayScore = 0;  // at kick-off
    bool isReplay = false;             // of a match that was already shown
    bool canReplace = true;            // whether substitutions are allowed

    const MatchTeamData& team(int side) const { return side == side::Home ? homeTeam : awayTeam; }
    // The id of the player who scores a side's goal, counted from 0; 0 if the record doesn't name him.
    std::int32_t scorer(int side, std::size_t goal) const;

    // The scorers of both sides: goals that were shown as they were shown, the others from the record.
    struct GoalLists {
        std::vector<GoalRecord> home, away;
    };
    GoalLists goalLists() const;
};

// Builds matches from the server's records.
struct MatchReplayBuilder {
    // `course` is the record's "battleJson". Throws BadEntry if it has no segments.
    static std::unique_ptr<MatchData> buildFromBattle(MatchTeamData home, MatchTeamData away,
                                                      const nlohmann::json& course);
};

}  // namespace korvale
