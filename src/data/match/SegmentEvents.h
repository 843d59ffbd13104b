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
    int playerId = 0;     // a slot; others than 0 to 21 name nobody
    int code = 0;
    int formPosId = -1;

    bool throwIn = false, zoneEventDone = false;  // found by the analysis

    bool is(Code flag) const { return code & flag; }
    bool hasPlayer() const { return playerId >= 0 && playerId < playerSlots; }
};

// A goal as the statistics list it.
struct GoalRecord {
    GoalRecord(std::string scorer, std::string icon, int seconds);  // of the match's clock

    std::string playerName, icon;
    std::string shootTime;  // 07'5"
};

// Figures of one side.
struct SideStats {
    int goals = 0, shoots = 0, shootsOnTarget = 0, crossBars = 0, posts = 0, assistants = 0;
    int intercepts = 0, corners = 0, fouls = 0, passes = 0;
    double controlRate = 0;  // a share

    SideStats& operator+=(const SideStats& more);
};

// Statistics of a segment, or of a whole match.
struct SegmentStats {
    int frameCount = 0;
    int kickOffTeam = 0;  // of a segment that has been read: who kicks off the next one
    std::array<int, playerSlots> playerSides{};
    SideStats home, away;
    std::vector<GoalRecord> homeScorers, awayScorers;  // as the match was seen

    SideStats& of(int side) { return side == side::Home ? home : away; }
    double passSuccessfulRate(int side) const;

    void read(ByteBuffer& bits);
    void add(const SegmentStats& segment);
};

// A segment's figures and touches, from the text that the server sends with it.
struct SegmentEvents {
    SegmentStats stats;
    std::vector<KickEvent> kicks;
    int goalKick = -1;  // the last goal among them

    SegmentEvents() = default;
    // Of a text that is cut off as much is taken as can be read.
    SegmentEvents(std::string_view text, int frameCount, int kickOffTeam);

    const KickEvent* goal() const { return goalKick < 0 ? nullptr : &kicks[std::size_t(goalKick)]; }
};

}  // namespace korvale
