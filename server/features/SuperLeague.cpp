/*
 * Keeps two boards with the world: the groups of the league, where an account signs up once, and
 * the ranking of the qualifiers, where matches bring points. Both are filled on demand, so the
 * handlers go through boardOf and qualifiers and not straight to the stored message. Each account
 * has its own count of qualifier matches left, which start and newDay set to 5. A challenge uses
 * one up, plays the match and, if won, raises the asker's score.
 */
#include <algorithm>

#include "league.pb.h"
#include "server/Feature.h"
#include "server/Managers.h"
#include "server/Opponents.h"

// The super league while clubs sign up for its season, and the qualifiers for those who come too late.
namespace korvale::server {
namespace {

constexpr std::int32_t kSigningUp = -1, kNone = -1;  // step of the season; no place in it
constexpr std::int32_t kDivisions = 2, kLeagues = 5, kGroups = 2;
constexpr int kGroupRoom = 20, kQualifierMatches = 5, kShown = 8, kPoints = 3;
constexpr std::int64_t kDay = 86'400'000;

using Board = wire::PVPLeagueSignInfoRspMsg;

// A snapshot; stored entries don't follow later changes of name, level or power.
wire::TeamBase teamOf(Game& game, Account& account) {
    const Manager manager = Managers(game).describe(account);
    wire::TeamBase team;
    team.set_user_id(manager.id);
    team.set_icon(manager.icon);
    team.set_name(manager.name);
    team.set_level(manager.level);
    team.set_fight(manager.power);
    return team;
}

// One entry for each group. The computer's managers have signed up all over.
Board& boardOf(Game& game) {
    Board& board = game.part<Board>(game.accounts.world);
    if (!board.leagues().empty()) return board;
    for (std::int32_t i = 0; i < kDivisions * kLeagues * kGroups; ++i) {
        wire::LeagueInfoMsg& group = *board.add_leagues();
        // The index is split into three digits, for 20 groups in all: i = 13 gives type 1, league
        // type 13 / 2 % 5 = 1 and team type 1.
        group.set_type(i / (kLeagues * kGroups));
        group.set_league_type(i / kGroups % kLeagues);
        group.set_team_type(i % kGroups);
        // Steps of 20 deal the computer's managers out like cards: group 0 gets ids 1, 21, 41 and
        // so on, and none lands in two groups. The ids from 1 to kComputers must exist, as the
        // result of byId is dereferenced at once.
        for (std::int32_t id = 1 + i; id <= kComputers; id += kDivisions * kLeagues * kGroups)
            *group.add_teams() = teamOf(game, *game.accounts.byId(id));
    }
    return board;
}

wire::LeagueInfoMsg* groupOf(Board& board, const Account& account) {
    const auto at = std::ranges::find_if(*board.mutable_leagues(), [&](const wire::LeagueInfoMsg& group) {
        return std::ranges::count(group.teams(), account.id, &wire::TeamBase::user_id) > 0;
    });
    return at == board.mutable_leagues()->end() ? nullptr : &*at;
}

// Who has won most, first.
google::protobuf::RepeatedPtrField<wire::TeamRank>& qualifiers(Game& game) {
    auto& teams = *game.part<wire::PVPLeaguePreRankListInfoRspMsg>(game.accounts.world).mutable_teams();
    // Accounts without an entry are added on each call, so a newcomer appears the first time the
    // list is used after he joined. Entries that exist keep their score.
    for (const auto& [id, account] : game.accounts.all())
        if (!std::ranges::count(teams, id, &wire::TeamRank::user_id)) {
            const wire::TeamBase team = teamOf(game, *account);
            wire::TeamRank& entry = *teams.Add();
            entry.set_user_id(id);
            entry.set_icon(team.icon());
            entry.set_name(team.name());
            entry.set_level(team.level());
            entry.set_fight(team.fight());
            // The computer's managers start with points that fall as the id rises: the last three
            // ids up to kComputers get 0, the three before them 3, and so on. Others start at 0.
            entry.set_score(account->computer() ? (kComputers - id) / 3 * kPoints : 0);
        }
    // Sorting the pointers swaps them instead of copying messages. Being stable, it leaves equal
    // scores in their former order, so a newcomer, appended at the end, ranks behind those with
    // the same score.
    std::stable_sort(teams.pointer_begin(), teams.pointer_end(),
                     [](const wire::TeamRank* a, const wire::TeamRank* b) { return a->score() > b->score(); });
    // Ranks count from 0 here; the full list sent to clients adds 1.
    for (int i = 0; i < teams.size(); ++i) teams[i].set_rank(i);
    return teams;
}

const Feature superLeague([](Replies& on) {
    on.request([](Visit& visit, const wire::CurrentLeagueInfoReqMsg&, wire::CurrentLeagueInfoRspMsg& answer) {
        const wire::LeagueInfoMsg* group = groupOf(boardOf(visit.game), visit.account);
        answer.set_type(kSigningUp);
        answer.set_job(group ? group->type() : kNone);
        answer.set_league_type(group ? group->league_type() : kNone);
        answer.set_team_id(group ? group->team_type() : 0);
    });
    on.request([](Visit& visit, const wire::PVPLeagueSignInfoReqMsg&, Board& answer) {
        *answer.mutable_leagues() = boardOf(visit.game).leagues();
        answer.set_start_time(beginningOf(visit.game.today()));
        answer.set_end_time(answer.start_time() + 3 * kDay);
        answer.set_job_compition_name("职业联赛正在报名");
        answer.set_job_cup_name("职业杯赛将在联赛之后开始");
        answer.set_qualifiers_name("错过报名的球队可以参加预选赛");
    });
    on.request([](Visit& visit, const wire::PVPLeagueSignReqMsg& request, wire::PVPLeagueSignRspMsg&) {
        Board& board = boardOf(visit.game);
        // One place in the whole league, whichever group is asked for.
        if (groupOf(board, visit.account)) throw Refusal{kSignedUp};
        const auto group = std::ranges::find_if(*board.mutable_leagues(), [&](const wire::LeagueInfoMsg& entry) {
            return entry.type() == request.type() && entry.league_type() == request.league_type() &&
                   entry.team_type() == request.team_type();
        });
        if (group == board.mutable_leagues()->end()) throw Refusal{kNoSuchThing};
        if (group->teams_size() >= kGroupRoom) throw Refusal{kFault};
        *group->add_teams() = teamOf(visit.game, visit.account);
    });

    on.start([](Game&, Account&, wire::PVPLeaguePreInfoRspMsg& own) { own.set_challenge_times(kQualifierMatches); });
    on.newDay([](Game& game, Account& account) {
        game.part<wire::PVPLeaguePreInfoRspMsg>(account).set_challenge_times(kQualifierMatches);
    });
    on.request([](Visit& visit, const wire::PVPLeaguePreInfoReqMsg&, wire::PVPLeaguePreInfoRspMsg& answer) {
        answer = visit.part<wire::PVPLeaguePreInfoRspMsg>();
        const auto& teams = qualifiers(visit.game);
        const auto own = std::ranges::find(teams, visit.account.id, &wire::TeamRank::user_id);
        // A window of up to 8 teams that ends with the asker: at index 12 it runs from 5 to 12, at
        // index 3 from 0 to 3. qualifiers has just made sure that he has an entry, so own is a
        // valid position.
        const int first = std::max(0, int(own - teams.begin()) - kShown + 1);
        for (int i = first; i <= own - teams.begin(); ++i) *answer.add_teams() = teams[i];
    });
    on.request(
        [](Visit& visit, const wire::PVPLeaguePreRankListInfoReqMsg&, wire::PVPLeaguePreRankListInfoRspMsg& answer) {
            for (const wire::TeamRank& team : qualifiers(visit.game)) {
                *answer.add_teams() = team;
                answer.mutable_teams()->rbegin()->set_rank(team.rank() + 1);
            }
            const auto own = std::ranges::find(answer.teams(), visit.account.id, &wire::TeamRank::user_id);
            // Copied before add_teams, which may move the list and leave the iterator dangling.
            const wire::TeamRank self = *own;
            *answer.add_teams() = self;  // the asker's own, once more
        });
    on.request(
        [](Visit& visit, const wire::PVPLeaguePreChallengeReqMsg& request, wire::PVPLeaguePreChallengeRspMsg& answer) {
            Game& game = visit.game;
            auto& own = visit.part<wire::PVPLeaguePreInfoRspMsg>();
            Account* opponent = game.accounts.byId(request.t_id());
            if (!opponent || opponent == &visit.account) throw Refusal{kNoSuchUser};
            if (own.challenge_times() <= 0) throw Refusal{kNoChallengeLeft};
            // Spent before the match, so a draw or defeat costs an attempt too.
            own.set_challenge_times(own.challenge_times() - 1);
            const Result result = game.battles.play(sideOf(game, visit.account), sideOf(game, *opponent));
            auto& teams = qualifiers(game);
            const auto team = std::ranges::find(teams, visit.account.id, &wire::TeamRank::user_id);
            // The opponent's score stays as it is. The asker's new score changes the order at the
            // next call of qualifiers, which sorts again.
            if (result.won()) team->set_score(team->score() + kPoints);
            answer.set_left_score(result.home.goals);
            answer.set_right_score(result.away.goals);
            answer.set_star_count(result.stars());
            answer.set_battle_id(result.battleId);
        });
});

}  // namespace
}  // namespace korvale::server
