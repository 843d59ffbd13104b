#include "data/shop/QuickBuys.h"

#include "data/league/ChallengeRules.h"
#include "server/features/Feature.h"
#include "server/rules/Limits.h"

#include "match.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <array>

// Euro, energy and stamina for diamonds, and fresh challenges; as often a day as the VIP level allows.
namespace korvale::server {
namespace {

using Counts = wire::EuroEnergyListRspMsg;

struct Refill {
    const QuickBuy& goods;
    std::int32_t (Counts::*get)() const;
    void (Counts::*set)(std::int32_t);
};
const std::array refills{Refill{buysEuro, &Counts::euro_count, &Counts::set_euro_count},
                         Refill{buysEnergy, &Counts::energy_count, &Counts::set_energy_count},
                         Refill{buysStamina, &Counts::stamina_count, &Counts::set_stamina_count}};

// A reset gives fresh challenges of one club of the elite copy, or of all clubs of the other two kinds.
struct Reset {
    std::int32_t type, price;
    CopyKind kind;
    std::int32_t VipVo::*limit;
    google::protobuf::RepeatedPtrField<wire::ChapterCount>* (Counts::*counts)();
};
constexpr std::array resets{
    Reset{5, TimeBuyVo::VIP_TIME_BUY_EXCELLENT, CopyKind::Elite, &VipVo::resetExcellentClubCount,
          &Counts::mutable_elite_count},
    Reset{6, TimeBuyVo::VIP_TIME_BUY_KING, CopyKind::King, &VipVo::resetKingClubCount, &Counts::mutable_king_count},
    Reset{7, TimeBuyVo::VIP_TIME_BUY_TOPJJ, CopyKind::Peak, &VipVo::resetTopJJCCount, &Counts::mutable_top_count}};
constexpr std::int32_t careerReset = 8;

void refill(Visit& visit, const Refill& refill, std::int32_t id) {
    auto& counts = visit.part<Counts>();
    const std::int32_t bought = (counts.*refill.get)();
    Belongings own(visit);
    if (bought >= VipConfig::instance().getVip(own.vipLevel())->*refill.goods.limit)
        throw Refusal{errors::BoughtAllToday};
    const BuyAttributeVo* step = UserExpConfig::instance().getQuickBuy(refill.goods.type, bought);
    if (!step || step->id != id) throw Refusal{errors::ShopHasMoved};  // another price than the buyer saw
    own.pay(step->sellType, step->price);
    (counts.*refill.set)(bought + 1);
    own.gain(step->obtain, ObtainSource::BUY_EURO_ENERGY);
}

void reset(Visit& visit, const Reset& reset, std::int32_t id) {
    auto& clubs = *visit.part<wire::ChallengeOtherClubListRspMsg>(int(reset.kind)).mutable_other_clubs();
    const auto club = std::ranges::find(clubs, id, &wire::ChallengeOtherClubMsg::club_id);
    if (club == clubs.end()) throw Refusal{errors::NoSuchThing};
    auto& counts = *(visit.part<Counts>().*reset.counts)();
    auto count = std::ranges::find(counts, id, &wire::ChapterCount::league_id);
    if (count == counts.end()) {
        counts.Add()->set_league_id(id);
        count = std::prev(counts.end());
    }
    payForMore(visit, reset.price, reset.limit, count->count());
    count->set_count(count->count() + 1);
    const bool all = sharesChallenges(reset.kind);
    for (auto& entry : clubs)
        if (all || &entry == &*club)
            entry.set_fire_count(entry.fire_count() + (all ? sharedChallenges : eliteChallenges));
}

void resetCareer(Visit& visit, std::int32_t id) {
    auto& clubs = *visit.part<wire::LeagueClubListRspMsg>().mutable_league_clubs();
    const auto club = std::ranges::find(clubs, id, &wire::LeagueClub::club_id);
    if (club == clubs.end()) throw Refusal{errors::NotReachedYet};
    payForMore(visit, TimeBuyVo::VIP_TIME_BUY_SHENGYA, &VipVo::resetnewclub, club->reset_times());
    club->set_reset_times(club->reset_times() + 1);
    club->set_challenge_times(0);
}

void buyQuickly(Visit& visit, const wire::BuyEuroEnergyReqMsg& request) {
    const auto refilled =
        std::ranges::find(refills, request.type(), [](const Refill& each) { return each.goods.type; });
    if (refilled != refills.end()) return refill(visit, *refilled, request.id());
    if (const auto at = std::ranges::find(resets, request.type(), &Reset::type); at != resets.end())
        return reset(visit, *at, request.id());
    if (request.type() != careerReset) throw Refusal{errors::NoSuchThing};
    resetCareer(visit, request.id());
}

void countQuickBuysAnew(Game& game, Account& account) {
    auto& counts = game.part<Counts>(account);
    counts.Clear();
    for (const Refill& refill : refills) (counts.*refill.set)(0);
}

const Feature quickBuys([](Replies& on) {
    on.start([](Game&, Account&, Counts&) {});
    on.newDay(countQuickBuysAnew);
    on.request(buyQuickly);
});

}  // namespace
}  // namespace korvale::server
