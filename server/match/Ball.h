#pragma once

#include "server/match/Time.h"
#include "server/match/Vec.h"

#include <array>
#include <cstdint>

namespace korvale::server::match {

// The ball's velocity when it leaves the foot or the head.
struct Kick {
    Vec speed;
    float up = 0;
    float curl = 0;  // sideways, in m/s², while it is in the air
};

// The trajectory of a free ball, computed for `framesAhead` frames when it is kicked.
struct Flight {
    static constexpr int framesAhead = 150, never = 1 << 20;
    struct Spot {
        Vec at;
        float height;
    };

    Flight() = default;
    Flight(Vec from, float height, const Kick& kick);

    const Spot& at(int frame) const { return spots[std::clamp(frame, 0, framesAhead - 1)]; }
    float speedAt(int frame) const;

    std::array<Spot, framesAhead> spots{};
    // The frames at which the ball crosses a goal line between the posts, or any line elsewhere.
    std::int32_t goal = never, out = never;
    bool post = false, bar = false;
};

// Speed, time and kick of a ground pass that arrives with the speed `arrival`, and the kick of a lofted ball that
// arrives after `time`.
float groundSpeed(float distance, float arrival);
float groundTime(float speed, float arrival);
Kick groundPass(Vec from, Vec to, float arrival);
Kick lob(Vec from, float height, Vec to, float toHeight, float time, float curl = 0);

}  // namespace korvale::server::match
