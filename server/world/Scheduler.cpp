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
constexpr std::int64_t madeUpFor = 40 * ServerClock::day;

std::int64_t systemMillis() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

// The day breaks before anything else that is due at midnight.
Scheduler::Scheduler(Game& game, Later later) : game_(game), later_(std::move(later)) {
    repeated_.push_back({Recurrence::daily(0), [this] { game_.breakDay(); }});
    for (const auto& [times, happen] : HandlerRegistry::instance().repeated())
        repeated_.push_back({times, [this, &happen = happen] { happen(game_); }});
}

kept::Agenda& Scheduler::agenda() const {
    return game_.part<kept::Agenda>(game_.accounts.world);
}

std::int64_t Scheduler::clockMillis() const {
    return game_.settings.clock ? game_.settings.clock() : systemMillis();
}

std::int64_t Scheduler::now() const {
    return moment_ ? *moment_ : clockMillis() + offset_;
}

void Scheduler::set(std::int64_t millis) {
    offset_ = millis - clockMillis();
    awakeAt_ = never;
    if (millis < agenda().until()) beginAt(millis);
    runDue();
}

void Scheduler::beginAt(std::int64_t millis) {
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

void Scheduler::cancel(const std::string& event, std::int32_t number) {
    auto& due = *agenda().mutable_due();
    due.erase(
        std::remove_if(due.begin(), due.end(),
                       [&](const kept::Due& entry) { return entry.event() == event && entry.number() == number; }),
        due.end());
}

void Scheduler::after(std::int64_t millis, std::function<void()> f) {
    soon_.emplace(now() + millis, std::move(f));
    wake();
}

void Scheduler::runDue() {
    if (moment_) return;  // it is one of those things that asks
    if (agenda().until() == 0) beginAt(now());
    offset_ += std::max<std::int64_t>(0, agenda().until() - now());
    const std::int64_t to = now(), from = std::max(agenda().until(), to - madeUpFor);
    for (Repeated& each : repeated_)
        if (each.next <= from) each.next = each.times.after(from);
    while (next() <= to) happenNext();
    moment_.reset();
    agenda().set_until(to);
    wake();
}

std::int64_t Scheduler::next() const {
    std::int64_t time = soon_.empty() ? never : soon_.begin()->first;
    for (const Repeated& each : repeated_) time = std::min(time, each.next);
    for (const kept::Due& due : agenda().due()) time = std::min(time, due.time());
    return time;
}

void Scheduler::happenNext() {
    const std::int64_t time = next();
    moment_ = std::max(time, agenda().until());
    agenda().set_until(*moment_);
    const auto happen = [this](const std::function<void()>& f) {
        rt::guarded([&] {
            try {
                game_.transact(f);
            } catch (const Refusal& refusal) {
                rt::logWarning("what was due is undone: error {}", refusal.code);
            }
        });
    };
    for (Repeated& each : repeated_)
        if (each.next == time) {
            each.next = each.times.after(time);
            return happen(each.happen);
        }
    if (!soon_.empty() && soon_.begin()->first == time) return happen(soon_.extract(soon_.begin()).mapped());
    auto& list = *agenda().mutable_due();
    const auto first = std::ranges::find(list, time, &kept::Due::time);
    const kept::Due due = *first;
    list.erase(first);
    for (const auto& [name, play] : HandlerRegistry::instance().events())
        if (name == due.event()) happen([&, &play = play] { play(game_, due.number()); });
}

void Scheduler::wake() {
    if (game_.settings.clock) return;  // timers run by the system's clock
    const std::int64_t time = next();
    if (moment_ || time >= awakeAt_) return;
    awakeAt_ = time;
    later_(std::max<std::int64_t>(time - now(), 1), [this, time] {
        if (awakeAt_ == time) awakeAt_ = never;
        runDue();
    });
}

}  // namespace korvale::server
