/*
 * Computes the whole path of a free ball at the moment of the kick, frame by frame, with drag,
 * rolling, bounces, posts, net and boards. Later queries only look up the stored spots. The
 * functions at the end go the other way and find the kick for a wanted arrival; they solve the
 * same equations of motion, so both sides have to change together.
 */
#include "server/match/Ball.h"

namespace korvale::server::match {
namespace {

// Rolling slows the ball by roll + drag * v². groundSpeed(), groundTime() and lob() contain
// numbers derived from these: 83 is about roll / drag, 9.1 its square root, 0.0266 twice the drag
// and 0.121 the root of roll * drag.
constexpr float gravity = 9.81f, drag = 0.0133f, roll = 1.1f;
constexpr float reach = 0.2f;  // between the centres of a post and of a ball that touches it

// The net slows the ball down: the roof also stops its rise, and the back hardly returns it.
void catchInNet(Flight::Spot& spot, Vec& speed, float& up, float side) {
    constexpr float roof = goalHeight - ballRadius;
    if (spot.height > roof) {
        spot.height = roof;
        up = std::min(up, 0.0f);
        speed = speed * 0.3f;
    }
    // The net is shallower at the bar than at the ground, so the room behind the line shrinks
    // linearly with the ball's height.
    const float depth =
        pitch::netDepthAtGround -
        (pitch::netDepthAtGround - pitch::netDepthAtBar) * std::clamp(spot.height / goalHeight, 0.0f, 1.0f) -
        ballRadius;
    // `pace` refers to a component of `speed`, so both factors apply to it: 10 m/s sideways
    // becomes -0.8 and then -0.24.
    const auto hold = [&](float& place, float& pace, float most) {
        if (std::abs(place) <= most) return;
        place = std::copysign(most, place);
        pace *= -0.08f;
        speed = speed * 0.3f;
    };
    float behind = side * spot.at.x - halfLength;
    if (behind > depth) {
        behind = depth;
        speed.x *= -0.02f;
        speed.z *= 0.3f;
    }
    // Keeps the ball at least 0.15 m behind the line, so that it can't roll back out of the goal.
    spot.at.x = side * (halfLength + std::max(behind, 0.15f));
    hold(spot.at.z, speed.z, goalHalfWidth - ballRadius);
}

// Behind the lines, the boards stop low balls, so that none rolls back past the goal as if it had been in. The crowd
// catches high ones; returns true then.
bool leavePitch(Flight::Spot& spot, Vec& speed) {
    // The crowd begins 1.3 m behind the boards and rises by half a metre per metre: 5.3 m behind
    // them it catches balls below 2.9 m.
    constexpr float boards = pitch::boardDistance - ballRadius, aisle = 1.3f, rise = 0.5f, hands = 0.9f;
    bool caught = false;
    const auto meet = [&](float& place, float& pace, float line) {
        const float behind = std::abs(place) - line - boards;
        // A ball more than 1 m past the boards has flown over them and isn't pulled back. The sign
        // test lets only outward movement bounce, so a returning ball isn't turned round again.
        if (behind > 0 && behind < 1 && spot.height < pitch::boardHeight && place * pace > 0) {
            place = std::copysign(line + boards, place);
            pace *= -0.1f;
        }
        caught = caught || (behind > aisle && spot.height < rise * (behind - aisle) + hands);
    };
    meet(spot.at.x, speed.x, halfLength);
    meet(spot.at.z, speed.z, halfWidth);
    return caught;
}

}  // namespace

Flight::Flight(Vec from, float height, const Kick& kick) {
    Spot spot{from, std::max(height, ballRadius)};
    // Fixed for the whole flight, although the ball's direction changes; lob() counts on this when
    // it compensates the curl.
    const Vec sideways = across(unit(kick.speed));
    Vec speed = kick.speed;
    float up = kick.up, curl = kick.curl;
    bool inNet = false, caught = false;
    for (int frame = 0; frame < framesAhead; ++frame) {
        // Stored before the step, so spot 0 is the kick itself and events during this step belong
        // to frame + 1.
        spots[frame] = spot;
        // A caught ball stays where it is for the remaining frames.
        if (caught) continue;
        const Spot before = spot;
        const float pace = length(speed);
        // Bounces too weak to matter turn into rolling; otherwise the ball would hop on in ever
        // smaller steps.
        const bool rolls = spot.height <= ballRadius + 0.001f && up < 1.3f;
        if (rolls) {
            // Stops at zero, as friction must not push the ball backwards.
            const float slower = std::max(0.0f, pace - (roll + drag * pace * pace) * frameTime);
            speed = pace > 0 ? speed * (slower / pace) : Vec{};
            up = 0;
            spot.height = ballRadius;
        } else {
            speed = speed * (1 / (1 + drag * pace * frameTime)) + sideways * (curl * frameTime);
            // Uses the rise from before this frame's gravity, which makes the step exact for
            // constant acceleration. The update of `up` has to stay after it.
            spot.height += up * frameTime - gravity / 2 * frameTime * frameTime;
            up -= gravity * frameTime;
            if (spot.height < ballRadius) {
                spot.height = ballRadius;
                up *= -0.5f;
                speed = speed * 0.65f;
                curl = 0;
            }
        }
        spot.at += speed * frameTime;

        const float side = spot.at.x < 0 ? -1.0f : 1.0f;
        if (inNet) {
            catchInNet(spot, speed, up, side);
        } else if (std::abs(before.at.x) <= halfLength && std::abs(spot.at.x) > halfLength && out == never) {
            // The part of the step before the line: 0.2 m short of it and then 0.3 m beyond gives
            // 0.4. Height and z are taken at that point, since a fast ball covers a lot of ground
            // in one frame.
            const float part = (halfLength - std::abs(before.at.x)) / std::abs(spot.at.x - before.at.x);
            const float z = std::abs(mix(before.at.z, spot.at.z, part)), h = mix(before.height, spot.height, part);
            const bool hitsPost = std::abs(z - goalHalfWidth) < reach && h < goalHeight + reach;
            const bool hitsBar = std::abs(h - goalHeight) < reach && z < goalHalfWidth;
            if (hitsPost || hitsBar) {
                post = post || hitsPost;
                // In the corner of the goal both tests can hold; that counts as the post only.
                bar = bar || (hitsBar && !hitsPost);
                speed.x *= -0.6f;
                if (hitsBar) up *= h < goalHeight ? -0.6f : 0.6f;
                // Back just inside the line, so that the ball stays in play and a later crossing
                // is tested anew.
                spot.at.x = side * (halfLength - 0.02f);
            } else if (z < goalHalfWidth && h < goalHeight) {
                // From now on only the net acts on the ball. No line is tested any more, so a
                // flight never has both `goal` and `out`.
                inNet = true;
                goal = frame + 1;
                catchInNet(spot, speed, up, side);
            } else {
                out = frame + 1;
            }
        } else if (std::abs(spot.at.z) > halfWidth && out == never) {
            out = frame + 1;
        }
        if (out != never) caught = leavePitch(spot, speed);
    }
}

float Flight::speedAt(int frame) const {
    // Starts at 1 because the speed comes from the distance to the previous spot. Height is not
    // included.
    const int from = std::clamp(frame, 1, framesAhead - 1);
    return distance(at(from).at, at(from - 1).at) * frameRate;
}

// Inverts the rolling friction: 20 m with an arrival at 8 m/s needs about 12.9 m/s. At the cap of
// 24 the ball arrives slower than wanted.
float groundSpeed(float distance, float arrival) {
    return std::min(24.0f, std::sqrt((arrival * arrival + 83) * std::exp(0.0266f * distance) - 83));
}

// Time to slow down from `speed` to `arrival`; about 1.95 s for the 20 m pass above.
float groundTime(float speed, float arrival) {
    return (std::atan(speed / 9.1f) - std::atan(arrival / 9.1f)) / 0.121f;
}

Kick groundPass(Vec from, Vec to, float arrival) {
    return {.speed = unit(to - from) * groundSpeed(distance(from, to), arrival)};
}

Kick lob(Vec from, float height, Vec to, float toHeight, float time, float curl) {
    const float d = distance(from, to);
    const Vec ahead = unit(to - from);
    // `time` must be greater than zero. The forward speed inverts the drag in flight, and the
    // sideways part cancels the curl on arrival: a curl of 4 over 1.5 s shifts the ball by 4.5 m,
    // and -3 m/s takes the same 4.5 m back. Between equal heights, 2 s need a rise of 9.81 m/s.
    return {.speed = ahead * ((std::exp(0.0133f * d) - 1) / (0.0133f * time)) + across(ahead) * (-curl * time / 2),
            .up = (toHeight - height) / time + gravity / 2 * time,
            .curl = curl};
}

}  // namespace korvale::server::match
