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
    for (std::size_t i = 0; i < men.size(); ++i)
        for (std::size_t j = i + 1; j < men.size(); ++j) {
            Man &a = men[i], &b = men[j];
            const Vec apart = a.at - b.at;
            if (std::abs(apart.x) > 7 || std::abs(apart.z) > 7) continue;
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
        const Vec before = man.at;
        man.at += man.speed * kStep;
        if (std::abs(man.at.x) > kHalfLength + 1 && std::abs(man.at.x) > std::abs(before.x)) man.at.x = before.x;
        if (std::abs(man.at.z) > kHalfWidth + 1 && std::abs(man.at.z) > std::abs(before.z)) man.at.z = before.z;
    }
}

void turnMen(Men& men, Vec ball) {
    for (Man& man : men) {
        const float v = length(man.speed);
        man.look = lookTowards(man.look, v > 2.6f ? man.speed * (1 / v) : unit(ball - man.at, man.look));
    }
}

}  // namespace korvale::server::match
