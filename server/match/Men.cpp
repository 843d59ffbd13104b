/*
 * Moves the players and predicts their runs. moveMen() advances all of them by one step: it copies
 * their vectors into rows, steers the speeds towards the targets, lets avoidCollisions() bend
 * them, moves the positions and then calls turn(). This order matters, since the later stages work
 * on the results of the earlier ones; the players themselves are updated at the end. timeTo() and
 * stopsAt() estimate such movement with closed formulas and change nothing.
 */
#include "server/match/Men.h"

#include <bit>

namespace korvale::server::match {
namespace {

constexpr float speedUp = 5.2f, brake = 7, backwards = 3.4f;
const float turnCos = std::cos(0.4189f), turnSin = std::sin(0.4189f);  // 24° per step

// Structure of arrays, padded so that the compiler can vectorise the loops.
constexpr std::size_t row = 24;
using Row = std::array<float, row>;
// Entries from `playerSlots` on stay zero. Most loops run over them too, so their formulas must
// cope with a distance, speed and look of zero.
struct Rows {
    Row x{}, z{};

    Rows(const Men& men, Vec Man::*what) {
        for (std::size_t i = 0; i < playerSlots; ++i) x[i] = (men[i].*what).x, z[i] = (men[i].*what).z;
    }
    void writeTo(Men& men, Vec Man::*what) const {
        for (std::size_t i = 0; i < playerSlots; ++i) men[i].*what = {x[i], z[i]};
    }
};

// Players on a collision course are pushed apart, each to the side where he already is.
void avoidCollisions(const Rows& at, Rows& speed) {
    constexpr float lookAhead = 0.33f, room = 1.1f;
    // Broad phase: tests the bounding boxes of the paths, one player against all others, and collects the hits in a bit
    // mask.
    constexpr auto bits = [] {
        std::array<std::uint32_t, row> one{};
        for (std::size_t i = 0; i < playerSlots; ++i) one[i] = 1u << i;
        return one;
    }();
    Rows middle = at, reach = at;
    // A box encloses the path of the next 0.33 s and a margin of 0.55 m, which is this player's
    // half of `room`.
    for (std::size_t i = 0; i < row; ++i) {
        const float halfX = speed.x[i] * (lookAhead / 2), halfZ = speed.z[i] * (lookAhead / 2);
        middle.x[i] += halfX, middle.z[i] += halfZ;
        reach.x[i] = std::abs(halfX) + room / 2, reach.z[i] = std::abs(halfZ) + room / 2;
    }
    for (std::size_t i = 0; i < playerSlots; ++i) {
        const float x = middle.x[i], z = middle.z[i], reachX = reach.x[i], reachZ = reach.z[i];
        std::uint32_t near = 0;
        for (std::size_t j = 0; j < row; ++j) {
            const auto besideX = std::uint32_t(std::abs(middle.x[j] - x) <= reach.x[j] + reachX);
            const auto besideZ = std::uint32_t(std::abs(middle.z[j] - z) <= reach.z[j] + reachZ);
            near |= -(besideX & besideZ) & bits[j];
        }
        // Keeps the players after `i`, so that a pair is handled once and nobody collides with
        // himself. `near &= near - 1` clears the lowest bit.
        for (near &= ~0u << (i + 1); near != 0; near &= near - 1) {
            const auto j = std::size_t(std::countr_zero(near));
            const Vec apart{at.x[i] - at.x[j], at.z[i] - at.z[j]};
            const Vec faster{speed.x[i] - speed.x[j], speed.z[i] - speed.z[j]};
            const Vec soon = apart + faster * lookAhead;
            // The smaller of the distances now and in 0.33 s counts, so players who are already
            // too close are pushed even while they separate.
            const float square = std::min(dot(soon, soon), dot(apart, apart));
            if (square >= room * room) continue;
            const Vec course = unit(faster, across(unit(apart)));
            const float side = cross(course, apart) < 0 ? -1.0f : 1.0f;
            // Both get half of the push, in opposite directions. At a distance of 1 m its strength
            // is 50 * 0.1 = 5; from 0.8 m down it stays at 15.
            const Vec push = (across(course) * side + unit(apart) * 0.5f) *
                             (std::min(50 * (room - std::sqrt(square)), 15.0f) * stepTime / 2);
            speed.x[i] += push.x, speed.z[i] += push.z;
            speed.x[j] -= push.x, speed.z[j] -= push.z;
        }
    }
}

// Running players look ahead, all others at the ball.
void turn(const Rows& at, const Rows& speed, Rows& look, Vec ball) {
    for (std::size_t i = 0; i < row; ++i) {
        const float speedX = speed.x[i], speedZ = speed.z[i], ballX = ball.x - at.x[i], ballZ = ball.z - at.z[i];
        const auto runs = float(speedX * speedX + speedZ * speedZ > 2.6f * 2.6f);
        const float toX = ballX + (speedX - ballX) * runs, toZ = ballZ + (speedZ - ballZ) * runs;
        const float d = std::sqrt(toX * toX + toZ * toZ), part = 1 / std::max(d, 1e-4f);
        const float x = look.x[i], z = look.z[i];
        const float wantedX = toX * part, wantedZ = toZ * part;
        const float sine = std::copysign(turnSin, x * wantedZ - z * wantedX);
        const float turnedX = turnCos * x - sine * z, turnedZ = sine * x + turnCos * z;
        // Within the angle of one step the look snaps to the wanted direction, otherwise it would
        // swing past it.
        const bool gets = x * wantedX + z * wantedZ > turnCos;
        look.x[i] = gets ? wantedX : turnedX;
        look.z[i] = gets ? wantedZ : turnedZ;
    }
}

}  // namespace

// Adds up the lag, up to 0.34 s for turning round, and a run that accelerates at 5 m/s² to the
// maximum speed. The last 0.7 m are within reach and don't count. From a standstill, with `top` 8
// and the place 10.7 m straight ahead, he covers 6.4 m in 1.6 s and 3.6 m in 0.45 s: 2.05 s plus
// the lag.
float timeTo(const Man& man, Vec place, float lag) {
    const Vec way = place - man.at;
    const float whole = length(way), d = whole - 0.7f;
    if (d <= 0) return lag;
    const Vec ahead = way * (1 / whole);
    const float v = std::max(0.0f, dot(man.speed, ahead)), toTop = (man.top - v) / 5;
    const float untilTop = (v + man.top) / 2 * toTop;
    const float run = d < untilTop ? (std::sqrt(v * v + 10 * d) - v) / 5 : toTop + (d - untilTop) / man.top;
    return lag + 0.17f * (1 - dot(man.look, ahead)) + run;
}

// The braking distance is v² / (2 * brake), so 3.5 m at 7 m/s.
Vec stopsAt(const Man& man) {
    return man.at + man.speed * (length(man.speed) / (2 * brake));
}

std::array<int, 2> nearestOpponents(const Men& men, int slot) {
    std::array<int, 2> near{nobody, nobody};
    std::array<float, 2> gaps{1e9f, 1e9f};
    for (const int i : fieldOf(otherSide(sideOf(slot)))) {
        const float gap = distance(men[i].at, men[slot].at);
        if (gap < gaps[0]) {
            near = {i, near[0]};
            gaps = {gap, gaps[0]};
        } else if (gap < gaps[1]) {
            near[1] = i;
            gaps[1] = gap;
        }
    }
    return near;
}

void moveMen(Men& men, float time, Vec ball, int ledByHand) {
    Rows at(men, &Man::at), speed(men, &Man::speed), look(men, &Man::look);
    const Rows aim(men, &Man::aim);
    Row pace{}, top{}, stands{};
    for (std::size_t i = 0; i < playerSlots; ++i)
        pace[i] = men[i].pace, top[i] = men[i].top, stands[i] = men[i].standsUntil;
    // Saved because the next loop steers all players. The one led by the caller gets his speed
    // back before the collisions, so he can still be pushed aside.
    const Vec led = ledByHand == nobody ? Vec{} : men[ledByHand].speed;

    for (std::size_t i = 0; i < row; ++i) {
        const float wayX = aim.x[i] - at.x[i], wayZ = aim.z[i] - at.z[i];
        const float d = std::sqrt(wayX * wayX + wayZ * wayZ);
        // A target more than 60° off the look is approached at the backwards speed at most.
        const float most = look.x[i] * wayX + look.z[i] * wayZ < 0.5f * d ? backwards : top[i];
        // The factor 1.9 slows him down near the target: from 2 m away he wants 3.8 m/s at most.
        const float pacing = std::min(std::min(pace[i], top[i]), std::min(1.9f * d, most));
        const bool goes = (d > 0.35f) & (time >= stands[i]);
        const float share = goes ? pacing / std::max(d, 0.35f) : 0.0f;
        const float changeX = wayX * share - speed.x[i], changeZ = wayZ * share - speed.z[i];
        const float now = speed.x[i] * speed.x[i] + speed.z[i] * speed.z[i];
        const float wanted = share * share * d * d;
        const float limit = (wanted > now ? speedUp : brake) * stepTime;
        const float wish = std::sqrt(changeX * changeX + changeZ * changeZ);
        const float part = limit / std::max(wish, limit);
        speed.x[i] += changeX * part;
        speed.z[i] += changeZ * part;
    }
    if (ledByHand != nobody) speed.x[ledByHand] = led.x, speed.z[ledByHand] = led.z;
    avoidCollisions(at, speed);
    for (std::size_t i = 0; i < row; ++i) {
        const float v = std::sqrt(speed.x[i] * speed.x[i] + speed.z[i] * speed.z[i]);
        // Pushes may lift a player at most 0.3 m/s above his maximum speed.
        const float part = (top[i] + 0.3f) / std::max(v, top[i] + 0.3f);
        const float x = at.x[i] + speed.x[i] * part * stepTime, z = at.z[i] + speed.z[i] * part * stepTime;
        // Players can't leave the pitch.
        at.x[i] = std::clamp(x, -halfLength, halfLength);
        at.z[i] = std::clamp(z, -halfWidth, halfWidth);
        // Whoever is stopped at a line loses his speed across it, but keeps the speed along it.
        speed.x[i] = at.x[i] == x ? speed.x[i] * part : 0.0f;
        speed.z[i] = at.z[i] == z ? speed.z[i] * part : 0.0f;
    }
    turn(at, speed, look, ball);
    at.writeTo(men, &Man::at);
    speed.writeTo(men, &Man::speed);
    look.writeTo(men, &Man::look);
}

}  // namespace korvale::server::match
