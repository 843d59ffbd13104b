#pragma once

#include <vector>

#include "server/match/Record.h"
#include "server/match/World.h"

namespace korvale::server::match {

// What a step has brought about.
enum class News {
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

// Play as it goes by itself, and its record. Setting back the world and the record's length takes it back.
class Course {
public:
    struct Mark {
        World world;
        std::size_t frames, events;
    };

    Course(const Teams& teams, int kickOff, std::uint64_t seed);

    News step();
    void choose(const Choice& choice);  // by the man with the ball
    // What comes after the last touch: the scorer's side runs to him, or nobody hurries any more. All come to a stand.
    void runOut(int frameCount, int scorer = kNobody);

    Mark mark() const { return {world, frames.size(), events.size()}; }
    void takeBack(const Mark& mark);
    void note(int slot, int flags);
    void mime();  // marks where kicks, headers and dives begin, once play has come to its end

    World world;
    const Teams teams;
    const Places places;
    std::vector<Frame> frames;  // as on the pitch
    std::vector<Event> events;

private:
    News release();
    News meet();
    News take(int slot);
    News tackle();
    void dive();
    void carryBall();
    void record(const World& before);

    int frameNow() const { return int(frames.size()) - 1; }
};

}  // namespace korvale::server::match
