#include "server/match/Ball.h"

namespace korvale::server::match {
namespace {

constexpr float kGravity = 9.81f, kDrag = 0.0133f, kRoll = 1.1f;
constexpr float kReach = 0.2f;  // from the middle of a post to that of a ball that touches it

// Inside the goal the net takes the speed from it.
void catchInNet(Flight::Spot& spot, Vec& speed, float side) {
    const float depth = 2 - (2 - 0.95f) * std::clamp(spot.height / kBar, 0.0f, 1.0f) - kBallRadius;
    const auto hold = [&](float& place, float& pace, float most) {
        if (std::abs(place) <= most) return;
        place = std::copysign(most, place);
        pace *= -0.08f;
        speed = speed * 0.3f;
    };
    float behind = side * spot.at.x - kHalfLength;
    if (behind > depth) {
        behind = depth;
        speed.x *= -0.08f;
        speed.z *= 0.3f;
    }
    spot.at.x = side * (kHalfLength + std::max(behind, 0.15f));
    hold(spot.at.z, speed.z, kPost - kBallRadius);
}

// Beyond the lines low balls die at the boards, so that none comes back past the goal as if it were in; the crowd
// catches what flies over them. True when it does.
bool leavePitch(Flight::Spot& spot, Vec& speed) {
    constexpr float kBoards = 4.1f - kBallRadius, kBoardsHigh = 0.95f, kAisle = 1.3f, kRise = 0.5f, kHands = 0.9f;
    bool caught = false;
    const auto meet = [&](float& place, float& pace, float line) {
        const float behind = std::abs(place) - line - kBoards;
        if (behind > 0 && behind < 1 && spot.height < kBoardsHigh && place * pace > 0) {
            place = std::copysign(line + kBoards, place);
            pace *= -0.1f;
        }
        caught = caught || (behind > kAisle && spot.height < kRise * (behind - kAisle) + kHands);
    };
    meet(spot.at.x, speed.x, kHalfLength);
    meet(spot.at.z, speed.z, kHalfWidth);
    return caught;
}

}  // namespace

Flight::Flight(Vec from, float height, const Kick& kick) {
    Spot spot{from, std::max(height, kBallRadius)};
    const Vec sideways = across(unit(kick.speed));
    Vec speed = kick.speed;
    float up = kick.up, curl = kick.curl;
    bool inNet = false, caught = false;
    for (int frame = 0; frame < kFrames; ++frame) {
        spots[std::size_t(frame)] = spot;
        if (caught) continue;
        const Spot before = spot;
        const float pace = length(speed);
        const bool rolls = spot.height <= kBallRadius + 0.001f && up < 1.3f;
        if (rolls) {
            const float slower = std::max(0.0f, pace - (kRoll + kDrag * pace * pace) * kFrameTime);
            speed = pace > 0 ? speed * (slower / pace) : Vec{};
            up = 0;
            spot.height = kBallRadius;
        } else {
            speed = speed * (1 / (1 + kDrag * pace * kFrameTime)) + sideways * (curl * kFrameTime);
            spot.height += up * kFrameTime - kGravity / 2 * kFrameTime * kFrameTime;
            up -= kGravity * kFrameTime;
            if (spot.height < kBallRadius) {
                spot.height = kBallRadius;
                up *= -0.5f;
                speed = speed * 0.65f;
                curl = 0;
            }
        }
        spot.at += speed * kFrameTime;

        const float side = spot.at.x < 0 ? -1.0f : 1.0f;
        if (inNet) {
            catchInNet(spot, speed, side);
        } else if (std::abs(before.at.x) <= kHalfLength && std::abs(spot.at.x) > kHalfLength && out == kNever) {
            const float part = (kHalfLength - std::abs(before.at.x)) / std::abs(spot.at.x - before.at.x);
            const float z = std::abs(mix(before.at.z, spot.at.z, part)), h = mix(before.height, spot.height, part);
            const bool hitsPost = std::abs(z - kPost) < kReach && h < kBar + kReach;
            const bool hitsBar = std::abs(h - kBar) < kReach && z < kPost;
            if (hitsPost || hitsBar) {
                post = post || hitsPost;
                bar = bar || (hitsBar && !hitsPost);
                speed.x *= -0.6f;
                if (hitsBar) up *= h < kBar ? -0.6f : 0.6f;
                spot.at.x = side * (kHalfLength - 0.02f);
            } else if (z < kPost && h < kBar) {
                inNet = true;
                goal = frame + 1;
            } else {
                out = frame + 1;
            }
        } else if (std::abs(spot.at.z) > kHalfWidth && out == kNever) {
            out = frame + 1;
        }
        if (out != kNever) caught = leavePitch(spot, speed);
    }
}

float Flight::speedAt(int frame) const {
    const int from = std::clamp(frame, 1, kFrames - 1);
    return distance(at(from).at, at(from - 1).at) * kFrameRate;
}

float groundSpeed(float distance, float arrival) {
    return std::min(24.0f, std::sqrt((arrival * arrival + 83) * std::exp(0.0266f * distance) - 83));
}

float groundTime(float speed, float arrival) {
    return (std::atan(speed / 9.1f) - std::atan(arrival / 9.1f)) / 0.121f;
}

Kick groundPass(Vec from, Vec to, float arrival) {
    return {.speed = unit(to - from) * groundSpeed(distance(from, to), arrival)};
}

Kick lob(Vec from, float height, Vec to, float toHeight, float time, float curl) {
    const float d = distance(from, to);
    const Vec ahead = unit(to - from);
    return {.speed = ahead * ((std::exp(0.0133f * d) - 1) / (0.0133f * time)) + across(ahead) * (-curl * time / 2),
            .up = (toHeight - height) / time + kGravity / 2 * time,
            .curl = curl};
}

}  // namespace korvale::server::match
