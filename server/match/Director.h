#pragma once

#include "server/match/Dice.h"
#include "server/match/Record.h"
#include "server/match/World.h"

namespace korvale::server::match {

class Course;

// The director leads play to what the plan wants, without bending it: he lets an attack run, and when it goes wrong he
// takes the world back to an earlier touch and lets the man choose differently.
class Director {
public:
    Director(int stretches, std::uint64_t seed) : stretches_(stretches), dice_(seed) {}

    Segment play(const Stretch& stretch, const Teams& teams);

private:
    Task draw(const Stretch& stretch, int side, bool loses, Moment moment, float now);
    bool lead(Course& course, const Stretch& stretch, bool contested, float patience);
    bool bringAbout(Course& course, float budget);

    const int stretches_;
    Dice dice_;
    SketchBook book_;
};

}  // namespace korvale::server::match
