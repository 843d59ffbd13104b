#pragma once

#include "server/match/MatchState.h"
#include "server/match/Record.h"

#include <vector>

namespace korvale::server::match {

// News of a step: what it has brought about.
enum class StepResult {
    None,
    Decide,      // the man with the ball may choose
    FirstTouch,  // the same while the ball still has its speed
    Lost,        // the other side has the ball
    Offside,
    Out,
    Goal,
    Missed,  // a shot has gone out, or the keeper holds it
    Blocked
};

// The course of play as it goes by itself, and its record. Setting back the world and the record's length takes it
// back.
class Simulation {
public:
    struct Snapshot {
        MatchState world;
        std::size_t moments, events;
    };

    Simulation(const Teams& teams, int kickOff, std::uint64_t seed);

    StepResult step();
    void choose(const Choice& choice);  // by the man with the ball
    // What comes after the last touch: the scorer's side runs to him, or nobody hurries any more. All come to a stand.
    void runOut(int count, int scorer = nobody);

    Snapshot snapshot() const { return {world, moments_.size(), events.size()}; }
    void restore(const Snapshot& mark);
    void note(int slot, int flags);       // a touch, on the first frame of the ball's new way
    std::vector<Frame> toFrames() const;  // all that has happened, as on the pitch

    int frameCount() const { return framesAStep * (int(moments_.size()) - 1) + 1; }

    MatchState world;
    const Teams teams;
    const Places places;
    std::vector<Event> events;

private:
    // A moment as it is seen after a step. Most play is taken back, so frames are made of it at the end only.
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
    void wishAfterGoal(int slot, int scorer, Vec free);
    bool cheers(int slot, int scorer) const;
    void record(Vec ballBefore, float heightBefore);
    void mime(std::vector<Frame>& frames) const;

    int frameNow() const { return frameCount() - 1; }

    std::vector<Moment> moments_;
};

}  // namespace korvale::server::match
