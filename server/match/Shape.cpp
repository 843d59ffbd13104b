#include "server/match/Shape.h"

#include <algorithm>
#include <utility>

namespace korvale::server::match {
namespace {

// The numbers below shape how matches look. They were tuned by hand against `korvale-bench "course of matches"`, which
// compares 1000 matches with the wanted statistics: run it after each change.
// Units are metres, seconds and m/s. Positions are as the side sees the pitch, with its own goal at negative x.

// `Place::across` of the players in a line, by their number.
constexpr float spread[6][5] = {
    {}, {0}, {0.3f, -0.3f}, {0.8f, 0, -0.8f}, {1, 0.33f, -0.33f, -1}, {1, 0.5f, 0, -0.5f, -1}};
constexpr float stanceDistance = 3;      // shift of all lines for an attacking or defending stance
constexpr float perceptionRate = 0.35f;  // how fast `seen` follows the ball, per update
constexpr float edgeMargin = 0.6f;

// Running speed, by the distance to the target.
namespace speeds {
constexpr Linear keeper{1.2f, 1.5f}, attack{3, 1.4f}, run{2, 1.2f}, defend{1.4f, 0.9f}, mark{0.9f, 0.6f},
    press{3.9f, 0.6f};
constexpr float markNearGoal = 1.5f, highPress = 1.5f;  // added to the above
constexpr float toFreeBall = 9, toPass = 5;
}  // namespace speeds

namespace keeping {
constexpr float farBall = 30;
constexpr Linear outNear{0.6f, 0.13f}, outFar{4.5f, 0.22f};  // distance from the goal, by that of the ball
constexpr float maxOut = 15;
constexpr float rushRange = 20, rush = 4;  // comes out further towards an unmarked opponent
}  // namespace keeping

namespace attacking {
constexpr Linear back{-19, 0.8f}, middle{-5, 0.8f}, front{15, 0.92f};  // x of the lines, by that of the ball
constexpr float maxX = 49, onsideMargin = 0.4f;
constexpr float halfWidth = 26, followBall = 0.3f;
constexpr float waypointWeight = 0.55f;  // the lines follow a point between the ball and the next waypoint
constexpr float runUp = 6;               // runners wait so far from the offside line
}  // namespace attacking

// Players who go into the box when the ball is on the wing.
namespace crossing {
constexpr float minX = 26, minZ = 11, fadeIn = 12;
constexpr float ownWing = 0.7f;  // players further out on the ball's wing stay there
constexpr Vec box[]{{46.5f, 2.8f}, {46, -4.5f}, {41, -0.5f}, {36, 3}};
}  // namespace crossing

namespace defending {
constexpr Linear back{-20, 0.66f}, backToMiddle{10.2f, 0.1f};  // by the ball's x
constexpr float minBack = -46, maxBack = -8, minBackToMiddle = 6, maxBackToMiddle = 10.2f, middleToFront = 9;
constexpr float highPressBack = 4, highPressMiddle = 5;
constexpr float narrow = 15, wide = 20, narrowX = -45, narrowToWide = 40;  // half the width, by the ball's x
constexpr float followBall = 0.5f, minX = -49, maxZ = 31;
}  // namespace defending

namespace marking {
constexpr float maxX = 8, maxDistance = 11;
constexpr float targetWeight = 0.6f, positionWeight = 0.4f;  // of the marker's distances to the attacker
constexpr float depthRange = 45;
constexpr float gapNearGoal = 1.1f, gapFar = 2.4f, towardsBall = 0.6f;
constexpr float weightNearGoal = 0.9f, weightFar = 0.25f;  // of the attacker against the own position
constexpr float lineDistance = 28;                         // defenders keep their line while the ball is further away
constexpr float urgentDepth = 0.4f;
}  // namespace marking

namespace pressing {
constexpr float wrongSidePenalty = 4, sameChaserBonus = 2;  // in metres, when choosing the chaser
constexpr float goalSideGap = 1.9f;
constexpr float passiveX = 9, passiveDistance = 6, passiveWeight = 0.3f;  // only approaches a ball that is far away
constexpr float lungeDistance = 2.8f, lungeTime = 1, lungeChance = 0.09f, highPressLungeChance = 0.3f;
}  // namespace pressing

namespace intercepting {
constexpr int maxDelay = 24, receiverLead = 9;  // frames
constexpr float mateReaction = 0.15f, opponentReaction = 0.3f;
constexpr float maxTime = 3.5f, reach = 0.75f, maxHeight = 1.3f, boxHalfWidth = 20;
constexpr float shortOfTime = 0.3f, runThrough = 3;
}  // namespace intercepting

// The cost of choosing a player as a runner, in seconds.
namespace running {
constexpr float speed = 7, offWing = 1.3f, halfWidth = 26;
constexpr float defenderForward = 3.4f, forwardBack = 3, outOfLine = 5;
constexpr float midfielderInBox = 0.4f, boxX = 30;
}  // namespace running

// The position that a player moves to, as his side sees the pitch.
struct MoveTarget {
    Vec at;
    float pace;
    bool exact = false;  // without the player's habits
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
    const Attitude attitude = teams[side].attitude;
    return attitude == Attitude::Attacking ? stanceDistance : attitude == Attitude::Defending ? -stanceDistance : 0.0f;
}

// Places the keeper between the ball and the goal, further out when the ball is far away.
MoveTarget keep(const MatchState& w, int side) {
    const Vec goal{-halfLength, 0}, ball = own(side, w.seen[side]);
    const float d = distance(ball, goal);
    float out =
        d < keeping::farBall ? keeping::outNear(d) : std::min(keeping::outFar(d - keeping::farBall), keeping::maxOut);
    const bool free = w.holder != nobody && sideOf(w.holder) != side && d < keeping::rushRange && w.pressedFor == 0;
    if (free) out = std::min(out + keeping::rush, d / 2);
    const Vec place = goal + unit(ball - goal) * out;
    return {place, speeds::keeper(distance(place, ownPlace(w, keeperOf(side))))};
}

// Positions of the side with the ball: lines that follow the ball, runs to the waypoints, and up to four players in the
// box when the ball is on the wing.
void attack(const MatchState& w, const Places& places, const Teams& teams, int side, MoveTargets& targets) {
    const Vec real = own(side, w.ball);
    Vec b = own(side, ballSoon(w));
    const Task& task = w.task;
    if (task.side == side && !task.lastWaypointReached()) b = mix(b, task.waypoint().at, attacking::waypointWeight);
    const float line = offsideLine(w, side) - attacking::onsideMargin, forward = stanceShift(teams, side);

    for (const int slot : fieldOf(side)) {
        const Place& place = places[slot];
        const float x = place.line == Place::Back     ? attacking::back(b.x)
                        : place.line == Place::Middle ? attacking::middle(b.x)
                                                      : attacking::front(b.x);
        const Vec at{std::min({x + place.deeper + forward, line, attacking::maxX}),
                     attacking::halfWidth * place.across + attacking::followBall * b.z};
        targets[slot] = {at, speeds::attack(distance(at, ownPlace(w, slot)))};
    }
    if (real.x > crossing::minX && std::abs(real.z) > crossing::minZ) {
        const float wing = real.z > 0 ? 1.0f : -1.0f, share = smooth((real.x - crossing::minX) / crossing::fadeIn);
        using crossing::box;
        std::size_t sent = 0;
        for (const Place::Line group : {Place::Front, Place::Middle})
            for (const int slot : fieldOf(side)) {
                const Place& place = places[slot];
                const bool besideBall = place.across * wing > crossing::ownWing;
                if (sent == std::size(box) || place.line != group || besideBall || slot == w.holder) continue;
                const Vec spot{std::min(box[sent].x, std::max(line, real.x)), box[sent].z * wing};
                ++sent;
                const Vec at = mix(targets[slot].at, spot, share);
                targets[slot] = {at, speeds::run(distance(at, ownPlace(w, slot)))};
            }
    }
    if (task.side != side) return;
    for (int k = task.next; k < task.pattern.count; ++k) {
        const int runner = task.runners[k];
        if (runner < 0 || runner == w.holder || sideOf(runner) != side) continue;
        Vec at = task.pattern.waypoints[k].at;
        const bool starts = k == task.next && w.holder != nobody;
        // Beyond the offside line the runner waits until the passer has the ball, then reaches the line at speed.
        if (at.x > line) at.x = starts ? line : line - attacking::runUp;
        targets[runner] = {at, speeds::run(distance(at, ownPlace(w, runner))), true};
    }
}

// Marking: each attacker, the foremost first, gets the nearest free defender or midfielder.
void mark(const MatchState& w, const Places& places, int side, MoveTargets& targets) {
    const auto placeOf = [&](int slot) { return own(side, w.men[slot].at); };
    std::array<int, teamSlots - 1> attackers{};
    std::ranges::copy(fieldOf(otherSide(side)), attackers.begin());
    std::ranges::sort(attackers, {}, [&](int slot) { return placeOf(slot).x; });
    const Vec ball = own(side, w.ball);
    std::uint32_t taken = 0;
    for (const int attacker : attackers) {
        const Vec man = placeOf(attacker);
        if (man.x > marking::maxX || attacker == w.holder) continue;
        int best = nobody;
        float least = marking::maxDistance;
        for (const int slot : fieldOf(side)) {
            if (places[slot].line == Place::Front || (taken >> slot & 1) != 0) continue;
            const float d = marking::targetWeight * distance(targets[slot].at, man) +
                            marking::positionWeight * distance(placeOf(slot), man);
            if (d < least) {
                least = d;
                best = slot;
            }
        }
        if (best == nobody) continue;
        taken |= 1u << best;
        const float depth =
            std::clamp((man.x + marking::depthRange) / marking::depthRange, 0.0f, 1.0f);  // 0 near the goal
        const Vec post = man + unit(Vec{-halfLength, 0} - man) * mix(marking::gapNearGoal, marking::gapFar, depth) +
                         unit(ball - man) * marking::towardsBall;
        const float weight = mix(marking::weightNearGoal, marking::weightFar, depth);
        MoveTarget& target = targets[best];
        const bool keepsLine = places[best].line == Place::Back && ball.x + halfLength > marking::lineDistance;
        const Vec at{keepsLine ? target.at.x : mix(target.at.x, post.x, weight), mix(target.at.z, post.z, weight)};
        target = {
            at, speeds::mark(distance(at, placeOf(best))) + (depth < marking::urgentDepth ? speeds::markNearGoal : 0)};
    }
}

// The nearest player blocks the path to the goal, and sometimes tries to win the ball.
void chase(MatchState& w, int side, MoveTargets& targets) {
    int& chaser = w.chaser[side];
    if (w.holder == nobody) return;
    const Vec ball = own(side, w.ball);
    int best = side * teamSlots;
    float least = 1e9f;
    for (const int slot : fieldOf(side)) {
        const Vec at = ownPlace(w, slot);
        if (w.time < w.men[slot].standsUntil) continue;
        const float d = distance(at, ball) + (at.x > ball.x ? pressing::wrongSidePenalty : 0.0f) -
                        (slot == chaser ? pressing::sameChaserBonus : 0.0f);
        if (d < least) {
            least = d;
            best = slot;
        }
    }
    if (std::exchange(chaser, best) != best) w.lungeUntil = 0;
    const Vec at = ownPlace(w, best);
    const float d = distance(at, ball);
    const Vec goalSide = ball + unit(Vec{-halfLength, 0} - ball) * pressing::goalSideGap;
    const bool presses = w.task.pattern.press && w.task.loses;
    if (ball.x > pressing::passiveX && d > pressing::passiveDistance && !presses) {
        targets[best].at = mix(targets[best].at, goalSide, pressing::passiveWeight);
        return;
    }
    const float chance = presses ? pressing::highPressLungeChance : pressing::lungeChance;
    if (d < pressing::lungeDistance && w.time > w.lungeUntil && w.dice.chance(chance))
        w.lungeUntil = w.time + pressing::lungeTime;
    const Vec to = w.time < w.lungeUntil ? ball : goalSide;
    targets[best] = {to, speeds::press(distance(to, at)) + (presses ? speeds::highPress : 0)};
}

void defend(MatchState& w, const Places& places, const Teams& teams, int side, MoveTargets& targets) {
    const Vec b = own(side, w.seen[side]);
    const bool presses = w.task.pattern.press && w.task.loses && w.task.side != side;
    const float back = std::clamp(defending::back(b.x), defending::minBack, defending::maxBack) +
                       stanceShift(teams, side) + (presses ? defending::highPressBack : 0.0f);
    const float middle =
        back + std::clamp(defending::backToMiddle(b.x), defending::minBackToMiddle, defending::maxBackToMiddle) +
        (presses ? defending::highPressMiddle : 0.0f);
    const float width =
        mix(defending::narrow, defending::wide, smooth((b.x - defending::narrowX) / defending::narrowToWide));
    for (const int slot : fieldOf(side)) {
        const Place& place = places[slot];
        const float x = place.line == Place::Back     ? back
                        : place.line == Place::Middle ? middle
                                                      : middle + defending::middleToFront;
        const Vec at{std::max(x + place.deeper / 2, defending::minX),
                     std::clamp(width * place.across + defending::followBall * b.z, -defending::maxZ, defending::maxZ)};
        targets[slot] = {at, speeds::defend(distance(at, ownPlace(w, slot)))};
    }
    mark(w, places, side, targets);
    chase(w, side, targets);
}

// The first frame at which a player reaches the free ball, and where he runs to get it. The lowest `rank` gets the
// ball.
struct Meeting {
    int rank = Flight::never;
    Vec aim{};
};

// Stops at `latest`: later interceptions don't count.
Meeting meetingOf(const MatchState& w, int slot, int last, int latest, float fastest) {
    const Man& man = w.men[slot];
    const int side = sideOf(slot);
    const bool keeper = isKeeper(slot), receives = slot == w.receiver;
    const float lag = (receives                         ? 0
                       : side == w.side || w.task.loses ? intercepting::mateReaction
                                                        : intercepting::opponentReaction) +
                      std::max(0.0f, man.blindUntil - w.time);
    const float closes = 0.999f / ((man.top + fastest) * stepTime);  // steps needed per metre of distance, at least
    for (int f = w.flightFrame + framesAStep; f <= last; f += framesAStep) {
        const int rank = receives ? f - intercepting::receiverLead : f;
        if (rank >= latest) break;
        const Flight::Spot& spot = w.flight.at(f);
        const float t = float(f - w.flightFrame) * frameTime;
        if (t > intercepting::maxTime && !receives) break;
        const float gap = distance(spot.at, man.at) - man.top * (t - lag) - intercepting::reach;
        if (gap > 0) {
            f += framesAStep * int(gap * closes);  // skips the steps that he needs at least to close the gap
            continue;
        }
        const bool inBox =
            keeper && own(side, spot.at).x < -areaLine && std::abs(spot.at.z) < intercepting::boxHalfWidth;
        if (spot.height > (inBox ? keeperReach : intercepting::maxHeight) || (keeper && !inBox)) continue;
        const float his = timeTo(man, spot.at, lag);
        if (his > t) continue;
        // If he would arrive just in time, he aims beyond the ball so as not to slow down.
        const float through = his + intercepting::shortOfTime > t ? intercepting::runThrough : 0.0f;
        return {rank, spot.at + unit(spot.at - man.at, {}) * through};
    }
    return {};
}

// Sends the first player of each side who can reach the free ball. If the other side is faster, the second one only
// goes if he is at most `maxDelay` frames later.
void sendInterceptors(MatchState& w) {
    w.interceptors = 0;
    w.missed = w.uncontested = false;
    if (w.holder != nobody || w.shot) return;
    std::array<int, 2> first{nobody, nobody}, at{Flight::never, Flight::never};
    const int last = std::min({Flight::framesAhead - 1, w.flight.out - 1, w.flight.goal - 1});
    const float fastest = w.flight.speedAt(w.flightFrame) + 1;  // the ball's maximum speed from now on
    // The receiver and his side are tested first: their result limits the search for the others.
    for (int i = -1; i < playerSlots; ++i) {
        const int slot = i < 0 ? w.receiver : (w.side * teamSlots + i) % playerSlots;
        if (slot == nobody || slot == w.kicker || (i >= 0 && slot == w.receiver)) continue;
        const int side = sideOf(slot);
        if (w.time < w.men[slot].standsUntil) continue;
        const int latest = side == w.side ? at[side] : std::min(at[side], at[w.side] + intercepting::maxDelay + 1);
        const Meeting meeting = meetingOf(w, slot, last, latest, fastest);
        if (meeting.rank == Flight::never) continue;
        at[side] = meeting.rank;
        first[side] = slot;
        w.men[slot].aim = meeting.aim;
    }
    w.missed = first[w.side] == nobody;
    w.uncontested = first[otherSide(w.side)] == nobody;
    if (w.missed && w.receiver != nobody) {
        first[w.side] = w.receiver;  // chases it anyway
        at[w.side] = last;
        w.men[w.receiver].aim = w.flight.at(std::max(last, 0)).at;
    }
    const int soonest = std::min(at[0], at[1]);
    for (const int side : {homeSide, awaySide})
        if (first[side] != nobody && at[side] <= soonest + intercepting::maxDelay) {
            w.interceptors |= 1u << first[side];
            w.men[first[side]].pace = speeds::toFreeBall;
        }
}

void keepInside(Men& men) {
    for (Man& man : men)
        man.aim = {std::clamp(man.aim.x, -halfLength + edgeMargin, halfLength - edgeMargin),
                   std::clamp(man.aim.z, -halfWidth + edgeMargin, halfWidth - edgeMargin)};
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
        // Defensive midfielders stand deeper, attacking ones further forward.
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

void chooseRunners(MatchState& w, const Places& places) {
    Task& task = w.task;
    int before = w.holder;
    for (int k = task.next; k < task.pattern.count; ++k) {
        const Waypoint& waypoint = task.pattern.waypoints[k];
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
            const bool backInFront = place.line == Place::Back && waypoint.at.x > at.x + running::outOfLine;
            const bool forwardBehind = place.line == Place::Front && waypoint.at.x < at.x - running::outOfLine;
            const float cost =
                distance(at, waypoint.at) / running::speed +
                running::offWing * std::abs(place.across - waypoint.at.z / running::halfWidth) + man.reluctance +
                (backInFront ? running::defenderForward : 0) + (forwardBehind ? running::forwardBack : 0) +
                (place.line == Place::Middle && waypoint.at.x > running::boxX ? running::midfielderInBox : 0);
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
    for (Vec& seen : w.seen) seen = mix(seen, ball, perceptionRate);
    MoveTargets targets;
    for (const int side : {homeSide, awaySide}) {
        if (side == w.side)
            attack(w, places, teams, side, targets);
        else
            defend(w, places, teams, side, targets);
        targets[keeperOf(side)] = keep(w, side);
        for (const int slot : slotsOf(side)) {
            Man& man = w.men[slot];
            if (w.time < man.blindUntil) continue;
            const MoveTarget& target = targets[slot];
            const bool exact = target.exact || isKeeper(slot) || slot == w.chaser[side];
            const Vec at = own(side, target.at) + (exact ? Vec{} : man.habit);
            man.aim = exact ? at : mix(man.aim, at, man.attention);
            man.pace = target.pace;
        }
    }
    // The receiver of a pass to feet already moves while the passer swings his leg.
    if (w.kicks && w.choice.kind == Choice::Pass && w.choice.toFeet) {
        w.men[w.choice.to].aim = w.choice.target;
        w.men[w.choice.to].pace = speeds::toPass;
    }
    sendInterceptors(w);
    keepInside(w.men);
}

}  // namespace korvale::server::match
