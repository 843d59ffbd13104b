/*
 * Runs recurring tasks, stored events and timers in order of time, by a clock that is offset_
 * ahead of the system's or the configured one. runDue() does the work, and wake() requests its
 * next call through later_. While an event runs, eventTime_ holds now() at the time of the event.
 * Stored events and `until`, the time reached so far, belong to the world's data; timers exist
 * only in this object.
 */
#include "server/world/Scheduler.h"

#include "data/user/ServerClock.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "server/world/Game.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/Refusal.h"

#include "kept/world.pb.h"

#include <algorithm>
#include <chrono>

namespace korvale::server {
namespace {

constexpr std::int64_t never = std::numeric_limits<std::int64_t>::max();
constexpr std::int64_t maxCatchUp = 40 * ServerClock::day;

std::int64_t systemMillis() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

// The daily updates come first among the events at midnight.
Scheduler::Scheduler(Game& game, Later later) : game_(game), later_(std::move(later)) {
    repeated_.push_back({Recurrence::daily(0), [this] { game_.breakDay(); }});
    // Refers to the functions in the registry, so features have to register before the game is
    // created.
    for (const auto& [times, run] : HandlerRegistry::instance().repeated())
        repeated_.push_back({times, [this, &run = run] { run(game_); }});
}

kept::Agenda& Scheduler::agenda() const {
    return game_.part<kept::Agenda>(game_.accounts.world);
}

std::int64_t Scheduler::clockMillis() const {
    return game_.settings.clock ? game_.settings.clock() : systemMillis();
}

std::int64_t Scheduler::now() const {
    return eventTime_ ? *eventTime_ : clockMillis() + offset_;
}

void Scheduler::set(std::int64_t millis) {
    offset_ = millis - clockMillis();
    // The pending wake-up was computed for the old time; this lets wake() request another.
    wakeTime_ = never;
    if (millis < agenda().until()) resetTo(millis);
    runDue();
}

void Scheduler::resetTo(std::int64_t millis) {
    agenda().set_until(millis);
    for (Repeated& each : repeated_) each.next = each.times.after(millis);
}

void Scheduler::scheduleAt(std::int64_t time, const std::string& event, std::int32_t number) {
    kept::Due& due = *agenda().add_due();
    due.set_time(time);
    due.set_event(event);
    due.set_number(number);
    wake();
}

// Unlike a stored event, a timer remains when the transaction that set it is rolled back.
void Scheduler::after(std::int64_t millis, std::function<void()> f) {
    timers_.emplace(now() + millis, std::move(f));
    wake();
}

void Scheduler::runDue() {
    if (eventTime_) return;  // called by an event
    if (agenda().until() == 0) resetTo(now());
    // Time never falls behind `until`: if that is 5,000 and the clock says 4,000, the offset grows
    // by 1,000.
    offset_ += std::max<std::int64_t>(0, agenda().until() - now());
    // After a pause of 60 days, recurring tasks are caught up for the last 40 only; stored events
    // all run.
    const std::int64_t to = now(), from = std::max(agenda().until(), to - maxCatchUp);
    for (Repeated& each : repeated_)
        if (each.next <= from) each.next = each.times.after(from);
    while (next() <= to) runNext();
    eventTime_.reset();
    agenda().set_until(to);
    wake();
}

std::int64_t Scheduler::next() const {
    std::int64_t time = timers_.empty() ? never : timers_.begin()->first;
    for (const Repeated& each : repeated_) time = std::min(time, each.next);
    for (const kept::Due& due : agenda().due()) time = std::min(time, due.time());
    return time;
}

void Scheduler::runNext() {
    const std::int64_t time = next();
    // An event scheduled for the past runs at the time already reached, so time doesn't go back.
    eventTime_ = std::max(time, agenda().until());
    agenda().set_until(*eventTime_);
    const auto run = [this](const std::function<void()>& f) {
        rt::guarded([&] {
            try {
                game_.transact(f);
            } catch (const Refusal& refusal) {
                rt::logWarning("scheduled event rolled back: error {}", refusal.code);
            }
        });
    };
    for (Repeated& each : repeated_)
        if (each.next == time) {
            // Advanced before the run, so that a failing task isn't due again at once.
            each.next = each.times.after(time);
            return run(each.run);
        }
    if (!timers_.empty() && timers_.begin()->first == time) return run(timers_.extract(timers_.begin()).mapped());
    auto& list = *agenda().mutable_due();
    const auto first = std::ranges::find(list, time, &kept::Due::time);
    // Copied, because erasing destroys the entry. It is removed before it runs, and without a
    // handler of its name it just disappears.
    const kept::Due due = *first;
    list.erase(first);
    for (const auto& [name, play] : HandlerRegistry::instance().events())
        if (name == due.event()) run([&, &play = play] { play(game_, due.number()); });
}

void Scheduler::wake() {
    if (game_.settings.clock) return;  // timers use the system clock
    const std::int64_t time = next();
    // An earlier wake-up suffices, since runDue() requests the next one when it ends.
    if (eventTime_ || time >= wakeTime_) return;
    wakeTime_ = time;
    later_(std::max<std::int64_t>(time - now(), 1), [this, time] {
        // A wake-up replaced by an earlier one still fires, but must not clear the time of
        // another.
        if (wakeTime_ == time) wakeTime_ = never;
        runDue();
    });
}

}  // namespace korvale::server
