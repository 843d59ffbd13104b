/*
 * Plays the matches that a player starts and answers the lists that go with qualifying. A request
 * to play goes by its type either to a qualifier, fought at once against another account, or to an
 * open fixture of the current day in the Season. Each way has its own limit: a counter in the
 * account's stored answer for qualifiers, and a rest time kept with the club for season matches.
 * Victories in qualifiers raise the score in the same table that the two lists read.
 */
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Qualifiers.h"
#include "server/rivals/Season.h"

#include <algorithm>

// Super league matches that a player starts himself: qualifiers, or his club's matches of the day.
namespace korvale::server {
namespace {

constexpr int qualifiersADay = 5;

// Sets the count instead of adding to it, so attempts left over from the day before are lost.
void renewQualifiers(Game& game, Account& account) {
    game.part<wire::PVPLeaguePreInfoRspMsg>(account).set_challenge_times(qualifiersADay);
}

// The account's club and those right above it; near the top also clubs below.
void sendRivals(RequestContext& context, const wire::PVPLeaguePreInfoReqMsg&, wire::PVPLeaguePreInfoRspMsg& answer) {
    constexpr int shown = 8;
    answer = context.part<wire::PVPLeaguePreInfoRspMsg>();
    const auto& teams = qualifiers(context.game);
    const int own = int(std::ranges::find(teams, context.account.id, &wire::TeamRank::user_id) - teams.begin());
    // The window ends with the account's club: at index 20 it covers 13 to 20. At index 3 the
    // start is held at 0 and the window runs on to 7.
    const int first = std::max(0, own - shown + 1);
    for (int i = first; i < std::min(first + shown, teams.size()); ++i) *answer.add_teams() = teams[i];
}

// The best clubs, followed by the account's own.
void sendRanks(RequestContext& context, const wire::PVPLeaguePreRankListInfoReqMsg&,
               wire::PVPLeaguePreRankListInfoRspMsg& answer) {
    constexpr int shown = 500;  // limited by the frame size
    const auto& teams = qualifiers(context.game);
    // The one is added to the copy in the answer, so the shared table keeps its own ranks.
    const auto add = [&](const wire::TeamRank& team) { (*answer.add_teams() = team).set_rank(team.rank() + 1); };
    std::for_each_n(teams.begin(), std::min(shown, teams.size()), add);
    // Comes last even if the club is already among the first 500, so it can appear twice.
    add(*std::ranges::find(teams, context.account.id, &wire::TeamRank::user_id));
}

// Adds a qualifier to the account's list of season matches.
void recordQualifier(Game& game, Account& account, const Side& own, const Side& other, const Result& result,
                     bool home) {
    // playQualifier also calls this for the opponent, who may be a bot.
    if (account.isBot()) return;
    constexpr int maxRecords = 100;
    auto& records = *game.part<wire::PVPLeagueRecordRspMsg>(account).mutable_records();
    // The oldest entry is at the front. With 100 stored it goes before the new one is added, so
    // the list stays at 100.
    if (records.size() >= maxRecords) records.erase(records.begin());
    wire::LeagueRecord& entry = *records.Add();
    entry.set_self_id(own.userId);
    entry.set_target_id(other.userId);
    entry.set_self_icon(own.icon);
    entry.set_target_icon(other.icon);
    entry.set_self_name(own.name);
    entry.set_target_name(other.name);
    // The result counts by home and away, the entry by own and other: after a 3:1 the home account
    // gets 3 and 1, the visitor 1 and 3.
    entry.set_self_goal((home ? result.home : result.away).goals);
    entry.set_right_goal((home ? result.away : result.home).goals);
    entry.set_is_home(home);
    entry.set_battle_id(result.battleId);
}

// Both refusals come before the counter is lowered, so a refused request costs no attempt. The
// player who starts is the home side, and the opponent pays nothing: the attempt, the call of tire
// and a possible gain in score concern the starter alone.
void playQualifier(RequestContext& context, std::int32_t rival, wire::PVPLeaguePreChallengeRspMsg& answer) {
    Game& game = context.game;
    auto& own = context.part<wire::PVPLeaguePreInfoRspMsg>();
    auto& teams = qualifiers(game);
    Account* opponent = game.accounts.byId(rival);
    if (!opponent || opponent == &context.account) throw Refusal{errors::NoSuchUser};
    if (own.challenge_times() <= 0) throw Refusal{errors::NoChallengeLeft};
    own.set_challenge_times(own.challenge_times() - 1);
    const Side home = leagueSideOf(game, context.account), away = leagueSideOf(game, *opponent);
    const Result result = game.battles.play(home, away);
    game.battles.keep(result.battleId);
    // The sides are swapped in the second call, so each list shows its owner as self.
    recordQualifier(game, context.account, home, away, result, true);
    recordQualifier(game, *opponent, away, home, result, false);
    tire(game, context.account);
    const auto team = std::ranges::find(teams, context.account.id, &wire::TeamRank::user_id);
    if (result.won()) team->set_score(team->score() + SuperLeague::pointsForVictory);
    answer.set_left_score(result.home.goals);
    answer.set_right_score(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
}

// Finds the unplayed match of the current day between two clubs, whichever of them is at home. The
// pointer leads into the season's own state, so the caller plays the stored fixture and not a
// copy. Null means that no match fits.
kept::Fixture* openMatch(const Season& season, std::int32_t club, std::int32_t rival, bool cup) {
    for (kept::Fixture& match : *season.state().mutable_fixtures()) {
        const bool theirs =
            (match.home() == club && match.away() == rival) || (match.home() == rival && match.away() == club);
        // With cup false this takes a match of a national league, with cup true one outside them.
        // Knock-out matches are left out in both cases.
        if (theirs && !match.played() && match.day() == season.state().day() &&
            !SuperLeague::isKnockOut(match.competition()) && SuperLeague::isNational(match.competition()) != cup)
            return &match;
    }
    return nullptr;
}

void playOwnMatch(RequestContext& context, std::int32_t rival, bool cup, wire::PVPLeaguePreChallengeRspMsg& answer) {
    constexpr std::int64_t rest = 3 * ServerClock::minute;
    Season season(context.game);
    kept::Entrant& club = season.clubOf(context.account);
    // The stored value is the time from which the club may play again, not that of its last match.
    // It is set only after a match has been played, so a refusal does not prolong the rest.
    if (club.rested() > context.game.now()) throw Refusal{errors::NoChallengeLeft};
    kept::Fixture* match = openMatch(season, context.account.id, rival, cup);
    if (!match) throw Refusal{errors::NoSuchThing};
    season.play(*match, context.account.id);
    club.set_rested(context.game.now() + rest);
    tire(context.game, context.account);
    // Taken after the match has been played, and turned to the account's side: a 0:2 won away is
    // answered as 2 and 0.
    const MatchView own = season.seenBy(context.account.id, *match);
    answer.set_left_score(own.goals());
    answer.set_right_score(own.against());
    // The stars are the margin, from 0 to 3: 4:2 gives 2, 5:0 gives 3, a draw or defeat gives 0.
    answer.set_star_count(std::clamp(own.goals() - own.against(), 0, 3));
    answer.set_battle_id(match->battle_id());
    Inventory(context).gain(Season::awardFor(*match, own.home), ObtainSource::LEAGUE);
}

// Types other than Qualifier and Cup end up as a search for a national league match.
void playLeagueMatch(RequestContext& context, const wire::PVPLeaguePreChallengeReqMsg& request,
                     wire::PVPLeaguePreChallengeRspMsg& answer) {
    if (request.type() == SuperLeague::Qualifier) return playQualifier(context, request.t_id(), answer);
    playOwnMatch(context, request.t_id(), request.type() == SuperLeague::Cup, answer);
}

const Feature leagueChallenges([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::PVPLeagueRecordRspMsg&) {});
    on.start([](Game&, Account&, wire::PVPLeaguePreInfoRspMsg& own) { own.set_challenge_times(qualifiersADay); });
    on.newDay(renewQualifiers);
    on.request(sendRivals);
    on.request(sendRanks);
    on.request(playLeagueMatch);
});

}  // namespace
}  // namespace korvale::server
