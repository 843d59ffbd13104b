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

// The server's clock, and what happens by it whether anybody is logged in or not. However far the clock jumps, all
// that was due in between happens first, in order, and finds its own time on the clock; so it does after the server
// was down. Of what repeats, only the last weeks are made up for.
//
// By itself the clock never runs back: not when the system's is put back, nor when a server ends whose clock was set
// ahead. Whatever waits for its time would wait once more as long.
class Scheduler {
public:
    using Later = std::function<void(std::int64_t millis, std::function<void()>)>;

    Scheduler(Game& game, Later later);

    std::int64_t now() const;  // in ms
    void set(std::int64_t millis);

    // Lets features play an event of that name, with this number, at a time; kept between runs of the server.
    void scheduleAt(std::int64_t time, const std::string& event, std::int32_t number = 0);
    void cancel(const std::string& event, std::int32_t number = 0);
    void after(std::int64_t millis, std::function<void()> f);  // as long as this server runs
    bool delays() const { return !soon_.empty(); }             // something that after() was told

    void runDue();  // lets happen what is due by now

private:
    struct Repeated {
        Recurrence times;
        std::function<void()> happen;
        std::int64_t next = 0;
    };

    kept::Agenda& agenda() const;
    std::int64_t clockMillis() const;
    void beginAt(std::int64_t millis);  // nothing is due before
    std::int64_t next() const;          // when the next thing is due
    void happenNext();
    void wake();

    Game& game_;
    Later later_;
    std::int64_t offset_ = 0;             // to clockMillis()
    std::optional<std::int64_t> moment_;  // of what is happening
    std::vector<Repeated> repeated_;
    std::multimap<std::int64_t, std::function<void()>> soon_;
    std::int64_t awakeAt_ = std::numeric_limits<std::int64_t>::max();
};

}  // namespace korvale::server
