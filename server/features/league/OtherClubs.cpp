/*
 * Lists, plays and sweeps the clubs of four challenge modes, whose config tables are turned into
 * one common Club. Every play or sweep builds a Chosen, whose constructor makes the checks and
 * finds the account's entry for the club; for single plays and sweeps, settle then takes the
 * price. The state is one list per mode with stars and challenges left, filled when first needed.
 * A new day restores the challenges and leaves the stars. sweepElite can be called from other
 * files and uses up a club's challenges at once.
 */
#include "data/league/ChallengeRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include <algorithm>

// The challenge modes besides the career: elite copy, king's feast, peak duel and equipment journey.
namespace korvale::server {
namespace {

struct Club {
    std::int32_t id = 0;
    std::int32_t challenges = 0;  // per day
    Opponent opponent;
    // Items that a challenge costs; filled for the journey only.
    std::vector<ConsumeVo> ticket{};
    std::int32_t level = 0;  // required manager level, except for elite clubs
};

// The config tables have different row types with the same field names, hence the template. These
// modes cost energy, so the ticket stays empty.
template <class Clubs>
void add(std::vector<Club>& to, const Clubs& clubs, std::int32_t source, const Drops& all, const char* table) {
    for (const auto& club : clubs) {
        const auto drops = all.of(table, club.id);
        to.push_back({club.id,
                      club.fireCount,
                      {clubSide(club.name, club.icon, club.formation, club.fightingCapacity, club.playerList),
                       club.consumeEnergy,
                       source,
                       {drops.begin(), drops.end()}},
                      {},
                      club.levelLimit});
    }
}

void addJourney(std::vector<Club>& to) {
    for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches()) {
        // The journey takes its pieces from the award tips instead of a drop table, and the
        // constructor of Chosen draws one of them. Its price is the ticket, so the energy is 0.
        std::vector<Drop> pieces;
        for (const std::int32_t piece : match.awardTips) pieces.push_back({piece});
        to.push_back({match.clubId,
                      match.challengeCount,
                      {clubSide(match.name, match.icon, match.formation, match.fightingCapacity, {}), 0,
                       ObtainSource::EQUIPMENT_MATCH, std::move(pieces)},
                      match.consumeEnergy,
                      match.level});
    }
}

// The clubs of a mode, in the order in which they are unlocked.
std::vector<Club> clubsOf(const Drops& drops, CopyKind kind) {
    std::vector<Club> clubs;
    switch (kind) {
        case CopyKind::Elite:
            add(clubs, ExcellentConfig::instance().getExcellents(), ObtainSource::EXCELLENT_LEAGUE, drops, "excellent");
            break;
        case CopyKind::King:
            add(clubs, KingConfig::instance().getKingClubs(), ObtainSource::KING_LEAGUE, drops, "king");
            break;
        case CopyKind::Peak:
            add(clubs, TopBattleConfig::instance().topClubs(), ObtainSource::TOP_BATTLE_LEAGUE, drops, "topbattle");
            break;
        case CopyKind::Journey:
            addJourney(clubs);
            break;
        default:
            // CopyKind is cast from the client's number, so unknown values end up here.
            throw Refusal{errors::NoSuchThing};
    }
    return clubs;
}

wire::ChallengeOtherClubListRspMsg& listOf(RequestContext& context, CopyKind kind) {
    auto& list = context.part<wire::ChallengeOtherClubListRspMsg>(int(kind));
    // Filled on first use with full challenges. Later calls return the stored entries, with their
    // stars.
    if (!list.other_clubs().empty()) return list;
    list.set_league_type(int(kind));
    for (const Club& club : clubsOf(context.game.drops, kind)) {
        wire::ChallengeOtherClubMsg& entry = *list.add_other_clubs();
        entry.set_club_id(club.id);
        entry.set_fire_count(club.challenges);
    }
    return list;
}

void renewCopies(Game& game, Account& account) {
    for (const CopyKind kind : {CopyKind::Elite, CopyKind::King, CopyKind::Peak, CopyKind::Journey}) {
        const std::vector<Club> clubs = clubsOf(game.drops, kind);
        // A list that was never opened is empty and stays so; listOf() fills it with fresh counts
        // later. Clubs that have left the config keep their old count.
        for (auto& entry : *game.part<wire::ChallengeOtherClubListRspMsg>(account, int(kind)).mutable_other_clubs())
            if (const auto club = std::ranges::find(clubs, entry.club_id(), &Club::id); club != clubs.end())
                entry.set_fire_count(club->challenges);
    }
}

// A club that can be challenged now.
struct Chosen {
    Chosen(RequestContext& context, CopyKind kind, std::int32_t clubId);

    void requireStars() const {  // for a sweep
        if (state->star_count() == 0) throw Refusal{errors::NotBeatenYet};
        if (!sharesChallenges(kind) && state->star_count() < starsToSweep) throw Refusal{errors::NotReachedYet};
    }
    // A victory uses up a challenge and the ticket. A defeat uses up nothing, but requires the ticket, too.
    void settle(bool won);

    RequestContext& context;
    CopyKind kind;
    Club club;
    // Points into the account's stored list, so writing through it changes the account.
    wire::ChallengeOtherClubMsg* state;
};

Chosen::Chosen(RequestContext& context, CopyKind kind, std::int32_t clubId) : context(context), kind(kind) {
    const std::vector<Club> clubs = clubsOf(context.game.drops, kind);
    const auto found = std::ranges::find(clubs, clubId, &Club::id);
    if (found == clubs.end()) throw Refusal{errors::NoSuchThing};
    club = *found;
    auto& states = *listOf(context, kind).mutable_other_clubs();
    const auto own = std::ranges::find(states, clubId, &wire::ChallengeOtherClubMsg::club_id);
    if (kind != CopyKind::Elite && Inventory(context).level() < club.level) throw Refusal{errors::LevelTooLow};
    // Clubs open one after the other: the third needs a star at the second, while the first is
    // free. Modes with shared challenges don't have this order.
    if (!sharesChallenges(kind) && own != states.begin() && std::prev(own)->star_count() == 0)
        throw Refusal{errors::NotReachedYet};
    if (own->fire_count() <= 0) throw Refusal{errors::NoChallengeLeft};
    if (kind == CopyKind::Journey)  // a victory brings one random piece
        club.opponent.drops = {{rollOne(club.opponent.drops, context.game.random).srcID}};
    state = &*own;
}

void Chosen::settle(bool won) {
    Inventory own(context);
    // Checked before the result is looked at, so a defeat without the ticket is refused as well.
    for (const ConsumeVo& ticket : club.ticket)
        if (own.count(ticket.id) < ticket.count) throw Refusal{errors::NoTicket};
    own.pay(club.ticket);
    if (!won) {
        for (const ConsumeVo& ticket : club.ticket) own.put(ticket.id, ticket.count);
        return;
    }
    // With counts of 3, 3 and 3, a win over the second club leaves 2, 2 and 2 in a mode with
    // shared challenges, and 3, 2 and 3 in the others.
    for (auto& entry : *listOf(context, kind).mutable_other_clubs())
        if (&entry == state || sharesChallenges(kind)) entry.set_fire_count(entry.fire_count() - 1);
}

void sendCopies(RequestContext& context, const wire::ChallengeOtherClubListReqMsg& request,
                wire::ChallengeOtherClubListRspMsg& answer) {
    answer = listOf(context, CopyKind(request.league_type()));
}

void playCopy(RequestContext& context, const wire::ChallengeOtherClubReqMsg& request,
              wire::ChallengeOtherClubRspMsg& answer) {
    Chosen chosen(context, CopyKind(request.league_type()), request.club_id());
    const Result result = challenge(context, chosen.club.opponent);
    chosen.settle(result.won());
    // Keeps the best result: 1 star after an earlier 3 leaves 3.
    chosen.state->set_star_count(std::max(chosen.state->star_count(), result.stars()));
    answer.set_self_score(result.home.goals);
    answer.set_target_score(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
}

void sweepCopy(RequestContext& context, const wire::OtherClubSweepReqMsg& request,
               wire::ChallengeOtherClubRspMsg& answer) {
    Chosen chosen(context, CopyKind(request.league_type()), request.club_id());
    chosen.requireStars();
    // A sweep counts as a victory and is paid for before the rewards are given.
    chosen.settle(true);
    sweep(context, chosen.club.opponent);
    answer.set_self_score(chosen.state->star_count());
    answer.set_star_count(chosen.state->star_count());
    answer.set_is_sweep(true);
    answer.set_is_auto(true);
}

const Feature otherClubs([](HandlerRegistry& on) {
    on.newDay(renewCopies);
    on.request(sendCopies);
    on.request(playCopy);
    on.request(sweepCopy);
});

}  // namespace

std::vector<wire::ManySweepMsg> sweepElite(RequestContext& context, std::int32_t clubId) {
    Chosen chosen(context, CopyKind::Elite, clubId);
    chosen.requireStars();
    std::vector<wire::ManySweepMsg> results;
    // At least one challenge is left here, since the constructor refuses a club without. With 3
    // left and a limit of 10 at once, say, it sweeps 3 times.
    for (int i = std::min(chosen.state->fire_count(), sweepsAtOnce); i > 0; --i)
        results.push_back(sweep(context, chosen.club.opponent));
    // Elite clubs have no ticket, so settle() isn't needed and the counter is emptied directly.
    chosen.state->set_fire_count(0);
    return results;
}

}  // namespace korvale::server
