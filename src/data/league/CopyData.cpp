#include "data/league/CopyData.h"

#include "data/Entries.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/league/LeagueClubData.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "runtime/base/Numbers.h"

#include "account.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <array>
#include <memory>

namespace korvale {

namespace {

struct ResetRule {
    std::int32_t priceBase;
    std::int32_t VipVo::*limit;
    std::map<std::int32_t, std::int32_t> SelfUserInfo::*used;
};
const ResetRule& resetRule(CopyKind kind) {
    static constexpr std::array rules{
        ResetRule{TimeBuyVo::VIP_TIME_BUY_SHENGYA, &VipVo::resetnewclub, nullptr},
        ResetRule{TimeBuyVo::VIP_TIME_BUY_EXCELLENT, &VipVo::resetExcellentClubCount, &SelfUserInfo::eliteCount},
        ResetRule{TimeBuyVo::VIP_TIME_BUY_KING, &VipVo::resetKingClubCount, &SelfUserInfo::kingCount},
        ResetRule{TimeBuyVo::VIP_TIME_BUY_TOPJJ, &VipVo::resetTopJJCCount, &SelfUserInfo::topCount}};
    return rules.at(static_cast<std::size_t>(kind));
}

// The clubs that share one count of challenges.
Table<std::int32_t, KingClubVo>& sharing(CopyKind kind) {
    return kind == CopyKind::King ? KingConfig::instance().getKingClubs() : TopBattleConfig::instance().topClubs();
}

void addChallenges(CopyKind kind, std::int32_t count) {
    for (KingClubVo& club : sharing(kind)) club.fireCount = std::max(club.fireCount + count, 0);
}

// The club behind one of the elite copy; the last one has itself.
ExcellentClubVo& nextElite(const ExcellentClubVo& club) {
    auto& clubs = ExcellentConfig::instance().getExcellents();
    auto at = std::ranges::find(clubs, club.id, &ExcellentClubVo::id);
    if (std::next(at) != clubs.end()) ++at;
    return *at;
}

void bookElite(const wire::ChallengeOtherClubMsg& entry) {
    ExcellentClubVo* club = ExcellentConfig::instance().getExcellent(entry.club_id());
    if (!club) throw BadEntry(fmt::format("no elite club {}", entry.club_id()));
    club->leftCount = entry.fire_count();
    club->stars = std::clamp(entry.star_count(), 0, 3);
    if (club->stars > 0) nextElite(*club).unlocked = true;
}

void bookJourney(const wire::ChallengeOtherClubMsg& entry) {
    EquipmentMatchVo* match = EquipmentMatchConfig::instance().getMatch(entry.club_id());
    if (!match) throw BadEntry(fmt::format("no match {} of the journey", entry.club_id()));
    match->challengeCount = entry.fire_count();
    match->start = std::clamp(entry.star_count(), 0, 3);
}

void bookShared(CopyKind kind, const wire::ChallengeOtherClubMsg& entry) {
    KingClubVo* club = sharing(kind).find(entry.club_id());
    if (!club) throw BadEntry(fmt::format("no club {} with shared challenges", entry.club_id()));
    club->star = std::clamp(entry.star_count(), 0, 3);
}

void payTicket(std::int32_t clubId) {
    if (const EquipmentMatchVo* match = EquipmentMatchConfig::instance().getMatch(clubId))
        if (!match->consumeEnergy.empty())
            BagData::instance().spend(match->consumeEnergy.front().id, match->consumeEnergy.front().count);
}

// Books an answer in two steps, or in one when nobody waits for it any more.
template <class Answer>
struct Showing {
    std::function<void(const Answer&)> played;
    std::optional<Answer> answer{};
    bool waited = true;
};

}  // namespace

CopyClub CopyClub::of(const LeagueClubVo& club) {
    return {CopyKind::Career, club.clubId, club.clubName, club.icon, rt::intPrefix(club.consumeEnergy).value_or(0)};
}
CopyClub CopyClub::of(const ExcellentClubVo& club) {
    return {CopyKind::Elite, club.id, club.name, club.icon, club.consumeEnergy};
}
CopyClub CopyClub::of(const KingClubVo& club, CopyKind kind) {
    return {kind, club.id, club.name, club.icon};
}
CopyClub CopyClub::of(const EquipmentMatchVo& match) {
    return {CopyKind::Journey, match.clubId, match.name, match.icon};
}

CopyData::CopyData() {
    net().on<wire::ActivateClubRspMsg>(scope_, [this](const wire::ActivateClubRspMsg& news) { open(news); });
    net().on<wire::LeagueClubListRspMsg>(scope_, LeagueClubData::init);  // on a new day
}

void CopyData::open(const wire::ActivateClubRspMsg& news) {
    const Booking whole;
    LeagueConfig& career = LeagueConfig::instance();
    LeagueVo* league = career.getLeague(news.league_id());
    if (!league) return rt::logWarning("a club opens in league {}, which there isn't", news.league_id());
    league->passed = std::min(league->passed + 1, std::int32_t(league->clubs.size()));
    career.reachLeague(news.league_id());
    const std::int32_t index = career.getLeagueIndex(career.furthestLeagueId());
    if (index > career.furthestLeagueIndex) {
        career.furthestLeagueIndex = index;
        career.isOpen = true;
    }
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::requestClubs(CopyKind kind, Done done) {
    wire::ChallengeOtherClubListReqMsg request;
    request.set_league_type(static_cast<std::int32_t>(kind));
    const auto book = [kind](const wire::ChallengeOtherClubListRspMsg& answer) {
        if (sharesChallenges(kind) && !answer.other_clubs().empty())
            for (KingClubVo& club : sharing(kind)) club.fireCount = answer.other_clubs(0).fire_count();
        readEntries(answer.other_clubs(), [&](const wire::ChallengeOtherClubMsg& entry) {
            kind == CopyKind::Elite     ? bookElite(entry)
            : kind == CopyKind::Journey ? bookJourney(entry)
                                        : bookShared(kind, entry);
        });
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, book, std::move(done));
}

void CopyData::playCareer(const CopyClub& club, bool sweep, CareerPlayed played) {
    const LeagueVo* league = LeagueConfig::instance().getLeagueOfClub(club.id);
    if (!league) return;
    const auto showing = std::make_shared<Showing<wire::ChallengeClubRspMsg>>();
    const auto book = [this, club, showing](const wire::ChallengeClubRspMsg& answer) {
        EnergyReserve::instance().reserve(club.energy);
        if (LeagueClubVo* record = LeagueConfig::instance().getClub(club.id)) {
            ++record->challengeTimes;
            announce(CopyNotifier::e().onUpdateClub, *record);
        }
        showing->answer = answer;
        if (showing->waited) return;
        EnergyReserve::instance().settle(answer.star_count() > 0);
        finish(answer);
    };
    const auto done = [showing, played = std::move(played)](std::int32_t errCode) {
        showing->waited = errCode == 0;
        if (errCode == 0) played(*showing->answer);
    };
    if (sweep) {
        wire::ClubSweepReqMsg request;
        request.set_league_id(league->leagueId);
        request.set_club_id(club.id);
        return ask(request, book, done);
    }
    wire::ChallengeClubReqMsg request;
    request.set_league_id(league->leagueId);
    request.set_club_id(club.id);
    ask(request, book, done);
}

void CopyData::playCopy(const CopyClub& club, bool sweep, CopyPlayed played) {
    const auto showing = std::make_shared<Showing<wire::ChallengeOtherClubRspMsg>>();
    const auto book = [this, club, showing](const wire::ChallengeOtherClubRspMsg& answer) {
        const bool elite = club.kind == CopyKind::Elite;
        if (elite) EnergyReserve::instance().reserve(club.energy);
        if (club.kind == CopyKind::Journey && answer.star_count() > 0) payTicket(club.id);
        showing->answer = answer;
        if (showing->waited) return;
        if (elite) EnergyReserve::instance().settle(answer.star_count() > 0);
        finish(answer);
    };
    const auto done = [showing, played = std::move(played)](std::int32_t errCode) {
        showing->waited = errCode == 0;
        if (errCode == 0) played(*showing->answer);
    };
    const auto fill = [&club](auto request) {
        request.set_league_type(static_cast<std::int32_t>(club.kind));
        request.set_club_id(club.id);
        return request;
    };
    sweep ? ask(fill(wire::OtherClubSweepReqMsg()), book, done)
          : ask(fill(wire::ChallengeOtherClubReqMsg()), book, done);
}

void CopyData::finish(const wire::ChallengeClubRspMsg& answer) {
    const Booking whole;
    if (LeagueClubVo* club = LeagueConfig::instance().getClub(answer.club_id())) {
        club->stars = std::clamp(answer.star_count(), club->stars, std::max(club->stars, club->maxStars()));
        announce(CopyNotifier::e().onUpdateClub, *club);
    }
    announce(CopyNotifier::e().onUpdateCopy);
}

// Only a victory uses up a challenge.
void CopyData::finish(const wire::ChallengeOtherClubRspMsg& answer) {
    const Booking whole;
    const auto kind = static_cast<CopyKind>(answer.league_type());
    const std::int32_t stars = std::clamp(answer.star_count(), 0, 3);
    const bool won = stars > 0;
    if (kind == CopyKind::Elite) {
        if (ExcellentClubVo* club = ExcellentConfig::instance().getExcellent(answer.club_id())) {
            if (stars > club->stars) {
                club->stars = stars;
                ExcellentClubVo& next = nextElite(*club);
                if (next.stars == 0) next.leftCount = eliteChallenges;
                next.unlocked = true;
            }
            if (won) club->leftCount = std::max(club->leftCount - 1, 0);
        }
    } else if (kind == CopyKind::Journey) {
        if (EquipmentMatchVo* match = EquipmentMatchConfig::instance().getMatch(answer.club_id())) {
            match->start = std::max(match->start, stars);
            if (won) match->challengeCount = std::max(match->challengeCount - 1, 0);
        }
    } else if (sharesChallenges(kind)) {
        if (KingClubVo* club = sharing(kind).find(answer.club_id())) club->star = std::max(club->star, stars);
        if (won) addChallenges(kind, -1);
    }
    announce(CopyNotifier::e().onUpdateCopy);
}

void CopyData::sweepThree(const CopyClub& club, std::function<void(const Sweeps&)> swept) {
    const LeagueVo* league = LeagueConfig::instance().getLeagueOfClub(club.id);
    const bool elite = club.kind == CopyKind::Elite;
    if (!elite && !league) return;
    wire::ClubManySweepReqMsg request;
    request.set_league_id(elite ? eliteLeague : league->leagueId);
    request.set_club_id(club.id);
    const auto sweeps = std::make_shared<Sweeps>();
    const auto book = [club, elite, sweeps](const wire::ClubManySweepRspMsg& answer) {
        sweeps->assign(answer.result().begin(), answer.result().end());
        BagData::instance().spend(goods::Energy, club.energy * (elite ? answer.result_size() : sweepsAtOnce));
        if (ExcellentClubVo* record = elite ? ExcellentConfig::instance().getExcellent(club.id) : nullptr)
            record->leftCount = 0;
        if (LeagueClubVo* record = elite ? nullptr : LeagueConfig::instance().getClub(club.id)) {
            record->challengeTimes += sweepsAtOnce;
            announce(CopyNotifier::e().onUpdateClub, *record);
        }
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, book, [sweeps, swept = std::move(swept)](std::int32_t errCode) {
        if (errCode == 0) swept(*sweeps);
    });
}

void CopyData::takeStarAward(std::int32_t leagueId, std::int32_t starCount, Done done) {
    wire::LeagueStarTakeAwardReqMsg request;
    request.set_league_id(leagueId);
    request.set_star_count(starCount);
    const auto book = [leagueId, starCount](const wire::LeagueStarTakeAwardRspMsg&) {
        LeagueStarAwardConfig::instance().markTaken(leagueId, starCount);
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, book, std::move(done));
}

CopyData::Reset CopyData::resetOf(const CopyClub& club) const {
    const SelfUserInfo& user = UserData::instance().userInfo;
    const ResetRule& rule = resetRule(club.kind);
    Reset reset;
    if (rule.used) {
        const auto& used = user.*rule.used;
        const auto at = used.find(club.id);
        reset.used = at == used.end() ? 0 : at->second;
    } else if (const LeagueClubVo* record = LeagueConfig::instance().getClub(club.id)) {
        reset.used = record->resetTimes;
    }
    const VipConfig& vip = VipConfig::instance();
    if (const VipVo* own = vip.getVip(user.vipLv())) reset.limit = own->*rule.limit;
    if (const TimeBuyVo* price = vip.getTimeBuy(rule.priceBase, reset.used + 1)) reset.price = price->price;
    if (const VipVo* next = vip.findNextRaise(user.vipLv(), rule.limit)) {
        reset.nextVipLevel = next->vipLevel;
        reset.nextLimit = next->*rule.limit;
    }
    return reset;
}

void CopyData::buyReset(const CopyClub& club, Done done) {
    const ResetRule& rule = resetRule(club.kind);
    const TimeBuyVo* price = VipConfig::instance().getTimeBuy(rule.priceBase, resetOf(club).used + 1);
    if (!price) return;
    wire::BuyEuroEnergyReqMsg request;
    request.set_id(club.id);
    request.set_type(price->type);
    const auto book = [club, &rule, cost = price->price](const wire::BuyEuroEnergyRspMsg&) {
        BagData::instance().spend(goods::Diamonds, cost);
        if (rule.used) ++(UserData::instance().userInfo.*rule.used)[club.id];
        if (sharesChallenges(club.kind)) addChallenges(club.kind, sharedChallenges);
        if (club.kind == CopyKind::Elite)
            if (ExcellentClubVo* record = ExcellentConfig::instance().getExcellent(club.id))
                record->leftCount += eliteChallenges;
        if (club.kind == CopyKind::Career)
            if (LeagueClubVo* record = LeagueConfig::instance().getClub(club.id)) {
                record->challengeTimes = 0;
                ++record->resetTimes;
                announce(CopyNotifier::e().onUpdateClub, *record);
            }
        announce(CopyNotifier::e().onUpdateCopy);
    };
    ask(request, book, std::move(done));
}

}  // namespace korvale
