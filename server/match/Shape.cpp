#include "server/match/Shape.h"

#include <algorithm>
#include <utility>

namespace korvale::server::match {
namespace {

constexpr float spread[6][5] = {
    {}, {0}, {0.3f, -0.3f}, {0.8f, 0, -0.8f}, {1, 0.33f, -0.33f, -1}, {1, 0.5f, 0, -0.5f, -1}};

// A man's wish where to be, as his side sees the pitch.
struct MoveTarget {
    Vec at;
    float pace;
    bool exact = false;  // without habits
};
using MoveTargets = std::array<MoveTarget, playerSlots>;

Vec ownPlace(const MatchState& w, int slot) {
    return own(sideOf(slot), w.men[slot].at);
}

Vec ballSoon(const MatchState& w) {
    if (w.holder == nobody) return w.flight.at(w.flightFrame + frameRate / 2).at;
    return w.ball + w.men[w.holder].speed * 0.5f;
}

float stanceShift(const Teams& teams, int side) {
    const Attitude attitude = teams[side].stance;
    return attitude == Attitude::Attacking ? 3.0f : attitude == Attitude::Defending ? -3.0f : 0.0f;
}

// Between the ball and the goal, further out when the ball is far.
MoveTarget keep(const MatchState& w, int side) {
    const Vec goal{-halfLength, 0}, ball = own(side, w.seen[side]);
    const float d = distance(ball, goal);
    float out = d < 30 ? 0.6f + 0.13f * d : std::min(4.5f + 0.22f * (d - 30), 15.0f);
    const bool free = w.holder != nobody && sideOf(w.holder) != side && d < 20 && w.pressedFor == 0;
    if (free) out = std::min(out + 4, d / 2);
    const Vec place = goal + unit(ball - goal) * out;
    return {place, 1.2f + 1.5f * distance(place, ownPlace(w, keeperOf(side)))};
}

// With the ball: lines that follow it, runs to the stations, and four men into the box when it comes from the wing.
void attack(const MatchState& w, const Places& places, const Teams& teams, int side, MoveTargets& wishes) {
    const Vec real = own(side, w.ball);
    Vec b = own(side, ballSoon(w));
    const Task& task = w.task;
    if (task.side == side && !task.lastWaypointReached()) b = mix(b, task.waypoint().at, 0.55f);
    const float line = offsideLine(w, side) - 0.4f, forward = stanceShift(teams, side);

    for (const int slot : fieldOf(side)) {
        const Place& place = places[slot];
        const float x = place.line == Place::Back     ? -19 + 0.8f * b.x
                        : place.line == Place::Middle ? -5 + 0.8f * b.x
                                                      : 15 + 0.92f * b.x;
        const Vec at{std::min({x + place.deeper + forward, line, 49.0f}), 26 * place.across + 0.3f * b.z};
        wishes[slot] = {at, 3 + 1.4f * distance(at, ownPlace(w, slot))};
    }
    if (real.x > 26 && std::abs(real.z) > 11) {
        const float wing = real.z > 0 ? 1.0f : -1.0f, share = smooth((real.x - 26) / 12);
        constexpr Vec box[]{{46.5f, 2.8f}, {46, -4.5f}, {41, -0.5f}, {36, 3}};
        std::size_t sent = 0;
        for (const Place::Line group : {Place::Front, Place::Middle})
            for (const int slot : fieldOf(side)) {
                const Place& place = places[slot];
                const bool besideBall = place.across * wing > 0.7f;
                if (sent == std::size(box) || place.line != group || besideBall || slot == w.holder) continue;
                const Vec spot{std::min(box[sent].x, std::max(line, real.x)), box[sent].z * wing};
                ++sent;
                const Vec at = mix(wishes[slot].at, spot, share);
                wishes[slot] = {at, 2 + 1.2f * distance(at, ownPlace(w, slot))};
            }
    }
    if (task.side != side) return;
    for (int k = task.next; k < task.sketch.count; ++k) {
        const int runner = task.runners[k];
        if (runner < 0 || runner == w.holder || sideOf(runner) != side) continue;
        Vec at = task.sketch.waypoints[k].at;
        const bool starts = k == task.next && w.holder != nobody;
        // Behind the line he waits for the passer to have it, and comes to the line with speed.
        if (at.x > line) at.x = starts ? line : line - 6;
        wishes[runner] = {at, 2 + 1.2f * distance(at, ownPlace(w, runner)), true};
    }
}

// Attackers from the foremost on get the nearest free man of the back and middle lines.
void mark(const MatchState& w, const Places& places, int side, MoveTargets& wishes) {
    const auto placeOf = [&](int slot) { return own(side, w.men[slot].at); };
    std::array<int, teamSlots - 1> attackers{};
    std::ranges::copy(fieldOf(otherSide(side)), attackers.begin());
    std::ranges::sort(attackers, {}, [&](int slot) { return placeOf(slot).x; });
    const Vec ball = own(side, w.ball);
    std::uint32_t taken = 0;
    for (const int attacker : attackers) {
        const Vec man = placeOf(attacker);
        if (man.x > 8 || attacker == w.holder) continue;
        int best = nobody;
        float least = 11;
        for (const int slot : fieldOf(side)) {
            if (places[slot].line == Place::Front || (taken >> slot & 1) != 0) continue;
            const float d = 0.6f * distance(wishes[slot].at, man) + 0.4f * distance(placeOf(slot), man);
            if (d < least) {
                least = d;
                best = slot;
            }
        }
        if (best == nobody) continue;
        taken |= 1u << best;
        const float depth = std::clamp((man.x + 45) / 45, 0.0f, 1.0f);  // 0 in front of the goal
        const Vec post = man + unit(Vec{-halfLength, 0} - man) * mix(1.1f, 2.4f, depth) + unit(ball - man) * 0.6f;
        const float weight = mix(0.9f, 0.25f, depth);
        MoveTarget& wish = wishes[best];
        const bool keepsLine = places[best].line == Place::Back && ball.x + halfLength > 28;
        const Vec at{keepsLine ? wish.at.x : mix(wish.at.x, post.x, weight), mix(wish.at.z, post.z, weight)};
        wish = {at, 0.9f + 0.6f * distance(at, placeOf(best)) + (depth < 0.4f ? 1.5f : 0)};
    }
}

// The nearest man stands in the way, and now and then goes for the ball itself.
void chase(MatchState& w, int side, MoveTargets& wishes) {
    int& chaser = w.chaser[side];
    if (w.holder == nobody) return;
    const Vec ball = own(side, w.ball);
    int best = side * teamSlots;
    float least = 1e9f;
    for (const int slot : fieldOf(side)) {
        const Vec at = ownPlace(w, slot);
        if (w.time < w.men[slot].standsUntil) continue;
        const float d = distance(at, ball) + (at.x > ball.x ? 4.0f : 0.0f) - (slot == chaser ? 2.0f : 0.0f);
        if (d < least) {
            least = d;
            best = slot;
        }
    }
    if (std::exchange(chaser, best) != best) w.lungeUntil = 0;
    const Vec at = ownPlace(w, best);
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

void defend(MatchState& w, const Places& places, const Teams& teams, int side, MoveTargets& wishes) {
    const Vec b = own(side, w.seen[side]);
    const bool presses = w.task.sketch.press && w.task.loses && w.task.side != side;
    const float back =
        std::clamp(-20 + 0.66f * b.x, -46.0f, -8.0f) + stanceShift(teams, side) + (presses ? 4.0f : 0.0f);
    const float middle = back + std::clamp(10.2f + 0.1f * b.x, 6.0f, 10.2f) + (presses ? 5.0f : 0.0f);
    const float width = mix(15.0f, 20.0f, smooth((b.x + 45) / 40));
    for (const int slot : fieldOf(side)) {
        const Place& place = places[slot];
        const float x = place.line == Place::Back ? back : place.line == Place::Middle ? middle : middle + 9;
        const Vec at{std::max(x + place.deeper / 2, -49.0f),
                     std::clamp(width * place.across + 0.5f * b.z, -31.0f, 31.0f)};
        wishes[slot] = {at, 1.4f + 0.9f * distance(at, ownPlace(w, slot))};
    }
    mark(w, places, side, wishes);
    chase(w, side, wishes);
}

constexpr int littleLater = 24;  // frames

// The first frame at which a man gets to the free ball, and where he runs for it. `rank` orders the men.
struct Meeting {
    int rank = Flight::never;
    Vec aim{};
};

// Looks no further than at `latest`, the rank of somebody who is there before him.
Meeting meetingOf(const MatchState& w, int slot, int last, int latest, float fastest) {
    const Man& man = w.men[slot];
    const int side = sideOf(slot);
    const bool keeper = isKeeper(slot), receives = slot == w.receiver;
    const float lag = (receives                         ? 0
                       : side == w.side || w.task.loses ? 0.15f
                                                        : 0.3f) +
                      std::max(0.0f, man.blindUntil - w.time);
    const float closes =
        0.999f / ((man.top + fastest) * stepTime);  // steps that each metre between them takes at least
    for (int f = w.flightFrame + framesAStep; f <= last; f += framesAStep) {
        const int rank = receives ? f - 9 : f;  // 0.3 in hand
        if (rank >= latest) break;
        const Flight::Spot& spot = w.flight.at(f);
        const float t = float(f - w.flightFrame) * frameTime;
        if (t > 3.5f && !receives) break;
        const float gap = distance(spot.at, man.at) - man.top * (t - lag) - 0.75f;
        if (gap > 0) {
            f += framesAStep * int(gap * closes);  // so long nothing can close it
            continue;
        }
        const bool inBox = keeper && own(side, spot.at).x < -areaLine && std::abs(spot.at.z) < 20;
        if (spot.height > (inBox ? keeperReach : 1.3f) || (keeper && !inBox)) continue;
        const float his = timeTo(man, spot.at, lag);
        if (his > t) continue;
        // Who has no time to spare runs through the place and doesn't slow down before it.
        const float through = his + 0.3f > t ? 3.0f : 0.0f;
        return {rank, spot.at + unit(spot.at - man.at, {}) * through};
    }
    return {};
}

// Each side's first man who can get to a free ball goes there; the second side's too when he comes little later.
void meetBall(MatchState& w) {
    w.interceptors = 0;
    w.missed = w.uncontested = false;
    if (w.holder != nobody || w.shot) return;
    std::array<int, 2> first{nobody, nobody}, at{Flight::never, Flight::never};
    const int last = std::min({Flight::framesAhead - 1, w.flight.out - 1, w.flight.goal - 1});
    const float fastest = w.flight.speedAt(w.flightFrame) + 1;  // from here on
    // Who gets there soonest is asked first, as the others needn't look further then.
    for (int i = -1; i < playerSlots; ++i) {
        const int slot = i < 0 ? w.receiver : (w.side * teamSlots + i) % playerSlots;
        if (slot == nobody || slot == w.kicker || (i >= 0 && slot == w.receiver)) continue;
        const int side = sideOf(slot);
        if (w.time < w.men[slot].standsUntil) continue;
        const int latest = side == w.side ? at[side] : std::min(at[side], at[w.side] + littleLater + 1);
        const Meeting meeting = meetingOf(w, slot, last, latest, fastest);
        if (meeting.rank == Flight::never) continue;
        at[side] = meeting.rank;
        first[side] = slot;
        w.men[slot].aim = meeting.aim;
    }
    w.missed = first[w.side] == nobody;
    w.uncontested = first[otherSide(w.side)] == nobody;
    if (w.missed && w.receiver != nobody) {
        first[w.side] = w.receiver;  // he runs after it
        at[w.side] = last;
        w.men[w.receiver].aim = w.flight.at(std::max(last, 0)).at;
    }
    const int soonest = std::min(at[0], at[1]);
    for (const int side : {homeSide, awaySide})
        if (first[side] != nobody && at[side] <= soonest + littleLater) {
            w.interceptors |= 1u << first[side];
            w.men[first[side]].pace = 9;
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
        const int formation = teams[side].formation;
        int slot = side * teamSlots;
        const std::pair<Place::Line, int> lines[]{
            {Place::Front, formation % 10}, {Place::Middle, formation / 10 % 10}, {Place::Back, formation / 100}};
        for (const auto& [line, count] : lines)
            for (int i = 0; i < count && slot < keeperOf(side); ++i)
                places[slot++] = {line, spread[std::clamp(count, 1, 5)][i], 0};
        places[keeperOf(side)].line = Place::Keeper;
        // Some midfielders stand before the back line, others behind the front.
        const auto move = [&](int place, float deeper) { places[side * teamSlots + place].deeper = deeper; };
        if (formation == 343) move(4, -5), move(5, -5);
        if (formation == 352) move(3, -5), move(4, 6), move(5, -5);
        if (formation == 451) move(2, -5), move(3, 6), move(4, -5);
        if (formation == 433) move(4, 6);
    }
    return places;
}

float offsideLine(const MatchState& w, int side) {
    float first = -100, second = -100;
    for (const int slot : slotsOf(otherSide(side))) {
        const float x = own(side, w.men[slot].at).x;
        if (x > first) {
            second = first;
            first = x;
        } else if (x > second) {
            second = x;
        }
    }
    return std::max({second, own(side, w.ball).x, 0.0f});
}

void nameRunners(MatchState& w, const Places& places) {
    Task& task = w.task;
    int before = w.holder;
    for (int k = task.next; k < task.sketch.count; ++k) {
        const Waypoint& waypoint = task.sketch.waypoints[k];
        std::int8_t& runner = task.runners[k];
        if (waypoint.way == Way::Carry) {
            runner = std::int8_t(before);
            continue;
        }
        float least = 1e9f;
        for (const int slot : fieldOf(task.side)) {
            if (slot == before) continue;
            const Man& man = w.men[slot];
            const Place& place = places[slot];
            const Vec at = own(task.side, man.at);
            const bool backInFront = place.line == Place::Back && waypoint.at.x > at.x + 5;
            const bool forwardBehind = place.line == Place::Front && waypoint.at.x < at.x - 5;
            const float cost = distance(at, waypoint.at) / 7 + 1.3f * std::abs(place.across - waypoint.at.z / 26) +
                               man.keenness + (backInFront ? 3.4f : 0) + (forwardBehind ? 3.0f : 0) +
                               (place.line == Place::Middle && waypoint.at.x > 30 ? 0.4f : 0);
            if (cost < least) {
                least = cost;
                runner = std::int8_t(slot);
            }
        }
        before = runner;
    }
}

void updateMoveTargets(MatchState& w, const Places& places, const Teams& teams) {
    const Vec ball = w.ball;
    for (Vec& seen : w.seen) seen = mix(seen, ball, 0.35f);
    MoveTargets wishes;
    for (const int side : {homeSide, awaySide}) {
        if (side == w.side)
            attack(w, places, teams, side, wishes);
        else
            defend(w, places, teams, side, wishes);
        wishes[keeperOf(side)] = keep(w, side);
        for (const int slot : slotsOf(side)) {
            Man& man = w.men[slot];
            if (w.time < man.blindUntil) continue;
            const MoveTarget& wish = wishes[slot];
            const bool exact = wish.exact || isKeeper(slot) || slot == w.chaser[side];
            const Vec at = own(side, wish.at) + (exact ? Vec{} : man.habit);
            man.aim = exact ? at : mix(man.aim, at, man.attention);
            man.pace = wish.pace;
        }
    }
    // A pass to feet is agreed upon while the leg swings back.
    if (w.kicks && w.choice.kind == Choice::Pass && w.choice.toFeet) {
        w.men[w.choice.to].aim = w.choice.target;
        w.men[w.choice.to].pace = 5;
    }
    meetBall(w);
    keepInside(w.men);
}

}  // namespace korvale::server::match
