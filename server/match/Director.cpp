#include "server/match/Director.h"

#include "server/match/Choices.h"
#include "server/match/Shape.h"
#include "server/match/Simulation.h"

#include <algorithm>
#include <vector>

namespace korvale::server::match {
namespace {

// A decision that can be undone, with the player's other options.
struct Decision {
    Simulation::Snapshot snapshot;
    Choices choices;
    int tried = 0;
};
constexpr std::size_t maxDecisions = 40;  // a typical maximum, for reserve()

bool isReached(const Task& task, Vec ball) {
    const Waypoint& waypoint = task.waypoint();
    if (waypoint.way == Way::Carry) return ball.x > waypoint.at.x - 2;
    if (distance(ball, waypoint.at) < 11) return true;
    const bool backwards = task.next > 0 && waypoint.at.x < task.pattern.waypoints[task.next - 1].at.x;
    return !backwards && !task.loses && ball.x > waypoint.at.x - 10;
}

// Skips the waypoints that the ball has reached or passed.
void moveOn(MatchState& w, const Places& places) {
    Task& task = w.task;
    // The pass from the kick-off goes to the first waypoint.
    if (w.heldSince == 0) return chooseRunners(w, places);
    const int before = task.next;
    const bool received =
        task.judged != w.heldSince;  // by a pass; a player who keeps the ball only completes waypoints that are carries
    task.judged = w.heldSince;
    while (!task.lastWaypointReached() && isReached(task, own(task.side, w.ball)) && (received || task.isCarried()))
        ++task.next;
    if (task.next != before || task.runners[0] == nobody) chooseRunners(w, places);
}

bool isOver(const Task& task, StepResult result, const MatchState& w) {
    if (result == StepResult::Lost)
        return task.loses && w.time >= task.from && !task.pattern.repeats(own(task.side, w.ball)) &&
               (task.blunder().way != Way::Over || w.choice.astray);
    if (task.loses) return false;
    return result == (task.goal ? StepResult::Goal : StepResult::Missed) && w.time >= task.from;
}

bool holdsBallTooLong(const Task& task, const MatchState& w) {
    return w.holder != nobody && !w.kicks && w.time - w.heldSince > task.patience();
}

bool isDeadEnd(const Task& task, StepResult result, const MatchState& w) {
    const bool fliesFar = w.shot || (w.holder == nobody && w.choice.astray);
    return holdsBallTooLong(task, w) ||
           (result != StepResult::None && result != StepResult::Decide && result != StepResult::FirstTouch) ||
           w.pressedFor > (task.loses && task.blunder().way == Way::Carry ? 2 : 1) ||
           (task.loses ? w.uncontested && w.choice.astray : w.missed) || w.time > task.to + (fliesFar ? 2.0f : 0.4f);
}

}  // namespace

bool Director::backtrack(Simulation& course, float budget) {
    std::vector<Decision> decisions;
    decisions.reserve(maxDecisions);  // each one is large
    int failures = 0;
    float played = 0;
    MatchState& w = course.world;
    while (played < budget) {
        const StepResult result = course.step();
        played += stepTime;
        if (isOver(w.task, result, w)) return true;
        const bool decides = result == StepResult::Decide || result == StepResult::FirstTouch;
        bool failed = isDeadEnd(w.task, result, w);
        if (!failed && decides) {
            moveOn(w, course.places);
            const bool firstTime = result == StepResult::FirstTouch;
            Decision decision{course.snapshot(), {}, 1};
            decision.choices = w.task.loses ? considerTurnover(w, firstTime) : considerAttack(w, firstTime);
            failed = decision.choices.count == 0;
            if (!failed) {
                course.choose(decision.choices.list[0]);
                decisions.push_back(decision);
            }
        }
        if (!failed) continue;

        ++failures;
        int back = failures % 8 == 0 ? 4 : failures % 4 == 0 ? 1 : 0;
        while (!decisions.empty() && (back-- > 0 || decisions.back().tried >= decisions.back().choices.count))
            decisions.pop_back();
        if (decisions.empty()) break;
        Decision& last = decisions.back();
        course.restore(last.snapshot);
        w.dice.disturb(std::uint32_t(failures));
        course.choose(last.choices.list[last.tried++]);
    }
    return false;
}

namespace {

constexpr int maxPatterns = 2;  // patterns to try before the segment starts over

struct Window {
    float from, to;
};

// The period for the last touch, chosen so that a match lasts about a minute whatever its score.
Window windowOf(int segments) {
    if (segments <= 2) return {11.3f, 16};
    if (segments == 3) return {5.7f, 12.3f};
    return {3.7f, segments >= 7 ? 10.7f : 11.5f};
}

// Turns the pitch to the view of the side that kicks off.
void turnRound(std::vector<Frame>& frames) {
    const auto turn = [](std::int16_t& place) { place = std::int16_t(-place); };
    for (Frame& frame : frames) {
        turn(frame.ballX);
        turn(frame.ballZ);
        for (Frame::Man& man : frame.men) {
            turn(man.x);
            turn(man.z);
        }
    }
}

// After so many frames with the ball, the goal counts as the scorer's solo, without an assist.
constexpr int soloFrames = 46;

// Marks the passes that arrived, and the assist.
void markPasses(std::vector<Event>& events) {
    for (std::size_t i = 0; i + 1 < events.size(); ++i)
        if (events[i].is(Event::Pass) && sideOf(events[i].slot) == sideOf(events[i + 1].slot))
            events[i].flags |= Event::Arrived;
    const auto goal = std::ranges::find_if(events, [](const Event& event) { return event.is(Event::Goal); });
    auto received = goal;
    for (auto event = goal; event != events.begin() && goal != events.end();) {
        --event;
        if (sideOf(event->slot) != sideOf(goal->slot)) return;
        if (event->slot == goal->slot) received = event;
        if (!event->is(Event::Pass) || event->slot == goal->slot) continue;
        if (goal->frame - received->frame < soloFrames) event->flags |= Event::Assist;
        return;
    }
}

}  // namespace

// Draws the next task. A side that has just won the ball gets some time from then on.
Task Director::draw(const SegmentPlan& stretch, int side, bool loses, AttackStart moment, float now) {
    Task task;
    task.side = side;
    task.loses = loses;
    task.goal = stretch.goal;
    task.runners.fill(nobody);
    task.pattern = patterns_.draw(moment, dice_);
    const bool began = now > 0;
    if (loses) {
        task.from = began ? now + dice_.between(1, 2) : dice_.between(1.5f, 3);
        task.to = task.from + 3;
    } else {
        const Window window = windowOf(segmentCount_);
        task.from = began ? std::max(window.from, now + 3.3f) : window.from;
        task.to = began ? std::min(window.to, now + 8.7f) : window.to;
    }
    return task;
}

// Plays a segment from the kick-off to the last touch.
bool Director::lead(Simulation& course, const SegmentPlan& stretch, bool contested, float patience) {
    std::vector<int> losers;
    if (stretch.attack != stretch.kickOff) losers.push_back(stretch.kickOff);
    if (contested) losers.insert(losers.begin(), {stretch.kickOff, otherSide(stretch.kickOff)});
    for (std::size_t i = 0; i <= losers.size(); ++i) {
        const bool loses = i < losers.size();
        const AttackStart moment = loses ? AttackStart::Losing : i > 0 ? AttackStart::Won : AttackStart::KickOff;
        const Simulation::Snapshot start = course.snapshot();
        int tries = 0;
        do {
            if (tries++ == maxPatterns) return false;
            course.restore(start);
            course.world.task = draw(stretch, loses ? losers[i] : stretch.attack, loses, moment, course.world.time);
            course.world.task.to += patience;
            course.world.dice.disturb(dice_.next());
        } while (!backtrack(course, loses ? 10.0f : 30.0f));
        const Task& task = course.world.task;
        patterns_.remember(moment, task.pattern, own(task.side, course.world.ball));
    }
    return true;
}

Segment Director::play(const SegmentPlan& stretch, const Teams& teams) {
    const AttackPatterns seen = patterns_;
    // In matches with few segments the ball changes sides twice more; in others sometimes.
    const bool roomy = segmentCount_ <= 2;
    const bool wonBack = !roomy && stretch.attack == stretch.kickOff && dice_.chance(0.28f);
    // Each failed attempt allows a later last touch.
    for (float patience = wonBack ? 1.5f : 0;; patience += 0.4f) {
        Simulation course(teams, stretch.kickOff, (std::uint64_t(dice_.next()) << 32) | dice_.next());
        if (!lead(course, stretch, roomy || wonBack, patience)) {
            patterns_ = seen;
            continue;
        }

        const MatchState& w = course.world;
        if (stretch.goal) course.events.back().flags |= Event::Goal | Event::OnTarget;
        // Files need a multiple of three frames; each step adds two to the first one.
        const int rest = int((stretch.goal ? 2.2f : 1.5f) * frameRate) + 3;
        course.runOut(rest - (course.frameCount() + rest + 3) % 6, stretch.goal ? w.kicker : nobody);
        Segment segment{.stretch = stretch};
        segment.frames = course.toFrames();
        segment.frameCount = course.frameCount();
        if (stretch.kickOff == awaySide) turnRound(segment.frames);
        if (!stretch.goal) {
            // A missed chance ends with a touch by the keeper: a pass if he holds the ball, else a plain touch.
            const int keeper = keeperOf(otherSide(stretch.attack));
            course.note(keeper, w.holder == keeper ? Event::Pass : 0);
            course.events.back().frame = segment.frameCount - 1;
        }
        markPasses(course.events);
        segment.events = std::move(course.events);
        return segment;
    }
}

}  // namespace korvale::server::match
