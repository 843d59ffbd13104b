#pragma once

#include <cstdint>
#include <deque>
#include <random>
#include <string>
#include <vector>

#include "match.pb.h"

namespace korvale::server {

// One team of a match. Its players are those of the player table, or of the computer's clubs.
struct Side {
    std::int32_t userId = 0;
    std::string name, icon;
    std::int32_t formation = 442;
    std::vector<wire::PlayerIdInfo> players{};  // in slot order
    double strength = 0;
};

struct Result {
    std::string battleId;
    int home = 0, away = 0;

    bool won() const { return home > away; }
    int stars() const { return won() ? std::min(home - away, 3) : 0; }
};

// Matches that the server has worked out. Clients fetch the newest ones by their ids.
class Battles {
public:
    // The away side is another user when its id says so.
    Result play(const Side& home, const Side& away, std::mt19937& random);
    const wire::BattleProcessRspMsg* find(const std::string& id) const;

private:
    struct Battle {
        std::string id;
        wire::BattleProcessRspMsg process;
    };
    std::deque<Battle> battles_;
    std::int64_t lastId_ = 0;
};

}  // namespace korvale::server
