#include "server/match/Shape.h"

#include <algorithm>
#include <span>

namespace korvale::server::match {
namespace {

constexpr float spread[6][5] = {
    {}, {0}, {0.3f, -0.3f}, {0.8f, 0, -0.8f}, {1, 0.33f, -0.33f, -1}, {1, 0.5f, 0, -0.5f, -1}};

struct Wish {
    Vec at;
    float pace;
    bool exact = false;  // without habits
};
using Wishes = std::array<Wish, teamSize>;

Vec ballSoon(const World& w) {
    if (w.holder == nobody) return w.flight.at(w.flown + frameRate / 2).at;
    return w.ball + w.men[std::size_t(w.holder)].speed * 0.5f;
}

float towardsBall(const Teams& teams, int side) {
    const Attitude attitude = teams[std::size_t(side)].stance;
    return attitude == Attitude::Attacking ? 3.0f : attitude == Attitude::Defending ? -3.0f : 0.0f;
}

// Between the ball and the goal, further out when the ball is far.
Wish keep(const World& w, int side) {
    const Vec goal{-halfLength, 0}, ball = own(side, w.seen[std::size_t(side)]);
    const float d = distance(ball, goal);
    float out = d < 30 ? 0.6f + 0.13f * d : std::min(4.5f + 0.22f * (d - 30), 15.0f);
    const bool free = w.holder != nobody && sideOf(w.holder) != side && d < 20 && w.pressedFor == 0;
    if (free) out = std::min(out + 4, d / 2);
    const Vec place = goal + unit(ball - goal) * out;
    return {place, 1.2f + 1.5f * distance(place, own(side, w.men[std::size_t(side * teamSize + 10)].at))};
}

// With the ball: lines that follow it, runs to the stations, and four men into the box when it comes from the wing.
void attack(const World& w, const Places& places, const Teams& teams, int side, Wishes& wishes) {
    const std::size_t first = std::size_t(side * teamSize);
    const Vec real = own(side, w.ball);
    Vec b = own(side, ballSoon(w));
    const Task& task = w.task;
    if (task.side == side && !task.lastStationReached())
        b = mix(b, task.sketch.stations[std::size_t(task.next)].at, 0.55f);
    const float line = offsideLine(w, side) - 0.4f, forward = towardsBall(teams, side);

    for (std::size_t i = 0; i < 10; ++i) {
        const Place& place = places[first + i];
        const float x = place.line == Place::Back     ? -22 + 0.52f * b.x
                        : place.line == Place::Middle ? -5 + 0.74f * b.x
                                                      : 15 + 0.74f * b.x;
        const Vec at{std::min({x + place.deeper + forward, line, 49.0f}), 26 * place.across + 0.2f * b.z};
        wishes[i] = {at, 1.4f + 0.62f * distance(at, own(side, w.men[first + i].at))};
    }
    if (real.x > 26 && std::abs(real.z) > 11) {
        const float wing = real.z > 0 ? 1.0f : -1.0f, share = smooth((real.x - 26) / 12);
        constexpr Vec box[4]{{46.5f, 2.8f}, {46, -4.5f}, {41, -0.5f}, {36, 3}};
        int sent = 0;
        for (const Place::Line group : {Place::Front, Place::Middle})
            for (std::size_t i = 0; i < 10 && sent < 4; ++i) {
                const Place& place = places[first + i];
                const bool besideBall = place.across * wing > 0.7f;
                if (place.line != group || besideBall || int(first + i) == w.holder) continue;
                const Vec spot{std::min(box[sent].x, std::max(line, real.x)), box[sent].z * wing};
                ++sent;
                const Vec at = mix(wishes[i].at, spot, share);
                wishes[i] = {at, 2 + 1.2f * distance(at, own(side, w.men[first + i].at))};
            }
    }
    if (task.side != side) return;
    for (int k = task.next; k < task.sketch.count; ++k) {
        const int runner = task.runners[std::size_t(k)];
        if (runner < 0 || runner == w.holder || sideOf(runner) != side) continue;
        Vec at = task.sketch.stations[std::size_t(k)].at;
        const bool starts = k == task.next && w.holder != nobody;
        // Behind the line he waits for the passer to have it, and comes to the line with speed.
        if (at.x > line) at.x = starts ? line : line - 6;
        const std::size_t i = std::size_t(runner) - first;
        wishes[i] = {at, 2 + 1.2f * distance(at, own(side, w.men[std::size_t(runner)].at)), true};
    }
}

// Attackers from the foremost on get the nearest free man of the back and middle lines.
void mark(const World& w, const Places& places, int side, Wishes& wishes) {
    const std::size_t first = std::size_t(side * teamSize), others = std::size_t((1 - side) * teamSize);
    std::array<std::size_t, 10> attackers{};
    for (std::size_t i = 0; i < 10; ++i) attackers[i] = i;
    const auto placeOf = [&](std::size_t i) { return own(side, w.men[others + i].at); };
    std::ranges::sort(attackers, {}, [&](std::size_t i) { return placeOf(i).x; });
    const Vec ball = own(side, w.ball);
    std::uint32_t taken = 0;
    for (const std::size_t i : attackers) {
        const Vec man = placeOf(i);
        if (man.x > 8 || int(others + i) == w.holder) continue;
        std::size_t best = 10;
        float least = 11;
        for (std::size_t j = 0; j < 10; ++j) {
            if (places[first + j].line == Place::Front || (taken >> j & 1) != 0) continue;
            const float d = 0.6f * distance(wishes[j].at, man) + 0.4f * distance(own(side, w.men[first + j].at), man);
            if (d < least) {
                least = d;
                best = j;
            }
        }
        if (best == 10) continue;
        taken |= 1u << best;
        const float depth = std::clamp((man.x + 45) / 45, 0.0f, 1.0f);  // 0 in front of the goal
        const Vec post = man + unit(Vec{-halfLength, 0} - man) * mix(1.1f, 2.4f, depth) + unit(ball - man) * 0.6f;
        const float weight = mix(0.9f, 0.25f, depth);
        Wish& wish = wishes[best];
        const bool keepsLine = places[first + best].line == Place::Back && ball.x + halfLength > 28;
        const Vec at{keepsLine ? wish.at.x : mix(wish.at.x, post.x, weight), mix(wish.at.z, post.z, weight)};
        wish = {at, 0.9f + 0.6f * distance(at, own(side, w.men[first + best].at)) + (depth < 0.4f ? 1.5f : 0)};
    }
}

// The nearest man stands in the way, and now and then goes for the ball itself.
void chase(World& w, int side, Wishes& wishes) {
    int& chaser = w.chaser[std::size_t(side)];
    if (w.holder == nobody) return;
    const std::size_t first = std::size_t(side * teamSize);
    const Vec ball = own(side, w.ball);
    std::size_t best = 0;
    float least = 1e9f;
    for (std::size_t i = 0; i < 10; ++i) {
        const Man& man = w.men[first + i];
        const Vec at = own(side, man.at);
        if (w.time < man.standsUntil) continue;
        const float d = distance(at, ball) + (at.x > ball.x ? 4.0f : 0.0f) - (int(first + i) == chaser ? 2.0f : 0.0f);
        if (d < least) {
            least = d;
            best = i;
        }
    }
    if (chaser != int(first + best)) w.lungeUntil = 0;
    chaser = int(first + best);
    const Vec at = own(side, w.men[first + best].at);
    const float d = distance(at, ball);
    const Vec goalSide = ball + unit(Vec{-halfLength, 0} - ball) * 1.9f;
    const bool presses = w.task.sketch.press && w.task.loses;
    if (ball.x > 9 && d > 6 && !presses) {
        wishes[best].at = mix(wishes[best].at, goalSide, 0.3f);
        return;
    }
    if (d < 2.8f && w.time > w.lungeUntil && w.dice.chance(presses ? 0.3f : 0.09f)) w.lungeUntil = w.time + 1;
    const Vec to = w.time < w.lungeUntil ? ball : goalSide;
    wishes[best] = {to, 3.9f + 0.6f * distance(to, at) + (presses ? 1.5f : 0)};
}

void defend(World& w, const Places& places, const Teams& teams, int side, Wishes& wishes) {
    const std::size_t first = std::size_t(side * teamSize);
    const Vec b = own(side, w.seen[std::size_t(side)]);
    const bool presses = w.task.sketch.press && w.task.loses && w.task.side != side;
    const float back =
        std::clamp(-18 + 0.56f * b.x, -46.0f, -8.0f) + towardsBall(teams, side) + (presses ? 4.0f : 0.0f);
    const float middle = back + std::clamp(12 + 0.1f * b.x, 7.0f, 12.0f) + (presses ? 5.0f : 0.0f);
    const float width = mix(15.0f, 20.0f, smooth((b.x + 45) / 40));
    for (std::size_t i = 0; i < 10; ++i) {
        const Place& place = places[first + i];
        const float x = place.line == Place::Back ? back : place.line == Place::Middle ? middle : middle + 9;
        const Vec at{std::max(x + place.deeper / 2, -49.0f),
                     std::clamp(width * place.across + 0.5f * b.z, -31.0f, 31.0f)};
        wishes[i] = {at, 0.9f + 0.6f * distance(at, own(side, w.men[first + i].at))};
    }
    mark(w, places, side, wishes);
    chase(w, side, wishes);
}

constexpr int littleLater = 24;  // frames

// Each side's first man who can get to a free ball goes there; the second side's too when he comes little later.
void meetBall(World& w) {
    w.comers = 0;
    w.missed = false;
    if (w.holder != nobody || w.shot) return;
    std::array<int, 2> first{nobody, nobody}, at{Flight::never, Flight::never};
    const int stepTime = 2, last = std::min({Flight::framesAhead - 1, w.flight.out - 1, w.flight.goal - 1});
    // Who gets there soonest is asked first, as the others needn't look further then.
    for (int i = -1; i < menCount; ++i) {
        const int slot = i < 0 ? w.receiver : (w.side * teamSize + i) % menCount;
        if (slot == nobody || slot == w.kicker || (i >= 0 && slot == w.receiver)) continue;
        const Man& man = w.men[std::size_t(slot)];
        const int side = sideOf(slot);
        const bool keeper = slot % teamSize == 10, receives = slot == w.receiver;
        if (w.time < man.standsUntil) continue;
        const int latest = side == w.side ? at[std::size_t(side)]
                                          : std::min(at[std::size_t(side)], at[std::size_t(w.side)] + littleLater + 1);
        const float lag = (receives                         ? 0
                           : side == w.side || w.task.loses ? 0.15f
                                                            : 0.3f) +
                          std::max(0.0f, man.blindUntil - w.time);
        for (int f = w.flown + stepTime; f <= last; f += stepTime) {
            const int rank = receives ? f - 9 : f;  // 0.3 in hand
            if (rank >= latest) break;
            const Flight::Spot& spot = w.flight.at(f);
            const float t = float(f - w.flown) * frameTime;
            if (t > 3 + 0.5f && slot != w.receiver) break;
            const bool inBox = keeper && own(side, spot.at).x < -36 && std::abs(spot.at.z) < 20;
            if (spot.height > (inBox ? 2.4f : 1.3f) || (keeper && !inBox)) continue;
            const float far = man.top * (t - lag) + 0.75f;
            if (const Vec way = spot.at - man.at; far < 0 || dot(way, way) > far * far) continue;
            const float his = timeTo(man, spot.at, lag);
            if (his > t) continue;
            at[std::size_t(side)] = rank;
            first[std::size_t(side)] = slot;
            // Who has no time to spare runs through the place and doesn't slow down before it.
            const float through = his + 0.3f > t ? 3.0f : 0.0f;
            w.men[std::size_t(slot)].aim = spot.at + unit(spot.at - man.at, {}) * through;
            break;
        }
    }
    w.missed = first[std::size_t(w.side)] == nobody;
    if (w.missed && w.receiver != nobody) {
        first[std::size_t(w.side)] = w.receiver;  // he runs after it
        at[std::size_t(w.side)] = last;
        w.men[std::size_t(w.receiver)].aim = w.flight.at(std::max(last, 0)).at;
    }
    const int soonest = std::min(at[0], at[1]);
    for (const std::size_t side : {0u, 1u})
        if (first[side] != nobody && at[side] <= soonest + littleLater) {
            w.comers |= 1u << first[side];
            w.men[std::size_t(first[side])].pace = 9;
        }
}

void keepInside(Men& men) {
    for (Man& man : men)
        man.aim = {std::clamp(man.aim.x, -halfLength + 0.6f, halfLength - 0.6f),
                   std::clamp(man.aim.z, -halfWidth + 0.6f, halfWidth - 0.6f)};
}

}  // namespace

Places placesOf(const Teams& teams) {
    Places places;
    for (const int side : {homeSide, awaySide}) {
        const int formation = teams[std::size_t(side)].formation;
        std::size_t slot = std::size_t(side * teamSize);
        const std::pair<Place::Line, int> lines[]{
            {Place::Front, formation % 10}, {Place::Middle, formation / 10 % 10}, {Place::Back, formation / 100}};
        for (const auto& [line, count] : lines)
            for (int i = 0; i < count && slot < std::size_t(side * teamSize + 10); ++i)
                places[slot++] = {line, spread[std::clamp(count, 1, 5)][i], 0};
        places[std::size_t(side * teamSize + 10)].line = Place::Keeper;
        // Some midfielders stand before the back line, others behind the front.
        const auto move = [&](int place, float deeper) {
            places[std::size_t(side * teamSize + place)].deeper = deeper;
        };
        if (formation == 343) move(4, -5), move(5, -5);
        if (formation == 352) move(3, -5), move(4, 6), move(5, -5);
        if (formation == 451) move(2, -5), move(3, 6), move(4, -5);
        if (formation == 433) move(4, 6);
    }
    return places;
}

float offsideLine(const World& w, int side) {
    float first = -100, second = -100;
    for (std::size_t i = 0; i < teamSize; ++i) {
        const float x = own(side, w.men[std::size_t((1 - side) * teamSize) + i].at).x;
        if (x > first) {
            second = first;
            first = x;
        } else if (x > second) {
            second = x;
        }
    }
    return std::max({second, own(side, w.ball).x, 0.0f});
}

void nameRunners(World& w, const Places& places) {
    Task& task = w.task;
    int before = w.holder;
    for (int k = task.next; k < task.sketch.count; ++k) {
        const Station& station = task.sketch.stations[std::size_t(k)];
        std::int8_t& runner = task.runners[std::size_t(k)];
        if (station.way == Way::Carry) {
            runner = std::int8_t(before);
            continue;
        }
        float least = 1e9f;
        for (int slot = task.side * teamSize; slot < task.side * teamSize + 10; ++slot) {
            if (slot == before) continue;
            const Man& man = w.men[std::size_t(slot)];
            const Place& place = places[std::size_t(slot)];
            const bool backInFront = place.line == Place::Back && station.at.x > own(task.side, man.at).x + 5;
            const bool forwardBehind = place.line == Place::Front && station.at.x < own(task.side, man.at).x - 5;
            const float cost = distance(own(task.side, man.at), station.at) / 7 +
                               1.3f * std::abs(place.across - station.at.z / 26) + man.keenness +
                               (backInFront ? 3.4f : 0) + (forwardBehind ? 3.0f : 0) +
                               (place.line == Place::Middle && station.at.x > 30 ? 0.4f : 0);
            if (cost < least) {
                least = cost;
                runner = std::int8_t(slot);
            }
        }
        before = runner;
    }
}

void renewWishes(World& w, const Places& places, const Teams& teams) {
    const Vec ball = w.ball;
    for (Vec& seen : w.seen) seen = mix(seen, ball, 0.26f);
    for (const int side : {homeSide, awaySide}) {
        Wishes wishes;
        if (side == w.side)
            attack(w, places, teams, side, wishes);
        else
            defend(w, places, teams, side, wishes);
        wishes[10] = keep(w, side);
        for (std::size_t i = 0; i < teamSize; ++i) {
            const std::size_t slot = std::size_t(side * teamSize) + i;
            Man& man = w.men[slot];
            if (w.time < man.blindUntil) continue;
            const bool exact = wishes[i].exact || i == 10 || int(slot) == w.chaser[std::size_t(side)];
            const Vec at = own(side, wishes[i].at) + (exact ? Vec{} : man.habit);
            man.aim = exact ? at : mix(man.aim, at, man.attention);
            man.pace = wishes[i].pace;
        }
    }
    // A pass to feet is agreed upon while the leg swings back.
    if (w.kicks && w.choice.kind == Choice::Pass && w.choice.toFeet) {
        w.men[std::size_t(w.choice.to)].aim = w.choice.target;
        w.men[std::size_t(w.choice.to)].pace = 5;
    }
    meetBall(w);
    keepInside(w.men);
}

}  // namespace korvale::server::match
