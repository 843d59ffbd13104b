#include "server/Battles.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

namespace korvale::server {
namespace {

constexpr std::size_t kKept = 200;

int goals(double own, double other, std::mt19937& random) {
    const double share = own > 0 ? own / (own + std::max(other, 0.0)) : 0;
    return std::min(std::poisson_distribution<int>(0.1 + 4.2 * share * share)(random), 9);
}

void describe(const Side& side, wire::BattleUserInfoMsg& user) {
    user.set_user_id(side.userId);
    user.set_name(side.name);
    user.set_icon(side.icon);
    user.set_level(1);
    user.mutable_formation()->set_id(side.formation);
    user.mutable_formation()->set_lv(1);
    for (const wire::PlayerIdInfo& player : side.players) *user.add_player_info() = player;
}

// The last of a formation's slots is the goalkeeper; goals come from those before him, mostly from the front.
void nameScorers(const Side& side, int count, google::protobuf::RepeatedField<std::int32_t>& scorers,
                 std::mt19937& random) {
    if (side.players.size() < 2) return;
    std::geometric_distribution<std::size_t> slot(0.3);
    for (int i = 0; i < count; ++i)
        scorers.Add(side.players[std::min(slot(random), side.players.size() - 2)].player_id());
}

}  // namespace

Result Battles::play(const Side& home, const Side& away, std::mt19937& random) {
    Result result{std::to_string(++lastId_), goals(home.strength, away.strength, random),
                  goals(away.strength, home.strength, random)};
    Battle battle{result.battleId, {}};
    describe(home, *battle.process.mutable_left_user());
    describe(away, *battle.process.mutable_right_user());
    nameScorers(home, result.home, *battle.process.mutable_goal_a(), random);
    nameScorers(away, result.away, *battle.process.mutable_goal_b(), random);
    // Without a base address the client shows the result and plays nothing back.
    const nlohmann::json course{{"homeScore", result.home},
                                {"awayScore", result.away},
                                {"homeTacticsId", home.formation},
                                {"awayTacticsId", away.formation},
                                {"baseUrl", nullptr}};
    battle.process.set_battle_url(nlohmann::json{{"pvp", away.userId != 0}, {"battleJson", course.dump()}}.dump());
    battles_.push_back(std::move(battle));
    if (battles_.size() > kKept) battles_.pop_front();
    return result;
}

const wire::BattleProcessRspMsg* Battles::find(const std::string& id) const {
    const auto at = std::ranges::find(battles_, id, &Battle::id);
    return at == battles_.end() ? nullptr : &at->process;
}

}  // namespace korvale::server
