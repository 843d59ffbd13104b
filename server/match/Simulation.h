#pragma once

#include "server/match/MatchState.h"
#include "server/match/Record.h"

#include <vector>

namespace korvale::server::match {

// The outcome of a simulation step.
enum class StepResult {
    None,
    Decide,      // the player with the ball has to choose
    FirstTouch,  // the same, but the ball still has its speed
    Lost,        // the other side has won the ball
    Offside,
    Out,
    Goal,
    Missed,  // a shot went out, or the keeper holds it
    Blocked
};

// Simulates play step by step and records it. A snapshot is a copy of the state and the record's length.
class Simulation {
public:
    struct Snapshot {
        MatchState world;
        std::size_t moments, events;
    };

    Simulation(const Teams& teams, int kickOff, std::uint64_t seed);

    StepResult step();
    void choose(const Choice& choice);  // for the player with the ball
    // Plays the frames after the last touch: after a goal the team celebrates, otherwise everybody slows down. All
    // stand still at the end.
    void runOut(int count, int scorer = nobody);

    Snapshot snapshot() const { return {world, moments_.size(), events.size()}; }
    void restore(const Snapshot& snapshot);
    void note(int slot, int flags);       // records a touch at the first frame of the ball's new path
    std::vector<Frame> toFrames() const;  // all recorded frames, in pitch coordinates

    int frameCount() const { return framesAStep * (int(moments_.size()) - 1) + 1; }

    MatchState world;
    const Teams teams;
    const Places places;
    std::vector<Event> events;

private:
    // The state after a step. Most steps are undone, so the frames are only built at the end.
    struct Moment {
        std::array<Vec, playerSlots> men;
        Vec ball, ballBetween;  // between the last step and this one
        float height, heightBetween;
        std::uint32_t cheering = 0;  // a bit for each slot
    };

    StepResult release();
    StepResult meet();
    StepResult take(int slot);
    StepResult tackle();
    void awaitShot();
    int dive();
    Flight::Spot flownTo(int frame) const;
    void moveBall();
    void holdBall();
    void carryBall();
    void moveAfterGoal(int slot, int scorer, Vec free);
    bool cheers(int slot, int scorer) const;
    void record(Vec ballBefore, float heightBefore);
    void markMotions(std::vector<Frame>& frames) const;

    int frameNow() const { return frameCount() - 1; }

    std::vector<Moment> moments_;
};

}  // namespace korvale::server::match
