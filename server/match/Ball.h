#pragma once

#include "server/match/Time.h"
#include "server/match/Vec.h"

#include <array>
#include <cstdint>

namespace korvale::server::match {

// A kick, as it leaves the foot or the head.
struct Kick {
    Vec speed;
    float up = 0;
    float curl = 0;  // sideways, in m/s², while it is in the air
};

// The flight of a free ball, worked out when it is kicked: where it is at each frame from then on.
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
    std::int32_t goal = never, out = never;  // the frame at which it crosses a line, between the posts or elsewhere
    bool post = false, bar = false;
};

// Kicks that bring the ball over a distance: along the ground with a speed on arrival, or through the air in a time.
float groundSpeed(float distance, float arrival);
float groundTime(float speed, float arrival);
Kick groundPass(Vec from, Vec to, float arrival);
Kick lob(Vec from, float height, Vec to, float toHeight, float time, float curl = 0);

}  // namespace korvale::server::match
