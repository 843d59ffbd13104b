#pragma once

#include "server/world/Recurrence.h"

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace kept {
class Agenda;
}

namespace korvale::server {

class Game;

// The server's clock and scheduler. After a clock jump or a downtime, missed events run first, in order, each at its
// own due time; recurring ones only for the last 40 days.
//
// The clock never runs backwards by itself, neither after the system clock was set back nor after a restart, since that
// would delay all events.
class Scheduler {
public:
    using Later = std::function<void(std::int64_t millis, std::function<void()>)>;

    Scheduler(Game& game, Later later);

    std::int64_t now() const;  // in ms
    void set(std::int64_t millis);

    // Schedules an event for the handlers of HandlerRegistry::event(). Saved with the state.
    void scheduleAt(std::int64_t time, const std::string& event, std::int32_t number = 0);
    void after(std::int64_t millis, std::function<void()> f);  // not saved
    bool hasTimers() const { return !timers_.empty(); }        // calls of after() are pending

    void runDue();  // runs all events that are due

private:
    struct Repeated {
        Recurrence times;
        std::function<void()> run;
        std::int64_t next = 0;
    };

    kept::Agenda& agenda() const;
    std::int64_t clockMillis() const;
    void resetTo(std::int64_t millis);  // skips all recurring events before
    std::int64_t next() const;          // time of the next event
    void runNext();
    void wake();

    Game& game_;
    Later later_;
    std::int64_t offset_ = 0;                // added to clockMillis()
    std::optional<std::int64_t> eventTime_;  // due time of the running event
    std::vector<Repeated> repeated_;
    std::multimap<std::int64_t, std::function<void()>> timers_;
    std::int64_t wakeTime_ = std::numeric_limits<std::int64_t>::max();
};

}  // namespace korvale::server
