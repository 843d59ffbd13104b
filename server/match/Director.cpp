#include "server/match/Director.h"

#include <algorithm>
#include <bit>
#include <vector>

#include "server/match/Choices.h"
#include "server/match/Course.h"
#include "server/match/Shape.h"

namespace korvale::server::match {
namespace {

// A touch that may be taken back, with what else the man could have done.
struct Decision {
    Course::Mark mark;
    Choices choices;
    int tried = 0;
};

bool isReached(const Aim& aim, Vec ball) {
    const Station& station = aim.sketch.stations[std::size_t(aim.next)];
    if (station.way == Way::Carry) return ball.x > station.at.x - 2;
    if (distance(ball, station.at) < 11) return true;
    const bool backwards = aim.next > 0 && station.at.x < aim.sketch.stations[std::size_t(aim.next - 1)].at.x;
    return !backwards && !aim.loses && ball.x > station.at.x - 10;
}

// Stations that the ball has reached or passed are left out.
void moveOn(World& w, const Places& places) {
    Aim& aim = w.aim;
    const int before = aim.next;
    const bool received =
        aim.judged != w.heldSince;  // by a pass; who runs on by himself only gets to where he carries it
    aim.judged = w.heldSince;
    while (!aim.lastStationReached() && isReached(aim, own(aim.side, w.ball)) &&
           (received || aim.sketch.stations[std::size_t(aim.next)].way == Way::Carry))
        ++aim.next;
    if (aim.next != before || aim.runners[0] == kNobody) nameRunners(w, places);
}

bool isOver(const Aim& aim, News news, const World& w) {
    if (news == News::Lost) return aim.loses && w.time >= aim.from;
    if (aim.loses) return false;
    return news == (aim.goal ? News::Goal : News::Missed) && w.time >= aim.from;
}

// Nobody believes in a man who keeps the ball to himself, unless he is to carry it.
bool isSelfish(const Aim& aim, const World& w) {
    if (w.holder == kNobody || w.kicks) return false;
    const bool carries = aim.next > 0 && aim.sketch.stations[std::size_t(aim.next - 1)].way == Way::Carry;
    const bool isToCarry = !aim.lastStationReached() && aim.sketch.stations[std::size_t(aim.next)].way == Way::Carry;
    return !carries && !isToCarry && w.time - w.heldSince > 1.9f;
}

bool isHopeless(const Aim& aim, News news, const World& w) {
    return isSelfish(aim, w) || (news != News::None && news != News::Decide && news != News::FirstTouch) ||
           w.pressedFor > 1 || w.time > aim.to + (w.shot ? 2.0f : 0.4f);
}

}  // namespace

bool Director::bringAbout(Course& course, Moment moment, float budget) {
    std::vector<Decision> decisions;
    int failures = 0;
    float played = 0;
    World& w = course.world;
    bool began = moment == Moment::KickOff || w.time == 0;
    while (played < budget) {
        const News news = course.step();
        played += kStep;
        if (isOver(w.aim, news, w)) {
            effort_.seconds += played;
            return true;
        }
        const bool decides = news == News::Decide || news == News::FirstTouch;
        bool failed = isHopeless(w.aim, news, w);
        if (!failed && decides) {
            if (began)
                nameRunners(w, course.places);
            else
                moveOn(w, course.places);
            began = false;
            const bool firstTime = news == News::FirstTouch;
            Decision decision{course.mark(), {}, 1};
            decision.choices = w.aim.loses ? considerLosing(w, firstTime) : considerAttack(w, firstTime);
            failed = decision.choices.count == 0;
            if (!failed) {
                course.choose(decision.choices.list[0]);
                decisions.push_back(decision);
            }
        }
        if (!failed) continue;

        ++failures;
        int back = std::countr_zero(unsigned(failures));
        while (!decisions.empty() && (back-- > 0 || decisions.back().tried >= decisions.back().choices.count))
            decisions.pop_back();
        if (decisions.empty()) break;
        Decision& last = decisions.back();
        course.takeBack(last.mark);
        w.dice.disturb(std::uint32_t(failures));
        course.choose(last.choices.list[std::size_t(last.tried++)]);
    }
    effort_.seconds += played;
    return false;
}

namespace {

struct Window {
    float from, to;
};

// When the last touch may come, so that a match lasts about a minute whatever its score.
Window windowOf(int stretches) {
    if (stretches <= 2) return {11.3f, 16};
    if (stretches == 3) return {5.7f, 13.3f};
    return {3.7f, stretches >= 7 ? 12.0f : 13.3f};
}

// Who has arrived, who has laid on the goal.
void markPasses(std::vector<Event>& events) {
    for (std::size_t i = 0; i + 1 < events.size(); ++i)
        if (events[i].is(Event::Pass) && sideOf(events[i].slot) == sideOf(events[i + 1].slot))
            events[i].flags |= Event::Arrived;
    const auto goal = std::ranges::find_if(events, [](const Event& event) { return event.is(Event::Goal); });
    for (auto event = goal; event != events.begin() && goal != events.end();) {
        --event;
        if (sideOf(event->slot) != sideOf(goal->slot)) return;
        if (!event->is(Event::Pass) || event->slot == goal->slot) continue;
        event->flags |= Event::Assist;
        return;
    }
}

}  // namespace

Segment Director::play(const Stretch& stretch, const Teams& teams) {
    const Window window = windowOf(stretches_);
    std::vector<int> losers;
    if (stretch.attack != stretch.kickOff) losers.push_back(stretch.kickOff);
    if (stretches_ <= 2) losers.insert(losers.begin(), {stretch.kickOff, 1 - stretch.kickOff});

    for (float patience = 0;; ++effort_.restarts, patience += 0.1f) {
        Course course(teams, stretch.kickOff, (std::uint64_t(dice_.next()) << 32) | dice_.next());
        World& w = course.world;
        bool well = true;
        Moment moment = Moment::KickOff;
        for (std::size_t i = 0; i <= losers.size() && well; ++i) {
            const bool loses = i < losers.size();
            const Course::Mark start = course.mark();
            well = false;
            for (int tries = 0; tries < 3 && !well; ++tries) {
                course.takeBack(start);
                Aim& aim = w.aim = {};
                aim.side = loses ? losers[i] : stretch.attack;
                aim.loses = loses;
                aim.goal = stretch.goal;
                aim.runners.fill(kNobody);
                const bool won = i > 0;
                moment = loses ? Moment::Losing : won ? Moment::Won : Moment::KickOff;
                aim.sketch = book_.draw(moment, dice_);
                if (loses) {
                    aim.from = won ? w.time + dice_.between(1, 2) : dice_.between(1.8f, 3.5f);
                    aim.to = aim.from + 3;
                } else {
                    aim.from = won ? std::max(window.from, w.time + 3.3f) : window.from;
                    aim.to = won ? std::min(window.to, w.time + 8.7f) : window.to;
                    aim.to += patience;
                }
                w.dice.disturb(dice_.next());
                ++effort_.sketches;
                well = bringAbout(course, i == 0 ? Moment::KickOff : moment, loses ? 17.0f : 20.0f);
            }
        }
        if (!well) continue;
        book_.remember(moment, w.aim.sketch);

        Segment segment{.stretch = stretch};
        const int scorer = stretch.goal ? w.kicker : kNobody;
        if (stretch.goal) course.events.back().flags |= Event::Goal | Event::OnTarget;
        const int rest = int((stretch.goal ? 2.2f : 1.5f) * kFrameRate);
        course.runOut(rest + 2 - (int(course.frames.size()) + rest + 2) % 3, scorer);
        if (!stretch.goal) {
            // Who hears the end of it: the keeper plays on what he holds, and a ball that went out is his too.
            const int keeper = (1 - stretch.attack) * kTeam + 10;
            course.note(keeper, w.holder == keeper ? Event::Pass : 0);
        }
        markPasses(course.events);
        segment.frameCount = int(course.frames.size());
        segment.frames = std::move(course.frames);
        segment.events = std::move(course.events);
        if (stretch.kickOff == kAway)
            for (Frame& frame : segment.frames) {
                frame.ballX = std::int16_t(-frame.ballX);
                frame.ballZ = std::int16_t(-frame.ballZ);
                for (Frame::Man& man : frame.men) {
                    man.x = std::int16_t(-man.x);
                    man.z = std::int16_t(-man.z);
                }
            }
        return segment;
    }
}

}  // namespace korvale::server::match
