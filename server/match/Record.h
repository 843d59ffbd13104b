#pragma once

#include "data/match/Motion.h"
#include "server/match/Plan.h"

#include <array>
#include <cstdint>
#include <vector>

namespace korvale::server::match {

// A touch of the ball.
struct Event {
    enum Flag : int {
        Shot = 1,
        OnTarget = 2,
        Goal = 4,
        Assist = 8,
        Pass = 16,
        Arrived = 32,
        Won = 64,
        Crossbar = 128,
        Post = 256
    };
    int frame = 0;
    float x = 0, z = 0;  // on the pitch: the home side attacks towards positive x
    int slot = 0;
    int flags = 0;  // 0: a plain touch

    bool is(int flag) const { return (flags & flag) != 0; }
};

// The statistics of one side.
struct Counts {
    int goals = 0, shots = 0, onTarget = 0, crossbar = 0, post = 0, assists = 0, won = 0, passes = 0;

    Counts& operator+=(const Counts& other);
};

// A frame in centimetres, with the kick-off side attacking towards positive x.
struct Frame {
    struct Man {
        std::int16_t x, z;
        Motion motion;
    };
    std::int16_t ballX, ballZ, ballHeight;
    std::array<Man, playerSlots> men;
};

// A segment of the plan as it was played.
struct Segment {
    SegmentPlan stretch;
    int frameCount = 0;
    double minutes = 0;
    int possession = 50;  // of the home side, in percent
    std::array<Counts, 2> counts{};
    std::vector<Event> events{};
    std::vector<Frame> frames{};
};

// The record of a whole match.
struct Record {
    MatchSetup terms;
    std::vector<Segment> segments;

    Counts total(int side) const;
    int goals(int side, int half) const;
    int possession(int side) const;  // in percent, computed as on the client
    int firstScorer() const;         // the slot, or nobody
    int frameCount(int half) const;
};

// Simulates the whole match.
Record play(const MatchSetup& terms);

}  // namespace korvale::server::match
