/*
 * Sells refills and new challenges through one request, told apart by its type. buyQuickly looks
 * in `refills` first and hands other types to buyReset, which picks the game mode. The number of
 * earlier purchases decides whether a refill is still allowed and what it costs, and it is also
 * passed on when a reset is paid. Most of these numbers live in one EuroEnergyListRspMsg that is
 * cleared on a new day; career resets are counted on the club itself.
 */
#include "data/shop/QuickBuys.h"

#include "data/league/ChallengeRules.h"
#include "server/features/Feature.h"
#include "server/rules/Limits.h"

#include "match.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <array>

// Euro, energy, stamina and new challenges for diamonds. The VIP level limits the purchases per day.
namespace korvale::server {
namespace {

using Counts = wire::EuroEnergyListRspMsg;

// Links a kind of refill to its counter in Counts through member pointers, so that one function
// can serve all three. `goods` is a reference, so the object behind it must outlive the table.
struct Refill {
    const QuickBuy& goods;
    std::int32_t (Counts::*get)() const;
    void (Counts::*set)(std::int32_t);
};
const std::array refills{Refill{buysEuro, &Counts::euro_count, &Counts::set_euro_count},
                         Refill{buysEnergy, &Counts::energy_count, &Counts::set_energy_count},
                         Refill{buysStamina, &Counts::stamina_count, &Counts::set_stamina_count}};

void refill(RequestContext& context, const Refill& refill, std::int32_t id) {
    auto& counts = context.part<Counts>();
    const std::int32_t bought = (counts.*refill.get)();
    Inventory own(context);
    // `limit` names the VIP field that applies to this refill. As `bought` excludes the current
    // purchase, a limit of 3 lets the counts 0, 1 and 2 pass and refuses the fourth purchase.
    if (bought >= VipConfig::instance().getVip(own.vipLevel())->*refill.goods.limit)
        throw Refusal{errors::BoughtAllToday};
    const BuyAttributeVo* step = UserExpConfig::instance().getQuickBuy(refill.goods.type, bought);
    if (!step || step->id != id) throw Refusal{errors::ShopHasMoved};  // the client has shown another price
    // Paying comes first: if it throws, neither the counter nor the goods have changed.
    own.pay(step->sellType, step->price);
    (counts.*refill.set)(bought + 1);
    own.gain(step->obtain, ObtainSource::BUY_EURO_ENERGY);
}

using Resets = google::protobuf::RepeatedPtrField<wire::ChapterCount>;

// Returns the stored list itself, so changes to it persist. Kinds other than Elite and King, such
// as Peak, use the top list.
Resets& resetsOf(RequestContext& context, CopyKind kind) {
    auto& counts = context.part<Counts>();
    return kind == CopyKind::Elite  ? *counts.mutable_elite_count()
           : kind == CopyKind::King ? *counts.mutable_king_count()
                                    : *counts.mutable_top_count();
}

// Refuses a reset that the player doesn't need. Just after midnight, a client may still show yesterday's challenges.
void requireNoneLeft(std::int32_t challenges) {
    if (challenges > 0) throw Refusal{errors::Fault};
}

void resetCareer(RequestContext& context, std::int32_t id) {
    auto& clubs = *context.part<wire::LeagueClubListRspMsg>().mutable_league_clubs();
    const auto club = std::ranges::find(clubs, id, &wire::LeagueClub::club_id);
    const LeagueClubVo* opponent = LeagueConfig::instance().getClub(id);
    if (!opponent || club == clubs.end()) throw Refusal{errors::NotReachedYet};
    // Career clubs store the challenges used, so the rest must be calculated: with 3 allowed and 3
    // used, 0 are left and the reset may go on.
    requireNoneLeft(opponent->challengeCount - club->challenge_times());
    // The price follows from the resets made before this one, so the counter goes up only after
    // the payment.
    payReset(context, termsOfReset(CopyKind::Career), club->reset_times());
    club->set_reset_times(club->reset_times() + 1);
    club->set_challenge_times(0);
}

// Adds challenges: to one club of the elite copy, or to all clubs of the other two modes.
void resetCopy(RequestContext& context, CopyKind kind, std::int32_t id) {
    auto& clubs = *context.part<wire::ChallengeOtherClubListRspMsg>(int(kind)).mutable_other_clubs();
    const auto club = std::ranges::find(clubs, id, &wire::ChallengeOtherClubMsg::club_id);
    if (club == clubs.end()) throw Refusal{errors::NoSuchThing};
    // Unlike career clubs, these entries store the challenges that are left, so the value is
    // passed on as it is.
    requireNoneLeft(club->fire_count());
    Resets& resets = resetsOf(context, kind);
    auto count = std::ranges::find(resets, id, &wire::ChapterCount::league_id);
    // The first reset for this id adds an entry, whose count starts at 0. The iterator is fetched
    // anew because adding can move the elements.
    if (count == resets.end()) {
        resets.Add()->set_league_id(id);
        count = std::prev(resets.end());
    }
    payReset(context, termsOfReset(kind), count->count());
    count->set_count(count->count() + 1);
    const bool all = sharesChallenges(kind);
    for (auto& entry : clubs)
        if (all || &entry == &*club)
            entry.set_fire_count(entry.fire_count() + (all ? sharedChallenges : eliteChallenges));
}

// Finds the mode of a purchase type in the price table.
void buyReset(RequestContext& context, std::int32_t type, std::int32_t id) {
    // Only the type of the first price step matters here, to find the mode. The reset functions
    // deal with the price.
    for (const CopyKind kind : {CopyKind::Career, CopyKind::Elite, CopyKind::King, CopyKind::Peak}) {
        const TimeBuyVo* first = VipConfig::instance().getTimeBuy(termsOfReset(kind).prices, 1);
        if (first && first->type == type)
            return kind == CopyKind::Career ? resetCareer(context, id) : resetCopy(context, kind, id);
    }
    throw Refusal{errors::NoSuchThing};
}

void buyQuickly(RequestContext& context, const wire::BuyEuroEnergyReqMsg& request) {
    const auto sold = std::ranges::find(refills, request.type(), [](const Refill& each) { return each.goods.type; });
    if (sold == refills.end()) return buyReset(context, request.type(), request.id());
    refill(context, *sold, request.id());
}

void resetQuickBuys(Game& game, Account& account) {
    auto& counts = game.part<Counts>(account);
    // This also drops the lists of elite, king and top resets, so their prices start from the
    // first step again.
    counts.Clear();
    for (const Refill& refill : refills) (counts.*refill.set)(0);
}

const Feature quickBuys([](HandlerRegistry& on) {
    on.start([](Game&, Account&, Counts&) {});
    on.newDay(resetQuickBuys);
    on.request(buyQuickly);
});

}  // namespace
}  // namespace korvale::server
