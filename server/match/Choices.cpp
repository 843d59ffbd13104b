#include "server/match/Choices.h"

#include "server/match/Shape.h"

#include <algorithm>

namespace korvale::server::match {
namespace {

constexpr float noticeTime = 0.7f, firmest = 12;
constexpr float longBall = 29;  // metres at least

// Everybody's places as they will be when the ball leaves.
struct Outlook {
    Men men;
    Vec ball;
    int side, holder;
    float wait;
    std::array<float, playerSlots> late{};  // how long opponents don't see it

    Outlook(const MatchState& w, float delay)
        : men(w.men), ball(w.ball), side(sideOf(w.holder)), holder(w.holder), wait(delay) {
        for (Man& man : men) man.at += man.speed * (delay * 0.8f);
        if (delay > 0) ball += w.men[w.holder].speed * delay;
    }
    const Man& man(int slot) const { return men[slot]; }
    // The decisive pass: those who should watch its receiver see him late.
    void surprise(int receiver) {
        const std::array<int, 2> near = nearestOpponents(men, receiver);
        late[near[0]] = firstBlind;
        late[near[1]] = secondBlind;
    }
    float lagOf(int opponent) const { return noticeTime + late[opponent]; }
    auto opponents() const { return slotsOf(otherSide(side)); }

    // Whether somebody has only to stretch out a leg.
    bool isBarred(Vec to) const {
        const Vec way = to - ball;
        const float l = dot(way, way);
        for (const int i : opponents()) {
            const Vec apart = man(i).at - ball;
            const float part = dot(apart, way) / l;
            if (part > 0 && part < 0.6f && std::abs(cross(way, apart)) < 0.6f * std::sqrt(l)) return true;
        }
        return false;
    }

    // The smallest lead of the ball over an opponent who could get at it, as far as it matters: at a place, or on its
    // way there.
    float leadAt(Vec to, float time, float least = 2) const {
        constexpr float quickest = 8.7f;
        for (const int i : opponents()) {
            const Vec way = to - man(i).at;
            const float far = quickest * (time + least - lagOf(i)) + 0.7f;
            if (far > 0 && dot(way, way) < far * far) least = std::min(least, timeTo(man(i), to, lagOf(i)) - time);
        }
        return least;
    }
    float leadAlong(Vec to, float time) const {
        float least = 2;
        for (const float q : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f})
            least = leadAt(mix(ball, to, q), time * q * (0.84f + 0.16f * q), least);
        return least;
    }
    float nearest(Vec place) const {
        float least = 100;
        for (const int i : opponents()) least = std::min(least, distance(man(i).at, place));
        return least;
    }
};

float chanceOnGround(float lead) {
    return 1 / (1 + std::exp(-4 * (lead + 0.32f)));
}
float chanceInAir(float lead) {
    return 1 / (1 + std::exp(-5 * lead));
}

bool inPitch(Vec place, float margin) {
    return std::abs(place.x) < halfLength - margin && std::abs(place.z) < halfWidth - margin;
}

// Along the ground to a place, for a man who is there or gets there; the chance that it arrives goes into the score.
Choice alongGround(const Outlook& o, int to, Vec target, float arrival, bool run) {
    Choice pass{.kind = Choice::Pass, .to = to, .target = target, .arrival = arrival};
    if (o.isBarred(target)) return pass;
    const float speed = groundSpeed(distance(o.ball, target), arrival);
    const float time = groundTime(speed, arrival), his = timeTo(o.man(to), target, 0);
    pass.score = chanceOnGround(o.leadAlong(target, time)) * std::exp(-2.5f * std::max(0.0f, his - time));
    pass.toFeet = !run;
    if (run) pass.score *= std::exp(-0.9f * std::max(0.0f, time - his));
    return pass;
}

Choice throughAir(const Outlook& o, int to, Vec target, bool cross) {
    const float d = distance(o.ball, target), his = timeTo(o.man(to), target, 0);
    const float time = std::clamp(his, d / 26 + (cross ? 0.45f : 0.7f), d / 13 + 0.9f);
    Choice pass{.kind = Choice::Pass, .to = to, .target = target, .time = time, .height = cross ? 1.95f : 0.9f};
    pass.score = chanceInAir(o.leadAt(target, time)) * std::exp(-2.5f * std::max(0.0f, his - time)) *
                 std::exp(-0.9f * std::max(0.0f, time - his));
    return pass;
}

Vec feetOf(const Outlook& o, int to) {
    const Man& man = o.man(to);
    return man.at + man.speed * std::min(0.7f, distance(o.ball, man.at) / 18);
}

float feetSpeed(float distance) {
    return std::clamp(6 + 0.27f * distance, 7.5f, 12.0f);
}

// The least opening between the posts for a shot; who is in a hurry takes a smaller one than he would like.
float shotFrom(const Task& task, bool hurries) {
    constexpr float enough = 0.2f;
    return hurries ? std::min(task.sketch.shotFrom, enough) : task.sketch.shotFrom;
}

// How long the rest of the sketch takes at least, from a station on and with the ball there.
float timeLeftToPlay(const Task& task, int next, Vec at) {
    float time = 0;
    for (int k = next; k < task.sketch.count; ++k) {
        const Waypoint& waypoint = task.sketch.waypoints[k];
        const float d = std::max(0.0f, distance(at, waypoint.at) - 9);
        time += waypoint.way == Way::Carry ? d / 7.5f : d / 17 + 0.4f;
        at = waypoint.at;
    }
    // And the way to where the posts stand far enough apart.
    const float angle = std::pow(shotFrom(task, true), 1 / 2.4f), near = goalHalfWidth / std::tan(angle / 2);
    return time + std::max(0.0f, distance(at, {halfLength, 0}) - near - 1) / 7.5f;
}

// Whether the rest of the sketch can still follow a pass.
bool leavesTime(const MatchState& w, const Outlook& o, const Choice& pass) {
    if (w.task.loses) return true;
    const float speed = pass.time > 0 ? 0 : groundSpeed(distance(o.ball, pass.target), pass.arrival);
    const float arrives = w.time + o.wait + (pass.time > 0 ? pass.time : groundTime(speed, pass.arrival));
    return arrives + timeLeftToPlay(w.task, w.task.next + (pass.onward ? 1 : 0), own(o.side, pass.target)) + 0.2f <=
           w.task.to;
}

// To the man of the next station.
void passOnward(MatchState& w, Outlook o, Choices& choices) {
    const Task& task = w.task;
    const Waypoint& waypoint = task.waypoint();
    const int to = task.runners[task.next];
    if (waypoint.way == Way::Carry || to < 0 || to == w.holder) return;
    const Vec place = own(o.side, waypoint.at), now = o.man(to).at;
    const auto add = [&](Choice pass, float more) {
        if (pass.score < 0.4f || !inPitch(pass.target, 1.5f)) return;
        pass.score += more;
        pass.onward = true;
        if (leavesTime(w, o, pass)) choices.add(pass);
    };
    if (waypoint.way == Way::Feet) {
        const Vec feet = feetOf(o, to);
        const float d = distance(feet, place);
        for (const float nearer : {0.0f, 4.5f, 9.0f}) {
            const Vec target = d > 0.1f ? mix(feet, place, std::min(1.0f, nearer / d)) : feet;
            add(alongGround(o, to, target, feetSpeed(distance(o.ball, target)), false), 0.25f);
            if (nearer >= d) break;
        }
        if (distance(o.ball, feet) > 14) add(throughAir(o, to, feet, false), 0.12f);
        return;
    }
    o.surprise(to);
    const bool cross = waypoint.way == Way::Cross;
    for (const float part : {0.25f, 0.45f, 0.65f, 0.85f, 1.05f, 1.25f}) {
        const Vec target = mix(now, place, part) + Vec{w.dice.about(1.5f), w.dice.about(1.5f)};
        const float x = own(o.side, target).x, bonus = cross ? 0.03f * (x - 40) : 0.016f * (x - 30);
        if (cross) {
            add(throughAir(o, to, target, true), bonus + 0.25f);
            if (own(o.side, o.ball).x > 32) add(alongGround(o, to, target, 12, true), bonus + 0.25f);
            continue;
        }
        if (waypoint.way == Way::Run) {
            // As firm as the runner can still meet it.
            const float his = timeTo(o.man(to), target, 0), d = distance(o.ball, target);
            float arrival = firmest;
            while (arrival > 4 && groundTime(groundSpeed(d, arrival), arrival) < his) arrival -= 2;
            add(alongGround(o, to, target, arrival, true), bonus + 0.25f);
        }
        if (waypoint.way == Way::Over && distance(o.ball, target) > longBall)
            add(throughAir(o, to, target, false), bonus + 0.25f);
    }
}

void carry(MatchState& w, const Outlook& o, Vec wanted, float bonus, bool waits, Choices& choices) {
    const Man& man = w.men[w.holder];
    Choice best{.kind = Choice::Carry, .score = -100};
    for (const float angle : {0.0f, -0.5f, 0.5f, -1.0f, 1.0f, -1.5f, 1.5f}) {
        const Vec way = turned(wanted, angle), ahead = man.at + way * 5;
        if (!inPitch(ahead, 1)) continue;
        float room = 12;
        for (const int i : o.opponents())
            if (const Vec to = w.men[i].at - man.at; dot(to, way) > 0)
                room = std::min(room, distance(w.men[i].at, ahead));
        const float score = 0.2f * std::cos(angle) + 0.3f / (1 + std::exp(-2.2f * (room - 1.8f)));
        if (score <= best.score) continue;
        best.score = score;
        best.target = way;
        best.pace = std::min({3.2f + 0.9f * room, 0.95f * man.top, waits ? 5.5f : 9.0f});
    }
    best.score += bonus;
    if (best.score > -50) choices.add(best);
}

}  // namespace

void Choices::add(const Choice& choice) {
    int at = count < maxChoices ? count++ : maxChoices;
    while (at > 0 && list[at - 1].score < choice.score) {
        if (at < maxChoices) list[at] = list[at - 1];
        --at;
    }
    if (at < maxChoices) list[at] = choice;
}

namespace {

// Between the posts, as what makes a chance of it.
float opening(int side, Vec from) {
    const Vec at = own(side, from);
    const Vec left = Vec{halfLength, goalHalfWidth} - at, right = Vec{halfLength, -goalHalfWidth} - at;
    const float angle = std::abs(std::atan2(cross(right, left), dot(right, left)));
    return at.x >= halfLength ? 0 : std::pow(angle, 2.4f);
}

// To anybody else, when it gets tight: the best pass along the ground, wherever it leads.
void passInNeed(MatchState& w, const Outlook& o, float held, float pressure, Choices& choices) {
    const Task& task = w.task;
    const int side = task.side;
    const bool onward = !task.lastWaypointReached(), shoots = !onward && !task.loses;
    Choice best{.score = -100};
    for (const int to : slotsOf(side)) {
        const float d = distance(o.ball, o.man(to).at);
        if (to == w.holder || d < 6 || d > 30 || (onward && to == task.runners[task.next])) continue;
        if (isKeeper(to) && d > 22) continue;
        const Vec feet = feetOf(o, to);
        Choice pass = alongGround(o, to, feet, feetSpeed(d), false);
        if (pass.score < 0.6f) continue;
        const float gain = own(side, feet).x - own(side, o.ball).x;
        pass.score += shoots && w.time + 1 > task.from
                          ? -0.7f + 1.5f * (opening(side, feet) - opening(side, w.ball))
                          : -0.75f + 0.008f * gain + 0.4f * std::max(0.0f, held - 0.4f) + (pressure < 2 ? 0.15f : 0);
        if (pass.score > best.score && leavesTime(w, o, pass)) best = pass;
    }
    if (best.score > -50) choices.add(best);
}

}  // namespace

Choices considerAttack(MatchState& w, bool firstTime) {
    Choices choices;
    const Task& task = w.task;
    const int side = task.side;
    const Man& man = w.men[w.holder];
    const bool onward = !task.lastWaypointReached(), shoots = !onward && !task.loses;
    if (!task.loses && w.time + timeLeftToPlay(task, task.next, own(side, w.ball)) + 0.2f > task.to) return choices;

    const float wait = firstTime ? 0 : 0.27f;
    const Outlook o(w, wait);
    const float pressure = o.nearest(w.ball), held = w.time - w.heldSince;
    const float c = opening(side, w.ball);

    const bool hurries = held > 0.8f || w.time + 1 > task.to;
    if (shoots && c >= shotFrom(task, hurries) && w.time + wait >= task.from && w.time + wait <= task.to) {
        Choice shot{.kind = Choice::Shot, .score = 3 * c, .firstTime = firstTime};
        shot.score += (firstTime ? 0.3f : 0) + (pressure < 2 ? 0.25f : 0) + (task.sketch.shotFrom < 0.04f ? 0.45f : 0);
        choices.add(shot);
        choices.add(shot);  // with other aims
    }
    if (task.sketch.firstTime && shoots) return choices;
    if (w.isHigh()) return choices;
    if (onward) {
        Choices passes;
        passOnward(w, o, passes);
        for (int i = 0; i < std::min(passes.count, 5); ++i) choices.add(passes.list[i]);
    }

    if (pressure < 4 || held > 0.7f) passInNeed(w, o, held, pressure, choices);

    if (firstTime) {
        for (int i = 0; i < choices.count; ++i)
            if (Choice& choice = choices.list[i]; choice.kind == Choice::Pass) {
                choice.firstTime = true;
                choice.score -= 0.1f;
            }
        choices.add({.kind = Choice::Control, .score = w.dice.between(0.4f, 0.7f)});
    } else if (held < task.patience() - minCarryTime) {
        const bool carries = task.isCarried();
        const Vec goal = own(side, {halfLength, 0});
        const Vec to = carries ? own(side, task.waypoint().at) : shoots ? goal : man.at + own(side, {10, 0});
        const bool waits = !shoots && !carries;
        carry(w, o, unit(to - man.at), carries ? 0.35f : 0.1f - 0.3f * held, waits, choices);
    }
    for (int i = 0; i < choices.count; ++i) choices.list[i].score += w.dice.about(0.03f);
    std::sort(choices.list.begin(), choices.list.begin() + choices.count,
              [](const Choice& a, const Choice& b) { return a.score > b.score; });
    return choices;
}

Choices considerTurnover(MatchState& w, bool firstTime) {
    const Task& task = w.task;
    // The ball comes to where the blunder begins first, unless that takes too long.
    const bool early = w.time < task.from || (task.next + 1 < task.sketch.count && w.time < task.to - 1);
    if (early || w.isHigh()) return considerAttack(w, firstTime);
    Choices choices;
    const Outlook o(w, firstTime ? 0 : 0.27f);
    const Waypoint& blunder = task.blunder();
    const Vec place = own(o.side, blunder.at);
    for (const int to : fieldOf(o.side)) {
        const bool lofted = blunder.way == Way::Over;
        Vec at = feetOf(o, to);
        // A long ball comes down by who marks him.
        if (lofted) at = mix(at, o.man(nearestOpponents(o.men, to)[0]).at, 0.7f);
        const float d = distance(o.ball, at);
        if (to == w.holder || d < (lofted ? longBall + 3 : 7) || d > (lofted ? 55 : 32) || !inPitch(at, 1.5f)) continue;
        Choice pass{.kind = Choice::Pass, .to = to, .target = at, .firstTime = firstTime, .astray = true};
        float lead = 0;
        if (lofted) {
            pass.time = d / 22 + 0.8f;
            pass.height = 0.9f;
            lead = std::max(o.leadAt(at, pass.time), -0.8f);
        } else {
            pass.arrival = std::max(7.0f, feetSpeed(d) - 1.5f);
            lead = o.leadAlong(at, groundTime(groundSpeed(d, pass.arrival), pass.arrival));
        }
        // Somebody is just quick enough.
        pass.score = 1 - std::abs(lead + 0.35f) - 0.03f * distance(at, place) + w.dice.about(0.1f) -
                     (blunder.way == Way::Carry ? 1.0f : 0.0f);
        choices.add(pass);
    }
    if (blunder.way == Way::Carry && !firstTime) {
        // Straight at the nearest man.
        const Vec nearest = w.men[nearestOpponents(w.men, w.holder)[0]].at;
        const Vec way = unit(nearest - w.men[w.holder].at);
        choices.add({.kind = Choice::Carry, .score = 1, .target = way, .pace = 5.5f});
    }
    carry(w, o, own(o.side, {1, 0}), -0.3f, true, choices);
    return choices;
}

}  // namespace korvale::server::match
