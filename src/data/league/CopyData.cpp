/*
 * Keeps the player's stars, remaining challenges and bought resets for each club, and updates them
 * from server messages and from the player's own requests. A match takes two steps: playCareer()
 * or playCopy() sends it and books its costs when the answer arrives, then finish() has to be
 * called with that answer to book the stars. sweepThree() changes no stars and has no second step.
 * Counts are read by challengesLeft(), which falls back to the game tables, and written by
 * setChallengesLeft(); both use one entry for all clubs of a shared kind. If the answer to a
 * career request is lost, changes in the bag decide whether it is booked anyway.
 */
#include "data/league/CopyData.h"

#include "data/Entries.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "runtime/base/Numbers.h"

#include "shop.pb.h"

#include <algorithm>

namespace korvale {
namespace {

// Returns a club's daily challenges, which are used until the server reports the remaining ones; empty for an unknown
// club. Elite clubs have 0 until then, because they can't be played before that report.
std::optional<std::int32_t> challengesInTable(CopyKind kind, std::int32_t clubId) {
    // Keeps a missing table row (empty) apart from a row with a count of 0. applyClub() relies on
    // this to reject unknown clubs.
    const auto of = [](const auto* club, auto count) { return club ? std::optional(club->*count) : std::nullopt; };
    switch (kind) {
        case CopyKind::Career:
            return of(LeagueConfig::instance().getClub(clubId), &LeagueClubVo::challengeCount);
        case CopyKind::Elite:
            return ExcellentConfig::instance().getExcellent(clubId) ? std::optional(0) : std::nullopt;
        case CopyKind::King:
            return of(KingConfig::instance().getKingClub(clubId), &KingClubVo::fireCount);
        case CopyKind::Peak:
            return of(TopBattleConfig::instance().getTopClub(clubId), &TopBattleClubVo::fireCount);
        case CopyKind::Journey:
            return of(EquipmentMatchConfig::instance().getMatch(clubId), &EquipmentMatchVo::challengeCount);
    }
    return {};
}

std::uint32_t owned(std::int32_t id) {
    return BagData::instance().getItemNum(id);
}

// Spends only the first item of the match's cost list. An empty list or an unknown club costs
// nothing.
void payTicket(std::int32_t clubId) {
    if (const EquipmentMatchVo* match = EquipmentMatchConfig::instance().getMatch(clubId))
        if (!match->consumeEnergy.empty())
            BagData::instance().spend(match->consumeEnergy.front().id, match->consumeEnergy.front().count);
}

}  // namespace

// The energy is text in this table; text that doesn't start with a number counts as 0.
CopyClub CopyClub::of(const LeagueClubVo& club) {
    return {CopyKind::Career, club.clubId, club.clubName, club.icon,
            rt::parseIntPrefix(club.consumeEnergy).value_or(0)};
}
CopyClub CopyClub::of(const ExcellentClubVo& club) {
    return {CopyKind::Elite, club.id, club.name, club.icon, club.consumeEnergy};
}
// The caller names the kind, which selects the shared count and the reset terms. The energy stays
// 0, and playCopy() charges none for these clubs.
CopyClub CopyClub::of(const KingClubVo& club, CopyKind kind) {
    return {kind, club.id, club.name, club.icon};
}
// The energy stays 0 because a journey match is paid with a ticket, which payTicket() looks up by
// the club id.
CopyClub CopyClub::of(const EquipmentMatchVo& match) {
    return {CopyKind::Journey, match.clubId, match.name, match.icon};
}

CopyData::CopyData() {
    net().on<wire::ActivateClubRspMsg>(scope_, [this](const wire::ActivateClubRspMsg& push) { open(push); });
    net().on<wire::EuroEnergyListRspMsg>(scope_,
                                         [this](const wire::EuroEnergyListRspMsg& today) { applyResets(today); });
    net().on<wire::LeagueClubListRspMsg>(scope_,
                                         [this](const wire::LeagueClubListRspMsg& clubs) { applyCareer(clubs); });
}

// A club without an entry has 0 stars, the same as one that was never beaten, so callers test for
// a victory with `> 0`.
std::int32_t CopyData::stars(CopyKind kind, std::int32_t clubId) const {
    const auto at = stars_.find({kind, clubId});
    return at == stars_.end() ? 0 : at->second;
}

// A new entry starts at 0, and a weaker result never lowers the best one: 3 stars followed by a
// match with 1 star stay 3.
void CopyData::earnStars(CopyKind kind, std::int32_t clubId, std::int32_t stars) {
    std::int32_t& best = stars_[{kind, clubId}];
    best = std::max(best, stars);
}

// A shared count is stored under club id 0, so clubs 5 and 7 of the king copy both read {King, 0}.
// Before anything is stored, the table row of the club that was asked for supplies the count; an
// unknown club gives 0.
std::int32_t CopyData::challengesLeft(CopyKind kind, std::int32_t clubId) const {
    const auto at = challengesLeft_.find({kind, sharesChallenges(kind) ? 0 : clubId});
    return at == challengesLeft_.end() ? challengesInTable(kind, clubId).value_or(0) : at->second;
}

// Has to build the same key as challengesLeft(). Callers may subtract more than is left: 2
// challenges minus a sweep of 3 are stored as 0, not -1.
void CopyData::setChallengesLeft(CopyKind kind, std::int32_t clubId, std::int32_t count) {
    challengesLeft_[{kind, sharesChallenges(kind) ? 0 : clubId}] = std::max(count, 0);
}

// `place` counts clubs from 1 in table order, so the place of the last beaten club is also the
// zero-based index of the club after it. With stars on the first and third of five clubs the
// result is 3, the index of the fourth. Gaps before the last beaten club don't matter, and kinds
// other than these two give 0.
std::int32_t CopyData::frontier(CopyKind kind) const {
    std::int32_t place = 0, behind = 0;
    const auto pass = [&](std::int32_t clubId) {
        ++place;
        if (stars(kind, clubId) > 0) behind = place;
    };
    if (kind == CopyKind::Elite)
        for (const ExcellentClubVo& club : ExcellentConfig::instance().getExcellents()) pass(club.id);
    if (kind == CopyKind::Journey)
        for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches()) pass(match.clubId);
    return behind;
}

// Requests matches against a club of the career or the elite copy. Account snapshots don't contain the challenges of
// career clubs. If the answer is lost, the player has less energy after a defeat, and more experience after a victory.
template <class Answer>
void CopyData::askForMatches(const Message& request, const CopyClub& club, std::int32_t count,
                             std::function<void(const Answer&)> apply, Played<Answer> played) {
    // The energy and experience are read now, when the request is sent, to be compared with the
    // bag when it ends. `club` is a copy here, as the caller's object may be gone by then.
    const auto ended = [=, this, energy = owned(goods::Energy), experience = owned(goods::UserExp),
                        played = std::move(played)](Outcome outcome, const Answer* answer) {
        const bool hasPlayed = owned(goods::Energy) < energy || owned(goods::UserExp) > experience;
        // Without an answer `apply` has had nothing to work on, so the challenges are counted
        // here. A defeat shows in the energy because only 5/6 is refunded: of 12 spent, 10 come
        // back and 2 stay missing. The energy isn't charged again, since the bag already shows the
        // loss.
        if (outcome.hasNoAnswer() && hasPlayed && club.kind == CopyKind::Career) useCareerChallenges(club.id, count);
        played(outcome, answer);
    };
    askForResult<Answer>(request, std::move(apply), ended);
}

void CopyData::requestClubs(CopyKind kind, Done done) {
    wire::ChallengeOtherClubListReqMsg request;
    request.set_league_type(std::int32_t(kind));
    const auto apply = [this, kind](const wire::ChallengeOtherClubListRspMsg& answer) {
        // For a shared kind each entry overwrites the same count, so the last one would stand.
        // That is why the first entry's count is written again after the loop.
        readEntries(answer.other_clubs(), [&](const wire::ChallengeOtherClubMsg& entry) { applyClub(kind, entry); });
        // The first club's entry has the shared count.
        if (sharesChallenges(kind) && !answer.other_clubs().empty())
            setChallengesLeft(kind, 0, answer.other_clubs(0).fire_count());
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, apply, std::move(done), {.errorBox = kind != CopyKind::Journey});
}

void CopyData::applyClub(CopyKind kind, const wire::ChallengeOtherClubMsg& entry) {
    // This check comes before both writes, so an entry for an unknown club leaves no trace in the
    // maps. The stars are replaced, not merged as in earnStars(): the server's report wins even if
    // it is lower.
    if (!challengesInTable(kind, entry.club_id())) throw BadEntry(fmt::format("no table row for {}", entry.club_id()));
    stars_[{kind, entry.club_id()}] = std::clamp(entry.star_count(), 0, 3);
    setChallengesLeft(kind, entry.club_id(), entry.fire_count());
}

// The costs are applied when the answer arrives, the rest in finish(), after the match has been shown.
void CopyData::playCareer(const CopyClub& club, bool sweep, Played<wire::ChallengeClubRspMsg> played) {
    const LeagueVo* league = LeagueConfig::instance().getLeagueOfClub(club.id);
    if (!league) return;
    // The challenge is used up whatever the result, unlike in playCopy(), where a defeat leaves
    // the count alone.
    const auto apply = [this, club](const wire::ChallengeClubRspMsg&) {
        EnergyReserve::instance().reserve(club.energy);
        useCareerChallenges(club.id, 1);
    };
    // The messages for a match and for a sweep are different types with the same two fields, so
    // one generic lambda fills both. It may capture by reference because it runs before this
    // method returns; `apply` runs later and holds a copy of the club.
    const auto fill = [&](auto request) {
        request.set_league_id(league->leagueId);
        request.set_club_id(club.id);
        return request;
    };
    if (sweep)
        askForMatches<wire::ChallengeClubRspMsg>(fill(wire::ClubSweepReqMsg()), club, 1, apply, std::move(played));
    else
        askForMatches<wire::ChallengeClubRspMsg>(fill(wire::ChallengeClubReqMsg()), club, 1, apply, std::move(played));
}

void CopyData::playCopy(const CopyClub& club, bool sweep, Played<wire::ChallengeOtherClubRspMsg> played) {
    const auto apply = [this, club](const wire::ChallengeOtherClubRspMsg& answer) {
        // Stands before the test for a victory because a defeat costs energy, too. The journey's
        // ticket, in contrast, is only paid after a victory.
        if (club.kind == CopyKind::Elite) EnergyReserve::instance().reserve(club.energy);
        if (answer.star_count() <= 0) return;  // only a victory uses up a challenge
        setChallengesLeft(club.kind, club.id, challengesLeft(club.kind, club.id) - 1);
        if (club.kind == CopyKind::Journey) payTicket(club.id);
    };
    const auto fill = [&club](auto request) {
        request.set_league_type(std::int32_t(club.kind));
        request.set_club_id(club.id);
        return request;
    };
    if (sweep)
        askForResult<wire::ChallengeOtherClubRspMsg>(fill(wire::OtherClubSweepReqMsg()), apply, std::move(played));
    else
        askForResult<wire::ChallengeOtherClubRspMsg>(fill(wire::ChallengeOtherClubReqMsg()), apply, std::move(played));
}

// The challenge was already counted when the answer arrived, so only the stars are added here. The
// club's own maximum caps them, and a defeat with 0 stars leaves the best result as it was.
void CopyData::finish(const wire::ChallengeClubRspMsg& answer) {
    const NotificationBatch batch;
    if (const LeagueClubVo* club = LeagueConfig::instance().getClub(answer.club_id())) {
        earnStars(CopyKind::Career, club->clubId, std::min(answer.star_count(), club->maxStars()));
        announce(CopyNotifier::e().onUpdateClub, *club);
    }
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::finish(const wire::ChallengeOtherClubRspMsg& answer) {
    const NotificationBatch batch;
    const auto kind = CopyKind(answer.league_type());
    const std::int32_t clubId = answer.club_id(), earned = std::clamp(answer.star_count(), 0, 3);
    // Has to run before earnStars(). Afterwards the stored best would be at least `earned`, the
    // comparison would always fail and the next club would never open.
    if (kind == CopyKind::Elite && earned > stars(kind, clubId)) openEliteBehind(clubId);
    earnStars(kind, clubId, earned);
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::openEliteBehind(std::int32_t clubId) {
    const auto& clubs = ExcellentConfig::instance().getExcellents();
    auto next = std::ranges::find(clubs, clubId, &ExcellentClubVo::id);
    // Nothing opens behind an unknown club or the last one. A next club that already has stars
    // keeps its count; otherwise improving the fourth club from 1 to 3 stars would give back
    // challenges already used on the fifth.
    if (next == clubs.end() || ++next == clubs.end() || stars(CopyKind::Elite, next->id) > 0) return;
    setChallengesLeft(CopyKind::Elite, next->id, eliteChallenges);
}

// If nothing has been stored for the club yet, the count starts from the table: with 5 challenges
// a day, a sweep of three stores 2.
void CopyData::useCareerChallenges(std::int32_t clubId, std::int32_t count) {
    const LeagueClubVo* club = LeagueConfig::instance().getClub(clubId);
    if (!club) return;
    setChallengesLeft(CopyKind::Career, clubId, challengesLeft(CopyKind::Career, clubId) - count);
    announce(CopyNotifier::e().onUpdateClub, *club);
}

void CopyData::sweepThree(const CopyClub& club, Played<wire::ClubManySweepRspMsg> swept) {
    const LeagueVo* league = LeagueConfig::instance().getLeagueOfClub(club.id);
    const bool elite = club.kind == CopyKind::Elite;
    // A career request needs the id of the club's league; without one, nothing is sent and `swept`
    // isn't called. Elite clubs use the fixed id instead.
    if (!elite && !league) return;
    wire::ClubManySweepReqMsg request;
    request.set_league_id(elite ? eliteLeague : league->leagueId);
    request.set_club_id(club.id);
    const auto apply = [this, club, elite](const wire::ClubManySweepRspMsg& answer) {
        // An elite club pays for each result in the answer, a career club always for three. At 10
        // energy per match, two results cost an elite club 20, while a career club pays 30.
        BagData::instance().spend(goods::Energy, club.energy * (elite ? answer.result_size() : sweepsAtOnce));
        elite ? setChallengesLeft(CopyKind::Elite, club.id, 0) : useCareerChallenges(club.id, sweepsAtOnce);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    askForMatches<wire::ClubManySweepRspMsg>(request, club, sweepsAtOnce, apply, std::move(swept));
}

// Resets of career clubs arrive with the clubs, see applyCareer().
void CopyData::applyResets(const wire::EuroEnergyListRspMsg& today) {
    if (today.err_code() != 0) return;
    // The message replaces the counts of the other kinds. Without this, a club that it no longer
    // lists would keep its old count and a wrong next price.
    std::erase_if(resets_, [](const auto& entry) { return entry.first.first != CopyKind::Career; });
    // The field league_id serves as the club id here, which is the key that resetOf() looks up.
    const auto apply = [this](CopyKind kind, const auto& clubs) {
        for (const wire::ChapterCount& club : clubs) resets_[{kind, club.league_id()}] = club.count();
    };
    apply(CopyKind::Elite, today.elite_count());
    apply(CopyKind::King, today.king_count());
    apply(CopyKind::Peak, today.top_count());
}

// Not for the journey: the terms have rows for the first four kinds only, and at() throws for a
// fifth. The price is that of the next reset, so after 2 resets the row for the third is read.
// Values whose table row is missing stay 0.
CopyData::Reset CopyData::resetOf(const CopyClub& club) const {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const ResetTerms& terms = termsOfReset(club.kind);
    Reset reset;
    if (const auto at = resets_.find({club.kind, club.id}); at != resets_.end()) reset.used = at->second;
    const VipConfig& vip = VipConfig::instance();
    if (const VipVo* own = vip.getVip(user.vipLv())) reset.limit = own->*terms.limit;
    if (const TimeBuyVo* price = vip.getTimeBuy(terms.prices, reset.used + 1)) reset.price = price->price;
    if (const VipVo* next = vip.findNextRaise(user.vipLv(), terms.limit)) {
        reset.nextVipLevel = next->vipLevel;
        reset.nextLimit = next->*terms.limit;
    }
    return reset;
}

void CopyData::buyReset(const CopyClub& club, Done done) {
    const std::int32_t next = resetOf(club).used + 1;
    const TimeBuyVo* price = VipConfig::instance().getTimeBuy(termsOfReset(club.kind).prices, next);
    // No price row means that no further reset is on sale; then nothing is sent and `done` isn't
    // called.
    if (!price) return;
    wire::BuyEuroEnergyReqMsg request;
    request.set_id(club.id);
    request.set_type(price->type);
    // Shared by the normal answer and the lost one. It doesn't touch the diamonds, because in the
    // second case the bag already shows them as spent.
    const auto reset = [this, club] {
        ++resets_[{club.kind, club.id}];
        const LeagueClubVo* career =
            club.kind == CopyKind::Career ? LeagueConfig::instance().getClub(club.id) : nullptr;
        const std::int32_t more = sharesChallenges(club.kind) ? sharedChallenges : eliteChallenges;
        // A career club goes back to its full table count, while the other kinds add to what is
        // left: an elite club with 1 challenge gets 4, and a shared count of 1 becomes 3.
        setChallengesLeft(club.kind, club.id,
                          career ? career->challengeCount : challengesLeft(club.kind, club.id) + more);
        if (career) announce(CopyNotifier::e().onUpdateClub, *career);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    const auto apply = [reset, cost = price->price](const wire::BuyEuroEnergyRspMsg&) {
        BagData::instance().spend(goods::Diamonds, cost);
        reset();
    };
    // Account snapshots contain the price, but not the reset of a career club.
    const auto ended = [=, diamonds = owned(goods::Diamonds), done = std::move(done)](Outcome outcome) {
        // An answer that did arrive has already run reset() through `apply`; the first condition
        // keeps it from being counted twice.
        if (outcome.hasNoAnswer() && owned(goods::Diamonds) < diamonds && club.kind == CopyKind::Career) reset();
        if (done) done(outcome);
    };
    ask(request, apply, ended);
}

}  // namespace korvale
