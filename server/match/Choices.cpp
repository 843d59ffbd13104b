#include "server/match/Choices.h"

#include <algorithm>

namespace korvale::server::match {
namespace {

// The numbers below decide what players prefer. They were tuned by hand against `korvale-bench "course of matches"`,
// which compares 1000 matches with the wanted statistics: run it after each change.
// Units are metres, seconds and m/s. Scores have no unit: the option with the highest one is tried first.

constexpr float kickDelay = 0.27f;   // from the decision until the ball leaves the foot
constexpr float timeReserve = 0.2f;  // left at the end of a task
constexpr float scoreNoise = 0.03f;

// The interception of passes by opponents.
namespace interception {
constexpr float reaction = 0.7f, maxSpeed = 8.7f, reach = 0.7f;
constexpr float legReach = 0.6f, legFraction = 0.6f;  // reach at the path, and the part of the path that counts
constexpr float maxLead = 2;
constexpr float pathFractions[]{0.2f, 0.4f, 0.6f, 0.8f, 1.0f};
constexpr Linear pathTime{0.84f, 0.16f};  // a ground pass is faster at its start
}  // namespace interception

namespace passing {
// The probability that a pass arrives is a logistic function of its lead.
constexpr float groundSteepness = 4, groundLead = 0.32f, airSteepness = 5;
constexpr float lateReceiver = 2.5f, earlyReceiver = 0.9f;  // exponential decay of the score per second
constexpr Linear feetSpeed{6, 0.27f};                       // speed on arrival, by the distance
constexpr float minFeetSpeed = 7.5f, maxFeetSpeed = 12;
constexpr float maxFeetLead = 0.7f, feetLeadSpeed = 18;  // how far a pass to feet is played ahead of the receiver
constexpr float maxRunSpeed = 12, minRunSpeed = 4, runSpeedStep = 2;
constexpr float edgeMargin = 1.5f;
}  // namespace passing

namespace lofting {
constexpr float minLength = 29, minLengthToFeet = 14;
constexpr float maxSpeed = 26, minSpeed = 13, minCrossDelay = 0.45f, minDelay = 0.7f, maxDelay = 0.9f;
constexpr float crossHeight = 1.95f, height = 0.9f;
}  // namespace lofting

// Passes to the next waypoint.
namespace advancing {
constexpr int maxPasses = 5;
constexpr float minChance = 0.4f, bonus = 0.25f, loftedBonus = 0.12f;
constexpr float feetOffsets[]{0.0f, 4.5f, 9.0f};  // from the receiver towards the waypoint
constexpr float runFractions[]{0.25f, 0.45f, 0.65f, 0.85f, 1.05f, 1.25f}, scatter = 1.5f;
constexpr float crossPerMetre = 0.03f, crossX = 40, runPerMetre = 0.016f, runX = 30;
constexpr float lowCrossX = 32;
}  // namespace advancing

// The minimum time for the rest of a pattern.
namespace estimate {
constexpr float waypointRadius = 9, carrySpeed = 7.5f, passSpeed = 17, passDelay = 0.4f;
}  // namespace estimate

namespace carrying {
constexpr float angles[]{0.0f, -0.5f, 0.5f, -1.0f, 1.0f, -1.5f, 1.5f};
constexpr float lookAhead = 5, maxRoom = 12, edgeMargin = 1;
constexpr float straightScore = 0.2f, roomScore = 0.3f, roomSteepness = 2.2f, enoughRoom = 1.8f;
constexpr Linear speed{3.2f, 0.9f};  // by the free space
constexpr float fractionOfTop = 0.95f, waitingSpeed = 5.5f, maxSpeed = 9;
constexpr float taskBonus = 0.35f, turnoverBonus = -0.3f;
constexpr Linear bonus{0.1f, -0.3f};  // by the time that the player has had the ball
}  // namespace carrying

namespace shooting {
constexpr float openingPower = 2.4f;
constexpr float hurryOpening = 0.2f, hurryAfter = 0.8f, hurryBeforeEnd = 1;
constexpr float openingScore = 3, firstTimeBonus = 0.3f, pressureBonus = 0.25f;
constexpr float longShotOpening = 0.04f, longShotBonus = 0.45f;
}  // namespace shooting

// Passes that only relieve pressure.
namespace relief {
constexpr float closePressure = 2, pressure = 4, heldTime = 0.7f;
constexpr float minLength = 6, maxLength = 30, maxLengthToKeeper = 22, minChance = 0.6f;
constexpr float beforeShot = -0.7f, openingGain = 1.5f;
constexpr float otherwise = -0.75f, perMetre = 0.008f, perSecond = 0.4f, freeTime = 0.4f, pressureBonus = 0.15f;
}  // namespace relief

namespace touching {
constexpr float firstTimePenalty = 0.1f, minControl = 0.4f, maxControl = 0.7f;
}  // namespace touching

// Passes that the other side intercepts.
namespace turnover {
constexpr float minLength = 7, maxLength = 32, minLofted = lofting::minLength + 3, maxLofted = 55;
constexpr float markerWeight = 0.7f;
constexpr float loftedSpeed = 22, loftedDelay = 0.8f, minLoftedLead = -0.8f;
constexpr float minSpeed = 7, slower = 1.5f;
constexpr float bestLead = -0.35f, perMetre = 0.03f, noise = 0.1f, carryPenalty = 1, carrySpeed = 5.5f;
}  // namespace turnover

// All positions as predicted for the moment when the ball is kicked.
struct Outlook {
    Men men;
    Vec ball;
    int side;
    float wait;
    std::array<float, playerSlots> late{};  // extra seconds until an opponent reacts

    Outlook(const MatchState& w, float delay) : men(w.men), ball(w.ball), side(sideOf(w.holder)), wait(delay) {
        for (Man& man : men) man.at += man.speed * (delay * 0.8f);
        if (delay > 0) ball += w.men[w.holder].speed * delay;
    }
    const Man& man(int slot) const { return men[slot]; }
    // For a decisive pass: the two opponents nearest to the receiver react late.
    void delayMarkers(int receiver) {
        const std::array<int, 2> near = nearestOpponents(men, receiver);
        late[near[0]] = firstBlind;
        late[near[1]] = secondBlind;
    }
    float lagOf(int opponent) const { return interception::reaction + late[opponent]; }
    auto opponents() const { return slotsOf(otherSide(side)); }

    // Whether an opponent stands so close to the line of the pass that he only has to stretch out a leg.
    bool isBarred(Vec to) const {
        const Vec way = to - ball;
        const float l = dot(way, way);
        for (const int i : opponents()) {
            const Vec apart = man(i).at - ball;
            const float part = dot(apart, way) / l;
            if (part > 0 && part < interception::legFraction &&
                std::abs(cross(way, apart)) < interception::legReach * std::sqrt(l))
                return true;
        }
        return false;
    }

    // The smallest lead in seconds that the ball has over an opponent, at most `least`: at a position, or along the
    // path there.
    float leadAt(Vec to, float time, float least = interception::maxLead) const {
        for (const int i : opponents()) {
            const Vec way = to - man(i).at;
            const float far = interception::maxSpeed * (time + least - lagOf(i)) + interception::reach;
            if (far > 0 && dot(way, way) < far * far) least = std::min(least, timeTo(man(i), to, lagOf(i)) - time);
        }
        return least;
    }
    float leadAlong(Vec to, float time) const {
        float least = interception::maxLead;
        for (const float q : interception::pathFractions)
            least = leadAt(mix(ball, to, q), time * q * interception::pathTime(q), least);
        return least;
    }
    float nearest(Vec place) const {
        float least = 100;
        for (const int i : opponents()) least = std::min(least, distance(man(i).at, place));
        return least;
    }
};

float chanceOnGround(float lead) {
    return 1 / (1 + std::exp(-passing::groundSteepness * (lead + passing::groundLead)));
}
float chanceInAir(float lead) {
    return 1 / (1 + std::exp(-passing::airSteepness * lead));
}

bool inPitch(Vec place, float margin) {
    return std::abs(place.x) < halfLength - margin && std::abs(place.z) < halfWidth - margin;
}

// Rates a ground pass to a player who stands at the target or runs there. The score contains the probability that it
// arrives.
Choice alongGround(const Outlook& o, int to, Vec target, float arrival, bool run) {
    Choice pass{.kind = Choice::Pass, .to = to, .target = target, .arrival = arrival};
    if (o.isBarred(target)) return pass;
    const float speed = groundSpeed(distance(o.ball, target), arrival);
    const float time = groundTime(speed, arrival), his = timeTo(o.man(to), target, 0);
    pass.score =
        chanceOnGround(o.leadAlong(target, time)) * std::exp(-passing::lateReceiver * std::max(0.0f, his - time));
    pass.toFeet = !run;
    if (run) pass.score *= std::exp(-passing::earlyReceiver * std::max(0.0f, time - his));
    return pass;
}

Choice throughAir(const Outlook& o, int to, Vec target, bool cross) {
    const float d = distance(o.ball, target), his = timeTo(o.man(to), target, 0);
    const float time = std::clamp(his, d / lofting::maxSpeed + (cross ? lofting::minCrossDelay : lofting::minDelay),
                                  d / lofting::minSpeed + lofting::maxDelay);
    Choice pass{.kind = Choice::Pass,
                .to = to,
                .target = target,
                .time = time,
                .height = cross ? lofting::crossHeight : lofting::height};
    pass.score = chanceInAir(o.leadAt(target, time)) * std::exp(-passing::lateReceiver * std::max(0.0f, his - time)) *
                 std::exp(-passing::earlyReceiver * std::max(0.0f, time - his));
    return pass;
}

Vec feetOf(const Outlook& o, int to) {
    const Man& man = o.man(to);
    return man.at + man.speed * std::min(passing::maxFeetLead, distance(o.ball, man.at) / passing::feetLeadSpeed);
}

float feetSpeed(float distance) {
    return std::clamp(passing::feetSpeed(distance), passing::minFeetSpeed, passing::maxFeetSpeed);
}

// The smallest opening between the posts for a shot. In a hurry, the player accepts less than the pattern requires.
float shotFrom(const Task& task, bool hurries) {
    return hurries ? std::min(task.pattern.shotFrom, shooting::hurryOpening) : task.pattern.shotFrom;
}

// The minimum time for the rest of the pattern, from waypoint `next` on, with the ball at `at`.
float timeLeftToPlay(const Task& task, int next, Vec at) {
    float time = 0;
    for (int k = next; k < task.pattern.count; ++k) {
        const Waypoint& waypoint = task.pattern.waypoints[k];
        const float d = std::max(0.0f, distance(at, waypoint.at) - estimate::waypointRadius);
        time += waypoint.way == Way::Carry ? d / estimate::carrySpeed : d / estimate::passSpeed + estimate::passDelay;
        at = waypoint.at;
    }
    // Adds the run to where the posts are far enough apart for a shot.
    const float angle = std::pow(shotFrom(task, true), 1 / shooting::openingPower),
                near = goalHalfWidth / std::tan(angle / 2);
    return time + std::max(0.0f, distance(at, {halfLength, 0}) - near - 1) / estimate::carrySpeed;
}

// Whether enough time remains after the pass for the rest of the pattern.
bool leavesTime(const MatchState& w, const Outlook& o, const Choice& pass) {
    if (w.task.loses) return true;
    const float speed = pass.time > 0 ? 0 : groundSpeed(distance(o.ball, pass.target), pass.arrival);
    const float arrives = w.time + o.wait + (pass.time > 0 ? pass.time : groundTime(speed, pass.arrival));
    return arrives + timeLeftToPlay(w.task, w.task.next + (pass.onward ? 1 : 0), own(o.side, pass.target)) +
               timeReserve <=
           w.task.to;
}

// Adds passes to the runner of the next waypoint.
void passOnward(MatchState& w, Outlook o, Choices& choices) {
    const Task& task = w.task;
    const Waypoint& waypoint = task.waypoint();
    const int to = task.runners[task.next];
    if (waypoint.way == Way::Carry || to < 0 || to == w.holder) return;
    const Vec place = own(o.side, waypoint.at), now = o.man(to).at;
    const auto add = [&](Choice pass, float more) {
        if (pass.score < advancing::minChance || !inPitch(pass.target, passing::edgeMargin)) return;
        pass.score += more;
        pass.onward = true;
        if (leavesTime(w, o, pass)) choices.add(pass);
    };
    if (waypoint.way == Way::Feet) {
        const Vec feet = feetOf(o, to);
        const float d = distance(feet, place);
        for (const float nearer : advancing::feetOffsets) {
            const Vec target = d > 0.1f ? mix(feet, place, std::min(1.0f, nearer / d)) : feet;
            add(alongGround(o, to, target, feetSpeed(distance(o.ball, target)), false), advancing::bonus);
            if (nearer >= d) break;
        }
        if (distance(o.ball, feet) > lofting::minLengthToFeet)
            add(throughAir(o, to, feet, false), advancing::loftedBonus);
        return;
    }
    o.delayMarkers(to);
    const bool cross = waypoint.way == Way::Cross;
    for (const float part : advancing::runFractions) {
        const Vec target =
            mix(now, place, part) + Vec{w.dice.about(advancing::scatter), w.dice.about(advancing::scatter)};
        const float x = own(o.side, target).x;
        const float bonus =
            cross ? advancing::crossPerMetre * (x - advancing::crossX) : advancing::runPerMetre * (x - advancing::runX);
        if (cross) {
            add(throughAir(o, to, target, true), bonus + advancing::bonus);
            if (own(o.side, o.ball).x > advancing::lowCrossX)
                add(alongGround(o, to, target, passing::maxRunSpeed, true), bonus + advancing::bonus);
            continue;
        }
        if (waypoint.way == Way::Run) {
            // The firmest pass that the runner can still reach.
            const float his = timeTo(o.man(to), target, 0), d = distance(o.ball, target);
            float arrival = passing::maxRunSpeed;
            while (arrival > passing::minRunSpeed && groundTime(groundSpeed(d, arrival), arrival) < his)
                arrival -= passing::runSpeedStep;
            add(alongGround(o, to, target, arrival, true), bonus + advancing::bonus);
        }
        if (waypoint.way == Way::Over && distance(o.ball, target) > lofting::minLength)
            add(throughAir(o, to, target, false), bonus + advancing::bonus);
    }
}

void carry(MatchState& w, const Outlook& o, Vec wanted, float bonus, bool waits, Choices& choices) {
    const Man& man = w.men[w.holder];
    Choice best{.kind = Choice::Carry, .score = -100};
    for (const float angle : carrying::angles) {
        const Vec way = turned(wanted, angle), ahead = man.at + way * carrying::lookAhead;
        if (!inPitch(ahead, carrying::edgeMargin)) continue;
        float room = carrying::maxRoom;
        for (const int i : o.opponents())
            if (const Vec to = w.men[i].at - man.at; dot(to, way) > 0)
                room = std::min(room, distance(w.men[i].at, ahead));
        const float score =
            carrying::straightScore * std::cos(angle) +
            carrying::roomScore / (1 + std::exp(-carrying::roomSteepness * (room - carrying::enoughRoom)));
        if (score <= best.score) continue;
        best.score = score;
        best.target = way;
        best.pace = std::min({carrying::speed(room), carrying::fractionOfTop * man.top,
                              waits ? carrying::waitingSpeed : carrying::maxSpeed});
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

// The quality of a chance from this position; grows with the angle between the posts.
float opening(int side, Vec from) {
    const Vec at = own(side, from);
    const Vec left = Vec{halfLength, goalHalfWidth} - at, right = Vec{halfLength, -goalHalfWidth} - at;
    const float angle = std::abs(std::atan2(cross(right, left), dot(right, left)));
    return at.x >= halfLength ? 0 : std::pow(angle, shooting::openingPower);
}

// Adds the best ground pass to any other team-mate, as a way out of pressure.
void passInNeed(MatchState& w, const Outlook& o, float held, float pressure, Choices& choices) {
    const Task& task = w.task;
    const int side = task.side;
    const bool onward = !task.lastWaypointReached(), shoots = !onward && !task.loses;
    Choice best{.score = -100};
    for (const int to : slotsOf(side)) {
        const float d = distance(o.ball, o.man(to).at);
        if (to == w.holder || d < relief::minLength || d > relief::maxLength ||
            (onward && to == task.runners[task.next]))
            continue;
        if (isKeeper(to) && d > relief::maxLengthToKeeper) continue;
        const Vec feet = feetOf(o, to);
        Choice pass = alongGround(o, to, feet, feetSpeed(d), false);
        if (pass.score < relief::minChance) continue;
        const float gain = own(side, feet).x - own(side, o.ball).x;
        pass.score += shoots && w.time + 1 > task.from
                          ? relief::beforeShot + relief::openingGain * (opening(side, feet) - opening(side, w.ball))
                          : relief::otherwise + relief::perMetre * gain +
                                relief::perSecond * std::max(0.0f, held - relief::freeTime) +
                                (pressure < relief::closePressure ? relief::pressureBonus : 0);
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
    if (!task.loses && w.time + timeLeftToPlay(task, task.next, own(side, w.ball)) + timeReserve > task.to)
        return choices;

    const float wait = firstTime ? 0 : kickDelay;
    const Outlook o(w, wait);
    const float pressure = o.nearest(w.ball), held = w.time - w.heldSince;
    const float c = opening(side, w.ball);

    const bool hurries = held > shooting::hurryAfter || w.time + shooting::hurryBeforeEnd > task.to;
    if (shoots && c >= shotFrom(task, hurries) && w.time + wait >= task.from && w.time + wait <= task.to) {
        Choice shot{.kind = Choice::Shot, .score = shooting::openingScore * c, .firstTime = firstTime};
        shot.score += (firstTime ? shooting::firstTimeBonus : 0) +
                      (pressure < relief::closePressure ? shooting::pressureBonus : 0) +
                      (task.pattern.shotFrom < shooting::longShotOpening ? shooting::longShotBonus : 0);
        choices.add(shot);
        choices.add(shot);  // twice: each try draws other aims
    }
    if (task.pattern.firstTime && shoots) return choices;
    if (w.isHigh()) return choices;
    if (onward) {
        Choices passes;
        passOnward(w, o, passes);
        for (int i = 0; i < std::min(passes.count, advancing::maxPasses); ++i) choices.add(passes.list[i]);
    }

    if (pressure < relief::pressure || held > relief::heldTime) passInNeed(w, o, held, pressure, choices);

    if (firstTime) {
        for (int i = 0; i < choices.count; ++i)
            if (Choice& choice = choices.list[i]; choice.kind == Choice::Pass) {
                choice.firstTime = true;
                choice.score -= touching::firstTimePenalty;
            }
        choices.add({.kind = Choice::Control, .score = w.dice.between(touching::minControl, touching::maxControl)});
    } else if (held < task.patience() - minCarryTime) {
        const bool carries = task.isCarried();
        const Vec goal = own(side, {halfLength, 0});
        const Vec to = carries ? own(side, task.waypoint().at) : shoots ? goal : man.at + own(side, {10, 0});
        const bool waits = !shoots && !carries;
        carry(w, o, unit(to - man.at), carries ? carrying::taskBonus : carrying::bonus(held), waits, choices);
    }
    for (int i = 0; i < choices.count; ++i) choices.list[i].score += w.dice.about(scoreNoise);
    std::sort(choices.list.begin(), choices.list.begin() + choices.count,
              [](const Choice& a, const Choice& b) { return a.score > b.score; });
    return choices;
}

Choices considerTurnover(MatchState& w, bool firstTime) {
    const Task& task = w.task;
    // The ball is first played to where the turnover starts, unless that takes too long.
    const bool early = w.time < task.from || (task.next + 1 < task.pattern.count && w.time < task.to - 1);
    if (early || w.isHigh()) return considerAttack(w, firstTime);
    Choices choices;
    const Outlook o(w, firstTime ? 0 : kickDelay);
    const Waypoint& blunder = task.blunder();
    const Vec place = own(o.side, blunder.at);
    for (const int to : fieldOf(o.side)) {
        const bool lofted = blunder.way == Way::Over;
        Vec at = feetOf(o, to);
        // A long ball comes down near the receiver's marker.
        if (lofted) at = mix(at, o.man(nearestOpponents(o.men, to)[0]).at, turnover::markerWeight);
        const float d = distance(o.ball, at);
        if (to == w.holder || d < (lofted ? turnover::minLofted : turnover::minLength) ||
            d > (lofted ? turnover::maxLofted : turnover::maxLength) || !inPitch(at, passing::edgeMargin))
            continue;
        Choice pass{.kind = Choice::Pass, .to = to, .target = at, .firstTime = firstTime, .astray = true};
        float lead = 0;
        if (lofted) {
            pass.time = d / turnover::loftedSpeed + turnover::loftedDelay;
            pass.height = lofting::height;
            lead = std::max(o.leadAt(at, pass.time), turnover::minLoftedLead);
        } else {
            pass.arrival = std::max(turnover::minSpeed, feetSpeed(d) - turnover::slower);
            lead = o.leadAlong(at, groundTime(groundSpeed(d, pass.arrival), pass.arrival));
        }
        // Best is a pass that an opponent reaches with little time to spare.
        pass.score = 1 - std::abs(lead - turnover::bestLead) - turnover::perMetre * distance(at, place) +
                     w.dice.about(turnover::noise) - (blunder.way == Way::Carry ? turnover::carryPenalty : 0.0f);
        choices.add(pass);
    }
    if (blunder.way == Way::Carry && !firstTime) {
        // Carries the ball straight at the nearest opponent.
        const Vec nearest = w.men[nearestOpponents(w.men, w.holder)[0]].at;
        const Vec way = unit(nearest - w.men[w.holder].at);
        choices.add({.kind = Choice::Carry, .score = 1, .target = way, .pace = turnover::carrySpeed});
    }
    carry(w, o, own(o.side, {1, 0}), carrying::turnoverBonus, true, choices);
    return choices;
}

}  // namespace korvale::server::match
