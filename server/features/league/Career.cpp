/*
 * Lets an account play and sweep the career clubs it has unlocked, and unlocks them one by one in
 * the order of the league tables. Progress lives in the account's LeagueClubListRspMsg part, where
 * a club has an entry only once it is open, so presence in that list is the unlock itself. A
 * request for such a club builds a CareerClub, which joins the table row with the entry or
 * refuses; then come the checks, the use of challenges, the match or sweep and the answer. A first
 * victory appends the next club, and a new day clears the counters but keeps the stars.
 */
#include "data/league/ChallengeRules.h"
#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"
#include "server/rivals/StarMissions.h"

#include "match.pb.h"

#include <algorithm>

// Career matches against the clubs of each chapter.
namespace korvale::server {
namespace {

// An unlocked career club, and the account's progress there.
struct CareerClub {
    CareerClub(RequestContext& context, std::int32_t leagueId, std::int32_t clubId);

    // Checks before it writes, so a refusal leaves the count as it was. With a challengeCount of
    // 10 and 8 used, a count of 2 still passes, since 10 is not above 10, and a count of 3 is
    // refused as a whole.
    void useChallenges(int count) {
        if (state->challenge_times() + count > club->challengeCount) throw Refusal{errors::NoChallengeLeft};
        state->set_challenge_times(state->challenge_times() + count);
    }
    void requireAllStars() const {
        if (state->star() < club->maxStars()) throw Refusal{errors::NotReachedYet};
    }

    const LeagueClubVo* club;
    // Points into the account's own list, so a change made through it is a change to the kept
    // progress.
    wire::LeagueClub* state;
    Opponent opponent;
};

CareerClub::CareerClub(RequestContext& context, std::int32_t leagueId, std::int32_t clubId)
    : club(LeagueConfig::instance().getLeagueClub(leagueId, clubId)) {
    if (!club) throw Refusal{errors::NoSuchThing};
    auto& open = *context.part<wire::LeagueClubListRspMsg>().mutable_league_clubs();
    // The league id serves only the table lookup above; the entry is found by club id alone, so
    // club ids must not repeat between chapters.
    const auto own = std::ranges::find(open, clubId, &wire::LeagueClub::club_id);
    if (own == open.end()) throw Refusal{errors::NotReachedYet};
    state = &*own;
    const auto drops = context.game.drops.of("league", clubId);
    // The energy is text in the table, and text that yields no number counts as 0.
    opponent = {clubSide(club->clubName, club->icon, club->formation, club->fightingCapacity, club->playerList),
                rt::parseIntPrefix(club->consumeEnergy).value_or(0),
                ObtainSource::LEAGUE,
                {drops.begin(), drops.end()}};
}

void openClub(wire::LeagueClubListRspMsg& list, std::int32_t league, std::int32_t club) {
    wire::LeagueClub& entry = *list.add_league_clubs();
    entry.set_league_id(league);
    entry.set_club_id(club);
}

void openFirst(Game&, Account&, wire::LeagueClubListRspMsg& list) {
    const auto& leagues = LeagueConfig::instance().leagues();
    if (!leagues.empty() && !leagues.front().clubs.empty())
        openClub(list, leagues.front().leagueId, leagues.front().clubs.front().clubId);
}

// Unlocks the club after the last one, which may be in the next chapter.
void openNext(RequestContext& context) {
    auto& list = context.part<wire::LeagueClubListRspMsg>();
    // The list must not be empty here. That holds for playClub, which has just found its club in
    // this same list.
    const std::int32_t last = list.league_clubs().rbegin()->club_id();
    // Declared outside both loops so that it carries over from the last club of a chapter to the
    // first of the next. If a chapter ends with club 2 and the next begins with club 3, a last
    // club of 2 opens 3. After the final club of the tables the loops run out and nothing is
    // opened.
    bool passed = false;
    for (const LeagueVo& league : LeagueConfig::instance().leagues())
        for (const LeagueClubVo& club : league.clubs) {
            if (passed) {
                wire::ActivateClubRspMsg push;
                push.set_league_id(league.leagueId);
                push.set_club_id(club.clubId);
                openClub(list, league.leagueId, club.clubId);
                return context.push(std::move(push));
            }
            passed = club.clubId == last;
        }
}

void renewChallenges(Game& game, Account& account) {
    auto& list = game.part<wire::LeagueClubListRspMsg>(account);
    for (auto& club : *list.mutable_league_clubs()) {
        club.clear_challenge_times();
        club.clear_reset_times();
    }
    game.push(account, list);
}

void playClub(RequestContext& context, const wire::ChallengeClubReqMsg& request, wire::ChallengeClubRspMsg& answer) {
    CareerClub chosen(context, request.league_id(), request.club_id());
    // Comes before the challenge is used, so a refusal for the level costs none. A lost match does
    // cost one.
    if (Inventory(context).level() < chosen.club->level) throw Refusal{errors::LevelTooLow};
    chosen.useChallenges(1);
    const Result result = challenge(context, chosen.opponent);
    const int stars = starsOf(*chosen.club, result);
    // Must be worked out before the stars are stored, or a first victory would no longer look like
    // one. Going from 0 to 2 stars opens the next club; a later rise from 2 to 3 does not open
    // another.
    const bool first = chosen.state->star() == 0 && stars > 0;
    chosen.state->set_star(std::max(chosen.state->star(), stars));
    answer.set_self_score(result.home.goals);
    answer.set_target_score(result.away.goals);
    answer.set_star_count(stars);
    answer.set_battle_id(result.battleId);
    if (first) openNext(context);
}

// Sweeps repeat a victory without a match.
void sweepClub(RequestContext& context, const wire::ClubSweepReqMsg& request, wire::ChallengeClubRspMsg& answer) {
    CareerClub chosen(context, request.league_id(), request.club_id());
    chosen.requireAllStars();
    chosen.useChallenges(1);
    sweep(context, chosen.opponent);
    // No match gives a score here, so the stars kept for the club fill both fields.
    answer.set_self_score(chosen.state->star());
    answer.set_star_count(chosen.state->star());
    answer.set_is_sweep(true);
    answer.set_is_auto(true);
}

void sweepOften(RequestContext& context, const wire::ClubManySweepReqMsg& request, wire::ClubManySweepRspMsg& answer) {
    if (!VipConfig::instance().getVip(Inventory(context).vipLevel())->leagueMoreSweepCount)
        throw Refusal{errors::VipTooLow};
    // The elite league leaves here, after the VIP check but before the star and challenge checks
    // below, which apply to career clubs only.
    if (request.league_id() == eliteLeague) {
        for (wire::ManySweepMsg& won : sweepElite(context, request.club_id())) *answer.add_result() = std::move(won);
        return;
    }
    CareerClub chosen(context, request.league_id(), request.club_id());
    chosen.requireAllStars();
    // Takes all the challenges in one step, so too few left refuses the whole request and no sweep
    // runs.
    chosen.useChallenges(sweepsAtOnce);
    for (int i = 0; i < sweepsAtOnce; ++i) *answer.add_result() = sweep(context, chosen.opponent);
}

const Feature career([](HandlerRegistry& on) {
    on.start(openFirst);
    on.newDay(renewChallenges);
    on.request(playClub);
    on.request(sweepClub);
    on.request(sweepOften);
});

}  // namespace
}  // namespace korvale::server
