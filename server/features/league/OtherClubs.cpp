#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include <algorithm>

// The challenge modes beside the career: elite copy, king's feast, peak duel and the journey for equipment.
namespace korvale::server {
namespace {

struct Club {
    std::int32_t id = 0;
    std::int32_t challenges = 0;  // a day
    Opponent opponent;
    std::vector<ConsumeVo> ticket{};
};

constexpr std::int32_t elite = 1;
constexpr std::int32_t pieceRatio = 150;  // of each piece of equipment that the journey shows

template <class Clubs>
void add(std::vector<Club>& to, const Clubs& clubs, std::int32_t source, const Drops& all, const char* table) {
    for (const auto& club : clubs) {
        const auto drops = all.of(table, club.id);
        to.push_back({club.id,
                      club.fireCount,
                      {computerSide(club.name, club.icon, club.formation, club.fightingCapacity, club.playerList),
                       club.consumeEnergy,
                       source,
                       {drops.begin(), drops.end()}}});
    }
}

std::vector<Drop> piecesOf(const EquipmentMatchVo& match) {
    std::vector<Drop> drops;
    for (const std::int32_t piece : match.awardTips) drops.push_back({piece, 1, 1, pieceRatio});
    return drops;
}

// In the order in which they open.
std::vector<Club> clubsOf(const Drops& drops, std::int32_t mode) {
    std::vector<Club> clubs;
    switch (mode) {
        case 1:
            add(clubs, ExcellentConfig::instance().getExcellents(), ObtainSource::EXCELLENT_LEAGUE, drops, "excellent");
            break;
        case 2:
            add(clubs, KingConfig::instance().getKingClubs(), ObtainSource::KING_LEAGUE, drops, "king");
            break;
        case 3:
            add(clubs, TopBattleConfig::instance().topClubs(), ObtainSource::TOP_BATTLE_LEAGUE, drops, "topbattle");
            break;
        case 4:
            for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches())
                clubs.push_back({match.clubId,
                                 match.challengeCount,
                                 {computerSide(match.name, match.icon, match.formation, match.fightingCapacity, {}), 0,
                                  ObtainSource::EQUIPMENT_MATCH, piecesOf(match)},
                                 match.consumeEnergy});
            break;
        default:
            throw Refusal{errors::NoSuchThing};
    }
    return clubs;
}

bool oneCountForAll(std::int32_t mode) {
    return mode == 2 || mode == 3;
}

wire::ChallengeOtherClubListRspMsg& listOf(Visit& visit, std::int32_t mode) {
    auto& list = visit.part<wire::ChallengeOtherClubListRspMsg>(mode);
    if (!list.other_clubs().empty()) return list;
    list.set_league_type(mode);
    for (const Club& club : clubsOf(visit.game.drops, mode)) {
        wire::ChallengeOtherClubMsg& entry = *list.add_other_clubs();
        entry.set_club_id(club.id);
        entry.set_fire_count(club.challenges);
    }
    return list;
}

struct Chosen {
    Club club;
    wire::ChallengeOtherClubMsg& state;
};

// A club that can be played now.
Chosen choose(Visit& visit, std::int32_t mode, std::int32_t clubId) {
    const std::vector<Club> clubs = clubsOf(visit.game.drops, mode);
    const auto club = std::ranges::find(clubs, clubId, &Club::id);
    if (club == clubs.end()) throw Refusal{errors::NoSuchThing};
    auto& states = *listOf(visit, mode).mutable_other_clubs();
    const auto state = std::ranges::find(states, clubId, &wire::ChallengeOtherClubMsg::club_id);
    if (!oneCountForAll(mode) && state != states.begin() && std::prev(state)->star_count() == 0)
        throw Refusal{errors::NotReachedYet};
    if (state->fire_count() <= 0) throw Refusal{errors::NoChallengeLeft};
    return {*club, *state};
}

// Only a victory uses up a challenge and the ticket, which has to be there for a defeat too.
void settle(Visit& visit, std::int32_t mode, const Chosen& chosen, bool won) {
    Belongings(visit).pay(chosen.club.ticket);
    if (!won) {
        for (const ConsumeVo& ticket : chosen.club.ticket) Belongings(visit).put(ticket.id, ticket.count);
        return;
    }
    for (auto& entry : *listOf(visit, mode).mutable_other_clubs())
        if (&entry == &chosen.state || oneCountForAll(mode)) entry.set_fire_count(entry.fire_count() - 1);
}

const Feature otherClubs([](Replies& on) {
    on.newDay([](Game& game, Account& account) {
        for (int mode = 1; mode <= 4; ++mode) {
            const std::vector<Club> clubs = clubsOf(game.drops, mode);
            for (auto& entry : *game.part<wire::ChallengeOtherClubListRspMsg>(account, mode).mutable_other_clubs())
                if (const auto club = std::ranges::find(clubs, entry.club_id(), &Club::id); club != clubs.end())
                    entry.set_fire_count(club->challenges);
        }
    });
    on.request([](Visit& visit, const wire::ChallengeOtherClubListReqMsg& request,
                  wire::ChallengeOtherClubListRspMsg& answer) { answer = listOf(visit, request.league_type()); });

    on.request([](Visit& visit, const wire::ChallengeOtherClubReqMsg& request, wire::ChallengeOtherClubRspMsg& answer) {
        const Chosen chosen = choose(visit, request.league_type(), request.club_id());
        const Result result = challenge(visit, chosen.club.opponent);
        settle(visit, request.league_type(), chosen, result.won());
        chosen.state.set_star_count(std::max(chosen.state.star_count(), result.stars()));
        answer.set_self_score(result.home.goals);
        answer.set_target_score(result.away.goals);
        answer.set_star_count(result.stars());
        answer.set_battle_id(result.battleId);
    });
    on.request([](Visit& visit, const wire::OtherClubSweepReqMsg& request, wire::ChallengeOtherClubRspMsg& answer) {
        const Chosen chosen = choose(visit, request.league_type(), request.club_id());
        if (chosen.state.star_count() == 0) throw Refusal{errors::NotBeatenYet};
        settle(visit, request.league_type(), chosen, true);
        sweep(visit, chosen.club.opponent);
        answer.set_self_score(chosen.state.star_count());
        answer.set_star_count(chosen.state.star_count());
        answer.set_is_sweep(true);
        answer.set_is_auto(true);
    });
});

}  // namespace

std::vector<wire::ManySweepMsg> sweepElite(Visit& visit, std::int32_t clubId) {
    const Chosen chosen = choose(visit, elite, clubId);
    if (chosen.state.star_count() < sweeps) throw Refusal{errors::NotReachedYet};
    std::vector<wire::ManySweepMsg> told;
    for (int i = std::min(chosen.state.fire_count(), sweeps); i > 0; --i)
        told.push_back(sweep(visit, chosen.club.opponent));
    chosen.state.set_fire_count(0);
    return told;
}

}  // namespace korvale::server
