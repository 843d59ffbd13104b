#pragma once

namespace korvale {

// The spin of the wheel: round the eight prizes, at first slowly, and after three rounds to the one that was won.
struct DialSpin {
    static constexpr int places = 8, rounds = 3;

    int target = 0;  // 0 to 7
    int place = 0, steps = 0, laps = 0;

    bool isOver() const { return laps >= rounds && place == target; }
    int framesToNextStep() const;
    void step();
};

}  // namespace korvale
