#include "server/match/Men.h"

namespace korvale::server::match {
namespace {

constexpr float kSpeedUp = 5.2f, kBrake = 7, kBackwards = 3.4f;
const float kTurnCos = std::cos(0.4189f), kTurnSin = std::sin(0.4189f);  // 24° a step

Vec lookTowards(Vec look, Vec wanted) {
    if (dot(look, wanted) > kTurnCos) return wanted;
    const float side = cross(look, wanted) < 0 ? -kTurnSin : kTurnSin;
    return {kTurnCos * look.x - side * look.z, side * look.x + kTurnCos * look.z};
}

// Who would run into each other gives way to the side on which he is already.
void makeWay(Men& men) {
    constexpr float kAhead = 0.33f, kRoom = 1.1f;
    // Most pairs are far apart: who is near is told for a row of men at once.
    constexpr std::size_t kRow = 24;
    std::array<float, kRow> x{}, z{};
    std::array<std::int32_t, kRow> near{};
    for (std::size_t i = 0; i < kMen; ++i) x[i] = men[i].at.x, z[i] = men[i].at.z;
    for (std::size_t i = 0; i < kMen; ++i) {
        const float ownX = x[i], ownZ = z[i];
        std::int32_t some = 0;
        for (std::size_t j = 0; j < kRow; ++j) {
            near[j] = std::int32_t(std::abs(x[j] - ownX) <= 6.5f) & std::int32_t(std::abs(z[j] - ownZ) <= 6.5f);
            some += near[j];
        }
        for (std::size_t j = i + 1; j < kMen && some > 1; ++j) {
            if (near[j] == 0) continue;
            Man &a = men[i], &b = men[j];
            const Vec apart = a.at - b.at;
            const Vec soon = apart + (a.speed - b.speed) * kAhead;
            const float d = std::min(length(soon), length(apart));
            if (d >= kRoom) continue;
            const Vec course = unit(a.speed - b.speed, across(unit(apart)));
            const float side = cross(course, apart) < 0 ? -1.0f : 1.0f;
            const Vec push =
                (across(course) * side + unit(apart) * 0.5f) * (std::min(50 * (kRoom - d), 15.0f) * kStep / 2);
            a.speed += push;
            b.speed = b.speed - push;
        }
    }
}

}  // namespace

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

std::array<int, 2> nearestOpponents(const Men& men, int slot) {
    std::array<int, 2> near{kNobody, kNobody};
    std::array<float, 2> gaps{1e9f, 1e9f};
    const int first = (1 - sideOf(slot)) * kTeam;
    for (int i = first; i < first + kTeam - 1; ++i) {
        const float gap = distance(men[std::size_t(i)].at, men[std::size_t(slot)].at);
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

void moveMen(Men& men, float time, int ledByHand) {
    for (std::size_t i = 0; i < men.size(); ++i) {
        Man& man = men[i];
        if (int(i) == ledByHand) continue;
        const Vec way = man.aim - man.at;
        const float d = length(way);
        Vec wanted;
        if (d > 0.35f && time >= man.standsUntil) {
            const Vec ahead = way * (1 / d);
            const bool turnsRound = dot(man.look, ahead) < 0.5f;
            wanted = ahead * std::min({man.pace, man.top, 1.9f * d, turnsRound ? kBackwards : man.top});
        }
        const Vec change = wanted - man.speed;
        const float most = (length(wanted) > length(man.speed) ? kSpeedUp : kBrake) * kStep;
        const float wish = length(change);
        man.speed += wish > most ? change * (most / wish) : change;
    }
    makeWay(men);
    for (std::size_t i = 0; i < men.size(); ++i) {
        Man& man = men[i];
        if (const float v = length(man.speed); v > man.top + 0.3f) man.speed = man.speed * ((man.top + 0.3f) / v);
        man.at += man.speed * kStep;
        // Nobody leaves the pitch.
        if (std::abs(man.at.x) > kHalfLength) man.at.x = std::copysign(kHalfLength, man.at.x), man.speed.x = 0;
        if (std::abs(man.at.z) > kHalfWidth) man.at.z = std::copysign(kHalfWidth, man.at.z), man.speed.z = 0;
    }
}

void turnMen(Men& men, Vec ball) {
    for (Man& man : men) {
        const float v = length(man.speed);
        man.look = lookTowards(man.look, v > 2.6f ? man.speed * (1 / v) : unit(ball - man.at, man.look));
    }
}

}  // namespace korvale::server::match
