#include "runtime/base/Numbers.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"
#include "server/rivals/StarMissions.h"

#include "match.pb.h"

#include <algorithm>

// The career: club after club, chapter after chapter.
namespace korvale::server {
namespace {

constexpr std::int32_t eliteCopy = 1;  // in place of a league

wire::LeagueClub& opened(Visit& visit, std::int32_t clubId) {
    auto& clubs = *visit.part<wire::LeagueClubListRspMsg>().mutable_league_clubs();
    const auto at = std::ranges::find(clubs, clubId, &wire::LeagueClub::club_id);
    if (at == clubs.end()) throw Refusal{errors::NotReachedYet};
    return *at;
}

void open(wire::LeagueClubListRspMsg& list, std::int32_t league, std::int32_t club) {
    wire::LeagueClub& entry = *list.add_league_clubs();
    entry.set_league_id(league);
    entry.set_club_id(club);
}

// The club after the last one that is open, which may begin the next chapter.
void openNext(Visit& visit) {
    auto& list = visit.part<wire::LeagueClubListRspMsg>();
    const wire::LeagueClub& last = *list.league_clubs().rbegin();
    bool passed = false;
    for (const LeagueVo& league : LeagueConfig::instance().leagues())
        for (const LeagueClubVo& club : league.clubs) {
            if (passed) {
                wire::ActivateClubRspMsg news;
                news.set_league_id(league.leagueId);
                news.set_club_id(club.clubId);
                open(list, league.leagueId, club.clubId);
                return visit.push(std::move(news));
            }
            passed = club.clubId == last.club_id();
        }
}

Opponent opponentOf(Game& game, const LeagueClubVo& club) {
    const auto drops = game.drops.of("league", club.clubId);
    return {computerSide(club.clubName, club.icon, club.formation, club.fightingCapacity, club.playerList),
            rt::intPrefix(club.consumeEnergy).value_or(0),
            ObtainSource::LEAGUE,
            {drops.begin(), drops.end()}};
}

const LeagueClubVo& clubOf(std::int32_t league, std::int32_t club) {
    const LeagueClubVo* found = LeagueConfig::instance().getLeagueClub(league, club);
    if (!found) throw Refusal{errors::NoSuchThing};
    return *found;
}

void useChallenges(wire::LeagueClub& state, const LeagueClubVo& club, int count) {
    if (state.challenge_times() + count > club.challengeCount) throw Refusal{errors::NoChallengeLeft};
    state.set_challenge_times(state.challenge_times() + count);
}

const Feature career([](Replies& on) {
    on.start([](Game&, Account&, wire::LeagueClubListRspMsg& list) {
        const auto& leagues = LeagueConfig::instance().leagues();
        if (!leagues.empty() && !leagues.front().clubs.empty())
            open(list, leagues.front().leagueId, leagues.front().clubs.front().clubId);
    });
    on.newDay([](Game& game, Account& account) {
        auto& list = game.part<wire::LeagueClubListRspMsg>(account);
        for (auto& club : *list.mutable_league_clubs()) {
            club.clear_challenge_times();
            club.clear_reset_times();
        }
        game.push(account, list);
    });

    on.request([](Visit& visit, const wire::ChallengeClubReqMsg& request, wire::ChallengeClubRspMsg& answer) {
        const LeagueClubVo& club = clubOf(request.league_id(), request.club_id());
        wire::LeagueClub& state = opened(visit, request.club_id());
        if (Belongings(visit).level() < club.level) throw Refusal{errors::LevelTooLow};
        useChallenges(state, club, 1);
        const Result result = challenge(visit, opponentOf(visit.game, club));
        const int stars = starsOf(club, result);
        const bool first = state.star() == 0 && stars > 0;
        state.set_star(std::max(state.star(), stars));
        answer.set_self_score(result.home.goals);
        answer.set_target_score(result.away.goals);
        answer.set_star_count(stars);
        answer.set_battle_id(result.battleId);
        if (first) openNext(visit);
    });

    // Sweeps repeat a victory without a match.
    on.request([](Visit& visit, const wire::ClubSweepReqMsg& request, wire::ChallengeClubRspMsg& answer) {
        const LeagueClubVo& club = clubOf(request.league_id(), request.club_id());
        wire::LeagueClub& state = opened(visit, request.club_id());
        if (state.star() < club.maxStars()) throw Refusal{errors::NotReachedYet};
        useChallenges(state, club, 1);
        sweep(visit, opponentOf(visit.game, club));
        answer.set_self_score(state.star());
        answer.set_star_count(state.star());
        answer.set_is_sweep(true);
        answer.set_is_auto(true);
    });
    on.request([](Visit& visit, const wire::ClubManySweepReqMsg& request, wire::ClubManySweepRspMsg& answer) {
        if (!VipConfig::instance().getVip(Belongings(visit).vipLevel())->leagueMoreSweepCount)
            throw Refusal{errors::VipTooLow};
        if (request.league_id() == eliteCopy) {
            for (wire::ManySweepMsg& won : sweepElite(visit, request.club_id())) *answer.add_result() = std::move(won);
            return;
        }
        const LeagueClubVo& club = clubOf(request.league_id(), request.club_id());
        wire::LeagueClub& state = opened(visit, request.club_id());
        if (state.star() < club.maxStars()) throw Refusal{errors::NotReachedYet};
        useChallenges(state, club, sweeps);
        for (int i = 0; i < sweeps; ++i) *answer.add_result() = sweep(visit, opponentOf(visit.game, club));
    });

    on.request([](Visit& visit, const wire::LeagueStarTakeAwardReqMsg& request, wire::LeagueStarTakeAwardRspMsg&) {
        const LeagueStarAwardVo* awards = LeagueStarAwardConfig::instance().getStarAward(request.league_id());
        if (!awards) throw Refusal{errors::NoSuchThing};
        const auto tier = std::ranges::find(awards->tiers, request.star_count(), &LeagueStarAwardVo::Tier::starCount);
        if (tier == std::end(awards->tiers)) throw Refusal{errors::NoSuchThing};

        int stars = 0;
        for (const auto& club : visit.part<wire::LeagueClubListRspMsg>().league_clubs())
            if (club.league_id() == request.league_id()) stars += club.star();
        if (stars < tier->starCount) throw Refusal{errors::NotEarnedYet};

        auto& taken = *visit.part<wire::LeagueStarAwardRspMsg>().mutable_league_star_awards();
        auto entry = std::ranges::find(taken, request.league_id(), &wire::LeagueStarAwardMsg::league_id);
        if (entry == taken.end()) {
            taken.Add()->set_league_id(request.league_id());
            entry = std::prev(taken.end());
        }
        if (std::ranges::count(entry->now_star_awards(), tier->starCount)) throw Refusal{errors::TakenAlready};
        entry->add_now_star_awards(tier->starCount);
        Belongings(visit).gain(tier->awards, ObtainSource::OTHER);
    });
    on.start([](Game&, Account&, wire::LeagueStarAwardRspMsg&) {});
});

}  // namespace
}  // namespace korvale::server
