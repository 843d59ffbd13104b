#pragma once

namespace korvale {

// The animation of the wheel: at least three rounds over the eight prizes, then on to the one that was won. The first
// and the last steps are slower.
struct DialSpin {
    static constexpr int places = 8, rounds = 3;

    int target = 0;  // 0 to 7
    int place = 0, steps = 0, laps = 0;

    bool isOver() const { return laps >= rounds && place == target; }
    int framesToNextStep() const;
    void step();
};

}  // namespace korvale
