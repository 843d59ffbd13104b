/*
 * Plays a football match in fixed time steps and turns the recorded steps into frames for a
 * client. step() either returns a result that needs the caller, such as a decision, or moves the
 * men, then the ball, and checks tackles and the free ball. choose() answers a decision by setting
 * the carry or scheduling a kick, which a later step() carries out through release(). All of them
 * work on the one MatchState in `world`, while moments_ and events only grow, except in restore().
 * runOut() adds closing steps without rules, and toFrames() reads everything back at the end.
 */
#include "server/match/Simulation.h"

#include "server/match/Choices.h"
#include "server/match/Shape.h"
#include "server/match/Shot.h"

#include <algorithm>

namespace korvale::server::match {
namespace {

// In seconds: the delay before a kick, the longer delay when the player runs away from his target,
// and the period of one push of the ball while dribbling.
constexpr float drawsBack = 0.27f, againstRun = 0.4f, touches = 0.47f;
// The distance of the keeper's hands from his centre when he dives and when he stands, and their height after a dive
// and when he holds the ball.
constexpr float arms = 1.3f, before = 0.38f, liesAt = 0.2f, holdsAt = 0.85f;
// In frames: the length of a dive, and its earliest start after a shot that is saved, and after one that isn't.
constexpr int stretched = 12, guesses = 2, reacts = 6;
// Frames from the start of a kick or a header until the ball leaves.
constexpr int kickWindup = 6, headerWindup = 10;
constexpr int catchWindup = 3;  // frames from the start of a catch until he has the ball

// Adding half a unit with the sign of the value makes the truncating cast round to the nearest:
// -1.237 m gives -123.7 - 0.5 = -124.2, hence -124. The clamp keeps the result within 30000, which
// fits 16 bits.
std::int16_t centimetres(float metres) {
    return std::int16_t(std::clamp(metres, -300.0f, 300.0f) * 100 + std::copysign(0.5f, metres));
}

// The smallest distance between a player and the ball's path during the last step.
float closest(Vec man, Vec from, Vec to) {
    const Vec way = to - from;
    const float l = dot(way, way);
    // The share of the way at which the ball is nearest to the man, clamped so that points before
    // the start or beyond the end don't count. If the ball didn't move, l is 0 and the division
    // must be skipped.
    const float part = l > 0 ? std::clamp(dot(man - from, way) / l, 0.0f, 1.0f) : 0;
    return distance(man, mix(from, to, part));
}

int nearestOf(const Men& men, int side, Vec place) {
    return *std::ranges::min_element(slotsOf(side), {}, [&](int slot) { return distance(men[slot].at, place); });
}

// The part of the pitch that the client's follow view shows between the word for the goal and the banner below it. It
// depends on the ball in the net.
struct View {
    float goal;  // -1 or 1
    float ball;  // its z

    // Multiplying by `goal` before and after the clamp lets one range serve both ends: at the goal
    // with -1, an x of -55 becomes 55, is limited to 51 and returns as -51.
    Vec inside(Vec place) const {
        return {goal * std::clamp(goal * place.x, 36.5f, 51.0f), std::clamp(place.z, ball - 7.5f, ball + 1.0f)};
    }
};

View viewOfGoal(const MatchState& world) {
    return {world.ball.x < 0 ? -1.0f : 1.0f, std::clamp(world.ball.z, -goalHalfWidth, goalHalfWidth)};
}

// A position for the celebration: in good view of the camera, near the scorer, without opponents in the way.
Vec celebrationSpot(const MatchState& world, int scorer) {
    const View view = viewOfGoal(world);
    const Men& men = world.men;
    const Vec from = men[scorer].at;
    Vec best;
    float most = -1e9f;
    for (const float z : {-5.5f, -3.0f, -0.5f})
        for (const float x : {46.0f, 43.0f, 40.0f}) {
            // Nine candidates, given relative to the goal and to the ball's z, are rated, and the
            // first of equal ones wins.
            const Vec to{view.goal * x, view.ball + z};
            float room = 5;
            // Only the last 70 percent of the way is checked, so that an opponent who stands next
            // to the scorer at the start counts less against the spots. Room above 5 m brings no
            // advantage.
            for (const int slot : slotsOf(otherSide(sideOf(scorer))))
                room = std::min(room, closest(men[slot].at, mix(from, to, 0.3f), to));
            // Four metres of running cost as much as one metre of room: a spot 20 m away with 5 m
            // of room scores 0 and beats one 12 m away with 2.5 m, which scores -0.5.
            const float score = room - 0.25f * distance(from, to);
            if (score > most) most = score, best = to;
        }
    return best;
}

}  // namespace

Simulation::Simulation(const Teams& sides, int kickOff, std::uint64_t seed) : teams(sides), places(placesOf(sides)) {
    MatchState& w = world;
    // Must come before the loop, which draws from the dice for each man. Adding, removing or
    // reordering a draw shifts the ones that follow, so the same seed then gives another match.
    w.dice = Dice(seed);
    w.side = kickOff;
    for (int slot = 0; slot < playerSlots; ++slot) {
        Man& man = w.men[slot];
        const Place& place = places[slot];
        constexpr float top[]{7.9f, 8.0f, 8.4f, 6.8f};
        man.top = top[place.line] + w.dice.about(0.3f);
        man.habit = {w.dice.about(1.6f), w.dice.about(1.6f)};
        man.attention = w.dice.between(0.3f, 0.8f);
        man.reluctance = w.dice.between(0, 1.6f);

        const int side = sideOf(slot);
        constexpr float depth[]{-23, -11, -2.5f, -43};
        // Positions are worked out as if the own half had negative x, and own() converts them for
        // the side at the end. The side without the kick-off stands 4 m deeper, except for its
        // keeper.
        Vec at{depth[place.line] - (side == kickOff || place.line == Place::Keeper ? 0.0f : 4.0f) + place.deeper / 2,
               (place.line == Place::Front ? 13.0f : 20.0f) * place.across};
        at += man.habit * (place.line == Place::Keeper ? 0.3f : 1.0f);
        // The habit may have pushed him over the halfway line, so he is put back into his half.
        at.x = std::min(at.x, -0.8f);
        // Opponents keep 9.8 m from the centre spot. The direction is kept, so (-3, 4) at 5 m
        // becomes (-5.88, 7.84) and stays in his own half.
        if (side != kickOff && length(at) < 9.8f) at = unit(at, {-1, 0}) * 9.8f;
        man.at = man.aim = own(side, at);
        man.look = unit(-man.at, own(side, {1, 0}));
    }
    // The most central player kicks off.
    const int kicker =
        *std::ranges::min_element(fieldOf(kickOff), {}, [&](int slot) { return length(w.men[slot].at); });
    Man& man = w.men[kicker];
    // Replaces the place given in the loop: he stands just beyond the ball and looks back to his
    // own half.
    man.at = man.aim = own(kickOff, {0.45f, 0});
    man.look = own(kickOff, {-1, 0});
    w.holder = kicker;
    w.decideAt = 0.4f;
    w.seen = {Vec{}, Vec{}};
    record(w.ball, w.height);
}

// A snapshot holds the world but only the counts of moments and events, so going back cuts off
// what was added since. It therefore has to come from the past of this same simulation.
void Simulation::restore(const Snapshot& snapshot) {
    world = snapshot.world;
    moments_.resize(snapshot.moments);
    events.resize(snapshot.events);
}

void Simulation::note(int slot, int flags) {
    // Event frames strictly increase: if the last event already has this frame or a later one, the
    // new event moves to the frame after it.
    const int frame = std::max(frameNow() + 1, events.empty() ? 0 : events.back().frame + 1);
    events.push_back({frame, world.ball.x, world.ball.z, slot, flags});
}

// Marks the frames at which kicks, headers, catches and dives start.
void Simulation::markMotions(std::vector<Frame>& frames) const {
    const auto begin = [&](int slot, Motion motion, int frame) {
        frames[std::clamp(frame, 0, frameNow())].men[slot].motion = motion;
    };
    for (const Event& event : events) {
        // Motions start before the event they lead to: with a shot noted at frame 101, `now` is
        // 100 and the kick starts at 94. The dive counts forward from the shot instead, so divesAt
        // 6 means frame 106.
        const int now = event.frame - 1;
        const bool high = frames[now].ballHeight > 100 * headHeight;
        const bool saves = event.is(Event::Won) && event.slot == world.keeper && !world.dives();
        if (saves && high) begin(event.slot, Motion::Catch, now - catchWindup);
        if (event.is(Event::Pass | Event::Shot))
            begin(event.slot, high ? Motion::Header : Motion::Kick, now - (high ? headerWindup : kickWindup));
        if (event.is(Event::Shot) && world.dives()) begin(world.keeper, Motion::Dive, now + world.divesAt);
    }
}

std::vector<Frame> Simulation::toFrames() const {
    std::vector<Frame> frames;
    frames.reserve(std::size_t(frameCount()));
    const auto add = [&](Vec ball, float height, const Moment& from, const Moment& to) {
        Frame& frame = frames.emplace_back();
        frame.ballX = centimetres(ball.x);
        frame.ballZ = centimetres(ball.z);
        frame.ballHeight = centimetres(height);
        for (std::size_t i = 0; i < playerSlots; ++i) {
            const Vec at = mix(from.men[i], to.men[i], 0.5f);
            const bool cheers = (to.cheering >> i & 1) != 0;
            frame.men[i] = {centimetres(at.x), centimetres(at.z), cheers ? Motion::Cheer : Motion::Move};
        }
    };
    for (std::size_t i = 0; i < moments_.size(); ++i) {
        const Moment& moment = moments_[i];
        // Each moment after the first also yields a frame halfway to it, so n moments give 2n - 1
        // frames. Men are interpolated here, but the ball's halfway position was recorded.
        if (i > 0) add(moment.ballBetween, moment.heightBetween, moments_[i - 1], moment);
        add(moment.ball, moment.height, moment, moment);
    }
    // Has to run last, since it reads the ball heights of the finished frames and overwrites the
    // motions set above.
    markMotions(frames);
    return frames;
}

void Simulation::record(Vec ballBefore, float heightBefore) {
    Moment& moment = moments_.emplace_back();
    for (std::size_t i = 0; i < playerSlots; ++i) moment.men[i] = world.men[i].at;
    moment.ball = world.ball;
    moment.height = world.height;
    // A flying ball takes its halfway position from the flight itself, because the middle of a
    // straight line would miss the curve and the arc. In the other cases the mean of both ends is
    // used.
    const bool flies = world.holder == nobody && world.flightFrame > 1;
    const Flight::Spot between = flownTo(world.flightFrame - 1);
    moment.ballBetween = flies ? between.at : mix(ballBefore, world.ball, 0.5f);
    moment.heightBetween = flies ? between.height : mix(heightBefore, world.height, 0.5f);
}

void Simulation::choose(const Choice& choice) {
    MatchState& w = world;
    const bool fresh = choice.firstTime;
    // Notes the touch that brings an arrived ball under control. A first-time kick skips it, since
    // release() notes the kick itself. Clearing arrivalSpeed afterwards keeps the touch from being
    // noted twice.
    if (!fresh && w.arrivalSpeed > 0) note(w.holder, 0);
    w.arrivalSpeed = 0;
    w.carry = {};
    switch (choice.kind) {
        case Choice::Control:
            w.decideAt = w.time + w.dice.between(0.1f, 0.2f);
            w.pace = 3;
            break;
        case Choice::Carry: {
            w.carry = choice.target;
            w.pace = choice.pace;
            w.decideAt =
                w.time + (w.task.isCarried() ? w.dice.between(0.5f, 0.6f) : w.dice.between(minCarryTime, 0.3f));
            break;
        }
        default: {
            const Vec target = choice.kind == Choice::Shot ? own(w.side, {halfLength, 0}) : choice.target;
            const Man& man = w.men[w.holder];
            const bool against = dot(man.speed, target - man.at) < 0 && length(man.speed) > 2;
            // Only schedules the kick. While `kicks` is set, step() asks for no decision and
            // tackle() lets nobody win the ball, until release() clears it.
            w.kicks = true;
            w.kickAt = w.time + (fresh ? 0 : against ? againstRun : drawsBack);
            w.choice = choice;
            if (choice.toFeet) w.men[choice.to].aim = choice.target;
        }
    }
}

// The ball leaves the foot or the head.
StepResult Simulation::release() {
    MatchState& w = world;
    const int slot = w.holder, side = sideOf(slot);
    const Choice& choice = w.choice;
    w.kicks = false;
    w.kicker = slot;
    const bool headed = w.isHigh();
    if (choice.kind == Choice::Shot) {
        const float least = headed ? 12.0f : choice.firstTime ? 18.0f : 20.0f;
        const auto shot = findShot(w, least, headed ? 17.0f : choice.firstTime ? 25.0f : 28.0f);
        // No flight has been set yet, so the ball stays with its holder when the shot fails. The
        // same holds for the offside return below.
        if (!shot) return StepResult::Blocked;
        w.flight = Flight(w.ball, w.height, shot->kick);
        w.savedAt = shot->savedAt;
        w.shot = true;
        w.receiver = nobody;
        w.keeper = keeperOf(otherSide(side));
        // Needs the flight, savedAt and the keeper set above.
        awaitShot();
        const bool onTarget = w.flight.goal < Flight::never || w.savedAt < Flight::never;
        note(slot, Event::Shot | (onTarget ? Event::OnTarget : 0) | (w.flight.post ? Event::Post : 0) |
                       (w.flight.bar ? Event::Crossbar : 0));
    } else {
        const Man& to = w.men[choice.to];
        const float x = own(side, to.at).x;
        // Judged when the ball leaves the foot, not when the pass was chosen, because men have
        // moved during the windup. The line is exceeded only beyond 5 cm.
        if (x > offsideLine(w, side) + 0.05f) return StepResult::Offside;
        w.flight = Flight(w.ball, w.height,
                          choice.time > 0 ? lob(w.ball, w.height, choice.target, choice.height, choice.time)
                                          : groundPass(w.ball, choice.target, choice.arrival));
        w.receiver = choice.to;
        note(slot, Event::Pass);
        if (choice.onward && !w.task.lastWaypointReached() && !w.task.loses && w.task.waypoint().way != Way::Feet) {
            const std::array<int, 2> near = nearestOpponents(w.men, choice.to);
            w.men[near[0]].blindUntil = w.time + firstBlind;
            w.men[near[1]].blindUntil = w.time + secondBlind;
        }
    }
    w.flightFrame = 0;
    w.holder = nobody;
    // Comes after the holder is cleared and the flight is set, so that the men get their targets
    // for a free ball at once and not only at the next regular update.
    updateMoveTargets(w, places, teams);
    return StepResult::None;
}

StepResult Simulation::take(int slot) {
    MatchState& w = world;
    const int side = sideOf(slot);
    const float speed = w.flight.speedAt(w.flightFrame);
    // Compared before w.side changes below. A team-mate who receives the ball leaves the side as
    // it is and has to decide at once.
    const bool lost = side != w.side;
    w.holder = slot;
    w.heldSince = w.time;
    w.pressedFor = 0;
    w.shot = false;
    w.interceptors = 0;
    w.receiver = nobody;
    if (lost) {
        w.side = side;
        note(slot, Event::Won);
        w.height = ballRadius;
        w.decideAt = w.time + w.dice.between(0.35f, 0.5f);
        w.arrivalSpeed = 0;
        w.pace = 3;
        for (const int i : slotsOf(otherSide(side)))
            if (i != w.chaser[otherSide(side)]) w.men[i].blindUntil = w.time + 0.5f;
        return StepResult::Lost;
    }
    // Never 0, because a value above 0 tells choose() and step() that the ball has just arrived.
    w.arrivalSpeed = std::max(speed, 0.1f);
    w.decideAt = w.time;
    return speed < firstTouchSpeed ? StepResult::FirstTouch : StepResult::Decide;
}

// Finds the player who gets the free ball.
StepResult Simulation::meet() {
    MatchState& w = world;
    const Vec from = w.flight.at(w.flightFrame - framesAStep).at, to = w.flight.at(w.flightFrame).at;
    // The save is tested first, as a saved shot ends at the keeper even if its flight would go on
    // into the goal. The goal comes before `out`, so it counts when one step passes both.
    if (w.flightFrame >= w.savedAt) {
        w.holder = w.keeper;
        w.side = sideOf(w.keeper);
        w.shot = false;
        w.savedAt = Flight::never;
        note(w.keeper, Event::Won);
        return StepResult::Missed;
    }
    if (w.flightFrame >= w.flight.goal) return StepResult::Goal;
    if (w.flightFrame >= w.flight.out) return w.shot ? StepResult::Missed : StepResult::Out;

    int best = nobody;
    float least = 100;
    const float speed = w.flight.speedAt(w.flightFrame);
    for (int slot = 0; slot < playerSlots; ++slot) {
        const Man& man = w.men[slot];
        const bool keeper = isKeeper(slot), comes = (w.interceptors >> slot & 1) != 0, mate = sideOf(slot) == w.side;
        // The kicker can't get his own ball back in this flight, and a team-mate gets it only if
        // he is marked in `interceptors`.
        if (slot == w.kicker || (mate && !comes) || w.time < man.standsUntil) continue;
        if (w.shot && (mate || keeper)) continue;
        const float against = std::abs(speed - dot(man.speed, unit(to - from)));
        // For an opponent who just happens to be near, a faster ball is harder to reach: standing
        // still, he reaches 0.7 m at a ball speed of 5 and 0.375 m at 15. Moving along with the
        // ball lowers the difference.
        float reach = w.shot ? 0.3f : keeper ? 1.1f : comes ? 0.85f : std::clamp(0.9f - 0.035f * against, 0.28f, 0.7f);
        const bool inBox = std::abs(own(sideOf(slot), man.at).x) > areaLine;
        if (w.isHigh() && !(keeper && w.height < keeperReach && inBox) && !(comes && inBox && w.height < 2.3f))
            continue;
        const float d = closest(man.at, from, to);
        if (d < reach && d < least) {
            least = d;
            best = slot;
        }
    }
    if (best == nobody) return StepResult::None;
    if (w.shot) return StepResult::Blocked;
    return take(best);
}

// An opponent close to the ball wins it or is beaten.
StepResult Simulation::tackle() {
    MatchState& w = world;
    const int side = sideOf(w.holder);
    const Man& man = w.men[w.holder];
    float nearest = 100;
    for (const int slot : fieldOf(otherSide(side))) {
        Man& other = w.men[slot];
        const Vec apart = other.at - man.at;
        nearest = std::min(nearest, length(apart));
        // Behind means more than about 107 degrees away from the holder's running direction. It
        // applies only while he runs faster than 1.5.
        const bool behind = length(man.speed) > 1.5f && dot(unit(apart), unit(man.speed)) < -0.3f;
        if (distance(other.at, w.ball) > 0.95f || behind || w.time < other.standsUntil || w.kicks) continue;
        if (w.dice.chance(0.45f)) {
            w.men[w.holder].standsUntil = w.time + 0.5f;
            // Cleared before take(), which spares the chaser when it sets blindUntil for the side
            // that lost the ball. Here the whole side is affected.
            w.chaser[side] = nobody;
            return take(slot);
        }
        // A beaten opponent has to wait half a second, otherwise he would get a new chance in the
        // next step.
        other.standsUntil = w.time + 0.5f;
    }
    w.pressedFor = nearest < 1.9f ? w.pressedFor + stepTime : 0;
    return StepResult::None;
}

// The ball's position at a frame of its flight. A saved shot ends at the keeper; if he stands, in front of his body.
Flight::Spot Simulation::flownTo(int frame) const {
    const MatchState& w = world;
    const Flight::Spot& spot = w.flight.at(std::min(frame, w.savedAt));
    if (frame < w.savedAt || w.dives()) return spot;
    const Vec man = w.men[w.keeper].at;
    // A standing keeper has the ball 0.38 m from his centre, on the side from which it came one
    // frame before.
    return {man + unit(w.flight.at(w.savedAt - 1).at - man) * before, spot.height};
}

// Moves the ball with the keeper's hands: down to the ground after a dive, otherwise in front of his body.
void Simulation::holdBall() {
    MatchState& w = world;
    const Man& man = w.men[w.keeper];
    const Vec way = w.ball - man.at;
    const Vec hands = man.at + (w.dives() ? unit(way, man.look) * std::min(length(way), arms) : man.look * before);
    const Vec pull = hands - w.ball;
    const float most = 5 * stepTime, sinks = 2.5f * stepTime;
    // Limits the pull to 5 m/s. Taking the larger length as divisor gives a factor of 1 for short
    // ways and avoids dividing by 0.
    w.ball += pull * (most / std::max(length(pull), most));
    w.height += std::clamp((w.dives() ? liesAt : holdsAt) - w.height, -sinks, sinks);
}

void Simulation::moveBall() {
    MatchState& w = world;
    if (w.holder != nobody) return w.holder == w.keeper ? holdBall() : carryBall();
    w.flightFrame += framesAStep;
    const Flight::Spot spot = flownTo(w.flightFrame);
    w.ball = spot.at;
    w.height = spot.height;
}

void Simulation::carryBall() {
    MatchState& w = world;
    const Man& man = w.men[w.holder];
    const float v = length(man.speed), phase = std::fmod(w.time - w.heldSince, touches) / touches;
    // The ball runs ahead and comes back once in each period, as half a sine wave: at a speed of
    // 5, from 0.42 m to 0.72 m and back. From about 6.3 on, the push stays at 0.38 m.
    const float ahead = 0.42f + std::min(0.38f, 0.06f * v) * std::sin(3.1416f * phase);
    const Vec place = man.at + man.look * ahead, way = place - w.ball;
    const float most = (v + 5) * stepTime, d = length(way);
    // The ball may move 5 m/s faster than the man, so it catches up with him after a turn or a
    // reception without jumping.
    w.ball = d > most ? w.ball + way * (most / d) : place;
    w.height = std::max(ballRadius, w.height - 5 * stepTime);
}

// Computes where the shot passes the keeper, and whether and when he dives.
void Simulation::awaitShot() {
    MatchState& w = world;
    w.men[w.keeper].standsUntil = w.time + 3;  // except for the dive
    const Vec keeper = stopsAt(w.men[w.keeper]);
    const int end = std::min({w.flight.goal, w.flight.out, Flight::framesAhead - 1});
    const bool saved = w.savedAt < Flight::never;
    w.passesAt = saved ? w.savedAt : 0;
    // For a shot that isn't saved, searches the frame at which the ball is nearest to the keeper.
    // For a saved one the loop doesn't run, as savedAt is that frame.
    for (int f = 1; f < end && !saved; ++f)
        if (distance(w.flight.at(f).at, keeper) < distance(w.flight.at(w.passesAt).at, keeper)) w.passesAt = f;
    const bool aside = distance(w.flight.at(w.passesAt).at, keeper) > atHisBody;
    // The dive should end when the ball passes, but can't start before the keeper reacts. Passing
    // at frame 25 gives a start at 13; passing at 10 gives 2 if saved, otherwise 6.
    if (aside && (saved || std::abs(w.flight.at(end).at.z) < 5))
        w.divesAt = std::max(w.passesAt - stretched, saved ? guesses : reacts);
}

// Moves the diving keeper by the distance that his arms don't cover. Returns his slot, or `nobody`.
int Simulation::dive() {
    MatchState& w = world;
    if (!w.shot || w.flightFrame < w.divesAt || w.flightFrame >= w.passesAt) return nobody;
    Man& keeper = w.men[w.keeper];
    const Vec way = w.flight.at(w.passesAt).at - keeper.at;
    // With the ball 3 m away he has to move 1.7 m for a save, but only 1.2 m otherwise, so that he
    // visibly falls short.
    const float rest = std::max(0.0f, length(way) - arms - (w.savedAt < Flight::never ? 0 : 0.5f));
    // Worked out anew in each step from the frames that remain, so he arrives as the ball passes.
    // The check above guarantees at least one frame.
    keeper.speed = unit(way) * std::min(rest / (float(w.passesAt - w.flightFrame) * frameTime), 4.5f);
    return w.keeper;
}

StepResult Simulation::step() {
    MatchState& w = world;
    // Returns before any time passes or anything changes, so calling step() again gives the same
    // answer until choose() sets a later decideAt or a kick.
    if (w.holder != nobody && !w.kicks && w.time >= w.decideAt)
        return w.arrivalSpeed > 0 && w.arrivalSpeed < firstTouchSpeed ? StepResult::FirstTouch : StepResult::Decide;
    const Vec ballBefore = w.ball;
    const float heightBefore = w.height;
    if (w.steps++ % 3 == 0) updateMoveTargets(w, places, teams);

    StepResult result = StepResult::None;
    if (w.holder != nobody) {
        Man& man = w.men[w.holder];
        if (w.kicks && w.time >= w.kickAt) {
            result = release();
        } else {
            const bool runs = w.carry.x != 0 || w.carry.z != 0;
            man.aim = runs ? man.at + w.carry * 10 : man.at + man.speed;
            man.pace = w.pace;
        }
    }
    if (result != StepResult::None) return result;

    // dive() runs before the move and sets the keeper's speed for it.
    moveMen(w.men, w.time, w.ball, dive());
    w.time += stepTime;
    moveBall();
    if (w.holder != nobody) result = tackle();
    const bool free = w.holder == nobody;
    // Recorded before meet(), while the ball still counts as flying, so that the halfway position
    // comes from the flight even in the step in which somebody gets it.
    record(ballBefore, heightBefore);
    return free ? meet() : result;
}

// After a goal the scorer runs to a visible position, avoiding opponents. His team-mates run to him, the opponents walk
// back.
void Simulation::moveAfterGoal(int slot, int scorer, Vec free) {
    Man& man = world.men[slot];
    const Man& happy = world.men[scorer];
    if (slot == scorer) {
        const Vec apart = man.at - world.men[nearestOf(world.men, otherSide(sideOf(slot)), man.at)].at;
        // Grows from 0 at 3.5 m to 1 at 2.5 m from the nearest opponent, and blends the chosen
        // spot with a point 3 m away from him.
        const float near = std::clamp(3.5f - length(apart), 0.0f, 1.0f);
        man.aim = viewOfGoal(world).inside(mix(free, man.at + unit(apart) * 3, near));
        man.pace = 6.5f;
    } else if (sideOf(slot) == sideOf(scorer)) {
        man.aim = happy.at;
        man.pace = 5.8f;
    } else {
        const Vec apart = man.at - happy.at;
        // Opponents within 3 m of the scorer run straight away from him, those beyond 6 m just
        // walk back. At 4.5 m it is 0.5, with a pace of 3.85.
        const float near = std::clamp(2 - length(apart) / 3, 0.0f, 1.0f);
        man.aim = man.at + mix(own(sideOf(slot), {1, 0}), unit(apart), near) * 4;
        man.pace = 2.2f + 3.3f * near;
    }
}

// Whether a player cheers: team-mates near the scorer, and the scorer himself once no opponent is close.
bool Simulation::cheers(int slot, int scorer) const {
    const Men& men = world.men;
    if (isKeeper(slot) || sideOf(slot) != sideOf(scorer) || distance(men[slot].at, men[scorer].at) >= 6) return false;
    const int opponent = nearestOf(men, otherSide(sideOf(slot)), men[slot].at);
    return slot != scorer || distance(men[slot].at, men[opponent].at) > 2;
}

void Simulation::runOut(int count, int scorer) {
    MatchState& w = world;
    const int first = frameCount(), last = first + count;
    // Bits are only added, so a man who has started to cheer goes on until the end, even if
    // cheers() turns false for him.
    std::uint32_t cheering = 0;
    const Vec free = scorer == nobody ? Vec{} : celebrationSpot(w, scorer);
    while (frameCount() < last) {
        const Vec ballBefore = w.ball;
        const float heightBefore = w.height;
        const float left = float(last - frameCount()) * frameTime, gone = float(frameCount() - first) * frameTime;
        for (int slot = 0; slot < playerSlots; ++slot) {
            Man& man = w.men[slot];
            if (left < 0.5f) {
                // In the last half second everybody's target is his own position, so the men come
                // to rest.
                man.aim = man.at;
            } else if (scorer != nobody && !isKeeper(slot)) {
                moveAfterGoal(slot, scorer, free);
            } else {
                man.aim = man.at + own(sideOf(slot), {-4, 0});  // back towards his own goal
                man.pace = isKeeper(slot) ? 0 : 2.2f;
            }
            if (scorer != nobody && gone > 0.7f && cheers(slot, scorer)) cheering |= 1u << slot;
        }
        moveMen(w.men, w.time, w.ball, nobody);
        w.time += stepTime;
        // Neither tackle() nor meet() is called here, so the ball goes on along its flight or with
        // its holder and nobody else can get it.
        moveBall();
        record(ballBefore, heightBefore);
        moments_.back().cheering = cheering;
    }
}

}  // namespace korvale::server::match
