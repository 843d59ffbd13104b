/*
 * Ranks all accounts, bots included, by team power and by their best player, and shows how many
 * ranks each has moved since the ranks were last kept. Both rankings are computed anew from the
 * current state at each request. Only the order of account ids is stored, once a day at 23:59, in
 * the world's kept::Ranks. One template fills the rows for both, and a lambda for each ranking
 * writes the fields.
 */
#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/rivals/Managers.h"
#include "server/rules/Power.h"

#include "kept/ranks.pb.h"
#include "match.pb.h"

#include <algorithm>

// Rankings of the strongest teams and of the strongest players.
namespace korvale::server {
namespace {

constexpr std::size_t shown = 50;

struct Team {
    Account* account;
    const wire::EnterGameRspMsg* state;
    std::int32_t power;
    // A negative index means that there is no best player; otherwise it is a position in the
    // players of `state`.
    Account::BestPlayer best;
};

std::vector<Team> teams(Game& game) {
    std::vector<Team> all;
    for (const auto& [id, account] : game.accounts.all())
        all.push_back({account.get(), &game.readPart<wire::EnterGameRspMsg>(*account), powerOf(game, *account),
                       bestPlayerOf(game, *account)});
    return all;
}

std::vector<Team> byPower(Game& game) {
    std::vector<Team> all = teams(game);
    // The stable sort leaves teams of equal power in the order in which the accounts were gone
    // through.
    std::ranges::stable_sort(all, std::ranges::greater(), &Team::power);
    return all;
}

std::vector<Team> byBestPlayer(Game& game) {
    std::vector<Team> all = teams(game);
    // These teams must go, because rankPlayers uses the index to read the player. An account
    // without a best player therefore gets no own row filled either.
    std::erase_if(all, [](const Team& team) { return team.best.index < 0; });
    std::ranges::stable_sort(all, std::ranges::greater(), [](const Team& team) { return team.best.power; });
    return all;
}

using Board = google::protobuf::RepeatedField<std::int32_t>;

void keep(const std::vector<Team>& all, Board& board) {
    board.Clear();
    // The position on the board is all that tells the rank later: index 0 is rank 1. The whole
    // ranking is kept, not just the rows shown, so a rise can also be told for an own row far
    // down.
    for (const Team& team : all) board.Add(team.account->id);
}

// The number of ranks that a team has gained since yesterday.
std::int32_t riseOf(const Team& team, std::int32_t place, const Board& yesterday) {
    const auto before = std::ranges::find(yesterday, team.account->id);
    // Index 6 yesterday was rank 7, so a team now at place 4 gets 6 + 1 - 4 = 3; a fall from rank
    // 2 to 5 gives -3. A team that was not on the board gets 0.
    return before == yesterday.end() ? 0 : std::int32_t(before - yesterday.begin()) + 1 - place;
}

// Fills a ranking and the requesting account's own row; `describe` gets the row, the team and its rank from 1.
template <class Rows, class Own, class Describe>
void rank(RequestContext& context, std::vector<Team>& all, Rows& rows, Own& own, Describe describe) {
    // Goes on past the rows shown, since the requesting account may stand anywhere. If it is among
    // the first 50, it is described twice, in the list and in its own row.
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (i < shown) describe(*rows.Add(), all[i], std::int32_t(i) + 1);
        if (all[i].account == &context.account) describe(own, all[i], std::int32_t(i) + 1);
    }
}

void keepRanks(Game& game) {
    auto& ranks = game.world<kept::Ranks>();
    keep(byPower(game), *ranks.mutable_teams());
    keep(byBestPlayer(game), *ranks.mutable_players());
}

void rankTeams(RequestContext& context, const wire::FightingCapacityRankReqMsg&,
               wire::FightingCapacityRankRspMsg& answer) {
    std::vector<Team> all = byPower(context.game);
    const Board& yesterday = context.game.world<kept::Ranks>().teams();
    rank(context, all, *answer.mutable_user_ranks(), *answer.mutable_self_rank(),
         [&](wire::FightingCapacityUserInfoMsg& row, const Team& team, std::int32_t place) {
             row.set_user_id(team.account->id);
             row.set_rank(place);
             // The icon is kept as text; without a number in it, the row shows icon 1.
             row.set_icon(rt::parseIntPrefix(team.state->user().icon()).value_or(1));
             row.set_name(team.state->user().nickname());
             row.set_exp(levelOf(*team.state));
             row.set_fighting_capacity(team.power);
             row.set_change_rank(riseOf(team, place, yesterday));
         });
}

void rankPlayers(RequestContext& context, const wire::PlayerRankReqMsg&, wire::PlayerRankRspMsg& answer) {
    std::vector<Team> all = byBestPlayer(context.game);
    const Board& yesterday = context.game.world<kept::Ranks>().players();
    rank(context, all, *answer.mutable_player_ranks(), *answer.mutable_self_player_rank(),
         [&](wire::PlayerRankUserInfoMsg& row, const Team& team, std::int32_t place) {
             row.set_user_name(team.state->user().nickname());
             row.set_player_rank(place);
             row.set_fight(team.best.power);
             row.set_change_rank(riseOf(team, place, yesterday));
             describePlayer(team.state->players(team.best.index), *row.mutable_rank_players());
         });
}

const Feature dailyRanks([](HandlerRegistry& on) {
    on.every(Recurrence::daily(23, 59), keepRanks);
    on.request(rankTeams);
    on.request(rankPlayers);
});

}  // namespace
}  // namespace korvale::server
