/*
 * Turns the touches of a segment and the positions on each frame into commentary events. update()
 * moves on to the touch that is current, judges it on its own frame, and then watches the ball and
 * its carrier until the next touch. The zones set by classify() serve the pass and carrier checks,
 * while ballOwner_, offSide_ and the other flags carry results over to later touches. Some results
 * are also marked on the segment's touches themselves.
 */
#include "data/match/MatchEventAnalyzer.h"

#include "data/match/MatchSegment.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace korvale {
namespace {

constexpr int longCarryFrames = 24;  // minimum frames with the ball for a long carry
// Height is negative y, so -1.5 lies 1.5 metres above the pitch.
constexpr double longDistance = 20, headHeight = -1.5;

// The distance towards the goal that the side attacks. The home side attacks towards positive x.
double forwards(int side, double x) {
    return side == side::Home ? x : -x;
}
int attackedGoal(int side) {
    return -side;
}

}  // namespace

const KickEvent& MatchEventAnalyzer::current() const {
    return segment_.events.kicks[currentIndex_];
}

const KickEvent* MatchEventAnalyzer::next() const {
    return nextIndex_ < segment_.events.kicks.size() ? &segment_.events.kicks[nextIndex_] : nullptr;
}

int MatchEventAnalyzer::sideOf(const KickEvent& kick) const {
    return segment_.playerTeamIds[kick.playerId];
}

bool MatchEventAnalyzer::isKeeper(const KickEvent& kick) const {
    return kick.hasPlayer() && segment_.playerPositions[kick.playerId] == FormationConst::keeper;
}

int MatchEventAnalyzer::nextIn(int frame) const {
    return next() ? next()->frame - frame : 0;
}

void MatchEventAnalyzer::report(MatchEvent event) {
    happened.emit(event, current().playerId);
}

void MatchEventAnalyzer::update(int frame) {
    const auto& kicks = segment_.events.kicks;
    if (kicks.empty()) return;
    while (nextIndex_ < kicks.size() && kicks[nextIndex_].frame < frame) currentIndex_ = nextIndex_++;
    // Frames must come in rising order, as the indexes only move on. Until the first touch both
    // are 0, so current() already returns that coming touch.
    if (nextIndex_ < kicks.size() && kicks[nextIndex_].frame == frame) currentIndex_ = nextIndex_++;
    // The calls below index the segment's arrays with playerId, so a touch without a player must
    // stop here.
    if (!current().hasPlayer()) return;
    if (current().code == 0) followCarrier(frame);
    if (current().frame == frame) {
        report(MatchEvent::kick);
        classify();
    }
    watchBall();
    watchCarrier();
}

void MatchEventAnalyzer::followCarrier(int frame) {
    // More than 24 frames must remain until the next touch, also at the later marks: for touches
    // at 100 and 180, frame 148 still has 32 left and reports. Without a next touch nextIn() is 0,
    // and nothing is reported.
    if (isKeeper(current()) || current().throwIn || nextIn(frame) <= longCarryFrames) return;
    const int carried = frame - current().frame;
    if (carried == 0) report(MatchEvent::carryBallLongTime);
    if (carried == 2 * longCarryFrames) report(MatchEvent::carryBallLongTime2);
    if (carried == 4 * longCarryFrames) report(MatchEvent::carryBallLongTime1);
}

void MatchEventAnalyzer::classify() {
    const KickEvent& kick = current();
    from_ = {kick.x, kick.y};
    to_ = next() ? PitchZone(next()->x, next()->y) : PitchZone();
    const bool fouled = next() && next()->is(KickEvent::Foul) && !foulPending_;
    foulPending_ = fouled;
    // offSide_ comes from an earlier arrived pass, as classifyPass() runs further down: it is the
    // receiver's touch that has the foul next.
    if (fouled) report(offSide_ ? MatchEvent::offSide : MatchEvent::foul);

    constexpr int shots =
        KickEvent::Goal | KickEvent::CrossBar | KickEvent::Post | KickEvent::ShootOnTarget | KickEvent::Shoot;
    if (kick.code & shots) return classifyShot();
    if (kick.is(KickEvent::Assist)) return report(MatchEvent::assist);
    if (kick.is(KickEvent::Corner)) return report(MatchEvent::cornerKick);
    if (kick.is(KickEvent::Intercept)) {
        // A brief touch by the other side doesn't change ballOwner_ here; that takes more than 24
        // frames of possession.
        if (possessionFrames() <= longCarryFrames || ballOwner_ == sideOf(kick)) return;
        ballOwner_ = sideOf(kick);
        return report(isKeeper(kick) ? MatchEvent::save : MatchEvent::intercept);
    }
    if (kick.is(KickEvent::Pass)) classifyPass();
}

void MatchEventAnalyzer::classifyShot() {
    const KickEvent& kick = current();
    const bool close = from_.inPenaltyArea(-1) || from_.inPenaltyArea(1);
    report(!close                            ? MatchEvent::longShoot
           : segment_.ballPos.y < headHeight ? MatchEvent::headShoot
                                             : MatchEvent::shoot);
    // Stays set for the rest of the segment, which keeps watchBall() from reporting a corner or
    // goal kick once the ball is over the line.
    goalSeen_ |= kick.is(KickEvent::Goal);
    if (kick.is(KickEvent::Goal)) return report(MatchEvent::goal);
    if (kick.is(KickEvent::CrossBar)) return report(MatchEvent::shootOnCrossbar);
    if (kick.is(KickEvent::Post)) return report(MatchEvent::shootOnPost);
    if (kick.is(KickEvent::ShootOnTarget)) report(MatchEvent::shootOnTarget);
}

void MatchEventAnalyzer::classifyPass() {
    const KickEvent* to = next();
    if (!to) return;
    const bool arrived = current().is(KickEvent::PassSuccess);
    // Judged on the frame of the pass, while playerPos still shows where everyone stood when the
    // ball was played.
    if (arrived) offSide_ = isOffSide(*to);
    if (to->frame - current().frame > 6) {
        const bool far = std::hypot(to->x - current().x, to->y - current().y) > longDistance;
        // A pass of 25 metres goes to longPass() even if it doesn't arrive, a shorter one is only
        // looked at if it does. What shortPass() turns down can still become a plain passSuccess
        // below.
        if (far && !to->is(KickEvent::Corner) ? longPass(*to) : arrived && shortPass(*to)) return;
    }
    if (arrived && !to->is(KickEvent::Corner) && !to->is(KickEvent::Foul) && !to->throwIn)
        report(MatchEvent::passSuccess);
}

bool MatchEventAnalyzer::goesIntoArea() const {
    const int goal = attackedGoal(ballOwner_);
    return to_.inPenaltyArea(goal) && !from_.inPenaltyArea(goal);
}

// Returns true, since a long pass is reported at most once.
bool MatchEventAnalyzer::longPass(const KickEvent& to) {
    if (isKeeper(current())) return true;
    const int side = sideOf(current());
    const double way = forwards(side, to.x - current().x);
    const bool cleared = way > longDistance && from_.inPenaltyArea(side) && (side == side::Away || ballOwner_ != side);
    // The first match wins, so the special cases stand before the ones that only look at distance.
    report(from_.inWing() && to_.inWing() && from_.band != to_.band ? MatchEvent::longPassOtherSide
           : cleared                                                ? MatchEvent::clearKick
           : to_.inWing() && from_.band != to_.band                 ? MatchEvent::longPassToWing
           : goesIntoArea()                                         ? MatchEvent::longPassToPenaltyArea
           : way > longDistance                                     ? MatchEvent::longPassForward
                                                                    : MatchEvent::longPass);
    return true;
}

bool MatchEventAnalyzer::shortPass(const KickEvent& to) {
    const int side = sideOf(current());
    const double way = forwards(side, to.x - current().x);
    if (from_.inMiddle() && to_.inMiddle() && ballOwner_ == side && way > 6) {
        if (followsTeamMate()) report(MatchEvent::shortPassesInMid);
        // True even without a report: a pass of more than 6 metres forward through the middle then
        // isn't announced as passSuccess either.
        return true;
    }
    if (goesIntoArea()) return report(MatchEvent::passToPenaltyArea), true;
    if (way < -10) return report(isKeeper(current()) ? MatchEvent::passBackGK : MatchEvent::passBack), true;
    return false;
}

bool MatchEventAnalyzer::followsTeamMate() const {
    for (std::size_t i = currentIndex_; i > 0; --i) {
        const KickEvent& before = segment_.events.kicks[i];
        if (!before.hasPlayer() || sideOf(before) != sideOf(current())) return false;
        if (before.playerId != current().playerId) return true;
    }
    return false;
}

// The number of frames for which the side of the current touch keeps the ball from now on.
int MatchEventAnalyzer::possessionFrames() const {
    const auto& kicks = segment_.events.kicks;
    int frames = 0;
    std::size_t start = currentIndex_;
    for (std::size_t i = currentIndex_; i < kicks.size(); ++i) {
        const bool arrived = kicks[i].is(KickEvent::PassSuccess);
        if (!arrived && !kicks[i].is(KickEvent::Pass) && !kicks[i].is(KickEvent::Shoot)) continue;
        // With touches at 100 and 118, an arrived pass at 110 and a lost one at 130, this adds 11
        // and 13; the total of 24 isn't more than longCarryFrames, so classify() drops the
        // interception. The flight from 110 to 118 isn't counted.
        frames += kicks[i].frame - kicks[std::min(start, i)].frame + 1;
        if (!arrived) break;
        start = i + 1;
    }
    return frames;
}

bool MatchEventAnalyzer::isOffSide(const KickEvent& receiver) const {
    if (!receiver.hasPlayer()) return false;
    const int side = sideOf(current());
    const double line = forwards(side, segment_.playerPos[receiver.playerId].x);
    if (line < 0) return false;
    int behind = 0;
    for (int i = 0; i < playerSlots; ++i)
        behind += segment_.playerTeamIds[i] != side && forwards(side, segment_.playerPos[i].x) > line;
    // The goalkeeper counts like any other opponent, so a receiver with only him ahead is offside.
    return behind < 2;
}

void MatchEventAnalyzer::watchBall() {
    const double x = segment_.ballPos.x, z = segment_.ballPos.z, across = std::abs(z);
    // Only the frame on which the ball goes out gets past the next line; later frames outside
    // return there.
    const bool wasOut = std::exchange(out_, PitchZone(x, z).isOut());
    if (!out_ || wasOut) return;
    ballOwner_ = -sideOf(current());
    if (std::abs(x) <= PitchZone::HALFWIDTH) {
        report(MatchEvent::outThrowIn);
        // Silences followCarrier() for the rest of this touch.
        segment_.events.kicks[currentIndex_].throwIn = true;
    } else if (!goalSeen_) {
        constexpr std::array<double, 4> wide{4, 5, 6.5, 10};
        // Counts the limits that the ball has reached: 5.2 metres from the middle reaches 4 and 5,
        // which gives shootOut2. The five shootOut values of MatchEvent must therefore stay
        // consecutive and in order.
        const auto by = std::ranges::upper_bound(wide, across) - wide.begin();
        if (current().is(KickEvent::Shoot)) report(MatchEvent(int(MatchEvent::shootOut) + int(by)));
        if (next() && isKeeper(*next()))
            report(MatchEvent::outGateKick);
        else if (across > 4)
            report(MatchEvent::outCornerKick);
    }
}

void MatchEventAnalyzer::watchCarrier() {
    KickEvent& kick = segment_.events.kicks[currentIndex_];
    if (kick.is(KickEvent::Pass) || kick.is(KickEvent::Shoot) || kick.zoneEventDone) return;
    if (!from_.inMiddle() && !from_.inWing()) return;
    const glm::vec3& place = segment_.playerPos[kick.playerId];
    const PitchZone now(place.x, place.z);
    const int goal = attackedGoal(sideOf(kick));
    const auto entered = [&](MatchEvent event) {
        // Marked on the touch, so that it yields at most one zone event; the order of the tests
        // below decides which.
        kick.zoneEventDone = true;
        report(event);
    };
    if (now.inCorner(goal) && !kick.is(KickEvent::Corner)) return entered(MatchEvent::enterBottom);
    if (from_.inMiddle() && now.inWing()) return entered(MatchEvent::enterWing);
    if (now.inPenaltyArea(goal)) entered(MatchEvent::breakToPenaltyArea);
}

}  // namespace korvale
