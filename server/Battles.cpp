#include "server/Battles.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <random>

#include "kept/world.pb.h"
#include "runtime/base/Numbers.h"
#include "server/Game.h"

namespace korvale::server {
namespace {

constexpr std::int32_t kKept = 200;

int drawGoals(double own, double other, std::mt19937& random) {
    const double share = own > 0 ? own / (own + std::max(other, 0.0)) : 0;
    return std::min(std::poisson_distribution<int>(0.1 + 4.2 * share * share)(random), 9);
}

// The last of a formation's slots is the goalkeeper; goals come from those before him, mostly from the front.
std::vector<std::int32_t> drawScorers(const Side& side, int count, std::mt19937& random) {
    std::vector<std::int32_t> scorers;
    if (side.players.size() < 2) return scorers;
    std::geometric_distribution<std::size_t> slot(0.3);
    for (int i = 0; i < count; ++i)
        scorers.push_back(side.players[std::min(slot(random), side.players.size() - 2)].player_id());
    return scorers;
}

Figures drawFigures(const Side& own, const Side& other, std::mt19937& random) {
    const auto upTo = [&](int most) { return std::uniform_int_distribution<int>(0, most)(random); };
    Figures figures;
    figures.goals = drawGoals(own.strength, other.strength, random);
    figures.scorers = drawScorers(own, figures.goals, random);
    figures.onTarget = figures.goals + upTo(4);
    figures.shots = figures.onTarget + upTo(6);
    figures.corners = upTo(7);
    figures.fouls = upTo(6);
    return figures;
}

// Who is stronger has more of the ball.
void shareTheBall(const Side& home, const Side& away, Result& result, std::mt19937& random) {
    const double both = home.strength + away.strength;
    const double share = 50 + 30 * (both > 0 ? home.strength / both - 0.5 : 0) + double(random() % 9) - 4;
    result.home.possession = int(std::lround(share));
    result.away.possession = 100 - result.home.possession;
    for (Figures* side : {&result.home, &result.away}) side->passes = side->possession * 2 / 3 + int(random() % 12);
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

void record(const Side& home, const Side& away, const Result& result, wire::BattleProcessRspMsg& record) {
    record.Clear();
    record.set_err_code(0);
    describe(home, *record.mutable_left_user());
    describe(away, *record.mutable_right_user());
    record.mutable_goal_a()->Add(result.home.scorers.begin(), result.home.scorers.end());
    record.mutable_goal_b()->Add(result.away.scorers.begin(), result.away.scorers.end());
    // Without a base address the client shows the result and plays nothing back.
    const nlohmann::json course{{"homeScore", result.home.goals},
                                {"awayScore", result.away.goals},
                                {"homeTacticsId", home.formation},
                                {"awayTacticsId", away.formation},
                                {"baseUrl", nullptr}};
    record.set_battle_url(nlohmann::json{{"pvp", away.userId != 0}, {"battleJson", course.dump()}}.dump());
}

}  // namespace

Result Battles::play(const Side& home, const Side& away) {
    auto& count = game_.world<kept::MatchCount>();
    const std::int32_t id = count.last_id() + 1;
    count.set_last_id(id);
    std::mt19937 random{std::uint32_t(id)};
    Result result{std::to_string(id), drawFigures(home, away, random), drawFigures(away, home, random)};
    shareTheBall(home, away, result, random);
    record(home, away, result, game_.world<wire::BattleProcessRspMsg>(id % kKept));
    return result;
}

const wire::BattleProcessRspMsg* Battles::find(const std::string& id) const {
    const std::int32_t last = game_.world<kept::MatchCount>().last_id();
    const auto number = rt::wholeInt(id);
    if (!number || *number < 1 || *number > last || *number <= last - kKept) return nullptr;
    return &game_.world<wire::BattleProcessRspMsg>(int(*number % kKept));
}

}  // namespace korvale::server
