#pragma once

#include "data/match/MatchTeam.h"
#include "data/match/Measures.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

class ByteBuffer;

// A touch of the ball.
struct KickEvent {
    enum Code {
        Shoot = 1,
        ShootOnTarget = 2,
        Goal = 4,
        Assist = 8,
        Pass = 16,
        PassSuccess = 32,
        Intercept = 64,
        CrossBar = 128,
        Post = 256,
        Corner = 512,
        Foul = 1024
    };

    int frame = 0;
    double x = 0, y = 0;  // along and across the pitch, in metres
    int playerId = 0;     // a slot; values other than 0 to 21 mean nobody
    int code = 0;
    int formPosId = -1;

    bool throwIn = false, zoneEventDone = false;  // set by MatchEventAnalyzer

    bool is(Code flag) const { return code & flag; }
    bool hasPlayer() const { return playerId >= 0 && playerId < playerSlots; }
};

// A goal as listed in the statistics.
struct GoalRecord {
    GoalRecord(std::string scorer, std::string icon, int seconds);  // `seconds` of the match clock

    std::string playerName, icon;
    std::string shootTime;  // e.g. 07'5"
};

// The statistics of one side.
struct SideStats {
    int goals = 0, shoots = 0, shootsOnTarget = 0, crossBars = 0, posts = 0, assistants = 0;
    int intercepts = 0, corners = 0, fouls = 0, passes = 0;
    double controlRate = 0;  // fraction of possession, 0 to 1

    SideStats& operator+=(const SideStats& more);
};

// Statistics of a segment or a whole match.
struct SegmentStats {
    int frameCount = 0;
    int kickOffTeam = 0;  // after read(): the side that kicks off the next segment
    std::array<int, playerSlots> playerSides{};
    SideStats home, away;
    std::vector<GoalRecord> homeScorers, awayScorers;  // goals that were shown in the match

    SideStats& of(int side) { return side == side::Home ? home : away; }
    double passSuccessfulRate(int side) const;

    void read(ByteBuffer& bits);
    void add(const SegmentStats& segment);
};

// The statistics and touches of a segment, decoded from the text that the server sends with it.
struct SegmentEvents {
    SegmentStats stats;
    std::vector<KickEvent> kicks;
    int goalKick = -1;  // index of the last goal

    SegmentEvents() = default;
    // Truncated text is decoded as far as possible.
    SegmentEvents(std::string_view text, int frameCount, int kickOffTeam);

    const KickEvent* goal() const { return goalKick < 0 ? nullptr : &kicks[std::size_t(goalKick)]; }
};

}  // namespace korvale
