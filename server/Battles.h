#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "match.pb.h"

namespace korvale::server {

class Game;

// One team of a match. Its players are those of the player table, or of the computer's clubs.
struct Side {
    std::int32_t userId = 0;  // 0: a club of the computer
    std::string name, icon;
    std::int32_t formation = 442;
    std::vector<wire::PlayerIdInfo> players{};  // in slot order
    double strength = 0;
};

// What a side did in a match.
struct Figures {
    int goals = 0;
    std::vector<std::int32_t> scorers{};  // by the player table, one for each goal in their order
    int possession = 50;                  // percent
    int shots = 0, onTarget = 0, corners = 0, fouls = 0, passes = 0;
};

struct Result {
    std::string battleId;
    Figures home{}, away{};

    bool won() const { return home.goals > away.goals; }  // by the home side
    int stars() const { return won() ? std::min(home.goals - away.goals, 3) : 0; }
};

// The one door to matches. Whoever needs a result says who plays against whom; the match's id is the seed of all that
// happens in it, so the same sides play the same match under the same id.
class Battles {
public:
    explicit Battles(Game& game) : game_(game) {}

    Result play(const Side& home, const Side& away);

    // The record that clients ask for by the id; the newest ones are kept.
    const wire::BattleProcessRspMsg* find(const std::string& id) const;

private:
    Game& game_;
};

}  // namespace korvale::server
