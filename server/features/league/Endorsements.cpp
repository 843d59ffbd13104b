#include "data/league/EndorsementRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include <algorithm>

// Sponsors: their team is beaten once, then a star endorses them for some hours at a time.
namespace korvale::server {
namespace {

using Cards = google::protobuf::RepeatedPtrField<wire::AdCardInfo>;

// The sponsors as they stand: contracts that have run out are over, and the one behind the last that was beaten is
// open.
wire::AdCardProcessRspMsg& cardsOf(RequestContext& visit) {
    auto& state = visit.part<wire::AdCardProcessRspMsg>();
    Cards& cards = *state.mutable_infos();
    bool open = true;
    for (int i = 0; i < cards.size(); ++i) {
        wire::AdCardInfo& card = cards[i];
        if (card.state() == SponsorRunning && card.left_time() <= visit.game.now()) card.set_state(SponsorOver);
        if (open && card.state() == SponsorLocked) card.set_state(SponsorOpen);
        if (card.state() != SponsorLocked) state.set_index(i);
        open = card.state() != SponsorOpen && card.state() != SponsorLocked;
    }
    return state;
}

wire::AdCardInfo& cardOf(RequestContext& visit, std::int32_t id) {
    Cards& cards = *cardsOf(visit).mutable_infos();
    const auto card = std::ranges::find(cards, id, &wire::AdCardInfo::club_id);
    if (card == cards.end()) throw Refusal{errors::NoSuchThing};
    return *card;
}

const AdCardMatchVo& matchOf(std::int32_t id) {
    const AdCardMatchVo* match = AdCardMatchConfig::instance().getAdCardMatch(id);
    if (!match) throw Refusal{errors::NoSuchThing};
    return *match;
}

std::vector<Drop> firstAwardOf(const AdCardMatchVo& match) {
    std::vector<Drop> drops;
    for (const GoodsInfo& award : match.firstAward)
        drops.push_back({award.srcID, std::int32_t(award.num), std::int32_t(award.num)});
    return drops;
}

void beginSponsors(Game&, Account&, wire::AdCardProcessRspMsg& state) {
    for (const AdCardMatchVo& match : AdCardMatchConfig::instance().getAdCardMatches()) {
        wire::AdCardInfo& card = *state.add_infos();
        card.set_club_id(match.adCardId);
        card.set_state(SponsorLocked);
    }
    std::ranges::sort(*state.mutable_infos(), {}, &wire::AdCardInfo::club_id);
    state.set_count(contractsADay);
}

void tellSponsors(RequestContext& visit, const wire::AdCardProcessReqMsg&, wire::AdCardProcessRspMsg& answer) {
    answer = cardsOf(visit);
}

void playSponsor(RequestContext& visit, const wire::AdCardFightReqMsg& request, wire::AdCardFightRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    wire::AdCardInfo& card = cardOf(visit, request.club_id());
    if (card.state() != SponsorOpen)
        throw Refusal{card.state() == SponsorLocked ? errors::NotReachedYet : errors::TakenAlready};
    if (Inventory(visit).level() < match.level) throw Refusal{errors::LevelTooLow};
    const Side team = computerSide(match.adCardName, std::to_string(match.icon), "442", match.fightingCapacity, {});
    const Result result = challenge(visit, {team, 0, ObtainSource::ADCARD_FIGHT, firstAwardOf(match)});
    if (result.won()) card.set_state(SponsorFree);
    answer.set_self_socre(result.home.goals);
    answer.set_tagter_socre(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
}

// The star for a contract: he works for nobody else.
const wire::Player& starFor(RequestContext& visit, const std::string& id) {
    const wire::Player* star = findPlayer(visit.part<wire::EnterGameRspMsg>(), id);
    const auto* info = star ? PlayerConfig::instance().getPlayerConfig(star->srcid()) : nullptr;
    if (!info || info->quality < starQuality) throw Refusal{errors::NoSuchPlayer};
    for (const wire::AdCardInfo& card : cardsOf(visit).infos())
        if (card.player_str_id() == id) throw Refusal{errors::InUse};
    return *star;
}

void signContract(RequestContext& visit, const wire::AdCardRepresentReqMsg& request,
                  wire::AdCardRepresentRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    auto& state = cardsOf(visit);
    wire::AdCardInfo& card = cardOf(visit, request.club_id());
    const wire::Player& star = starFor(visit, request.player_str_id());
    if (card.state() != SponsorFree) throw Refusal{errors::NotReachedYet};
    if (state.count() <= 0) throw Refusal{errors::BoughtAllToday};
    if (request.time_type() < 0 || request.time_type() > 2) throw Refusal{errors::NoSuchThing};
    const GoodsInfo& price = match.priceOf(request.time_type());
    Inventory(visit).pay(price.srcID, std::int32_t(price.num));

    const std::int64_t length = contractStep * (request.time_type() + 1);
    state.set_count(state.count() - 1);
    card.set_state(SponsorRunning);
    card.set_time_type(length);
    card.set_left_time(visit.game.now() + length);
    card.set_player_id(star.srcid());
    card.set_player_str_id(star.id());
    answer.set_time_type(length);
    answer.set_left_time(card.left_time());
}

void takeReward(RequestContext& visit, const wire::AdCardTakeRewardReqMsg& request,
                wire::AdCardTakeRewardRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    wire::AdCardInfo& card = cardOf(visit, request.club_id());
    Inventory own(visit);
    if (card.state() == SponsorRunning && request.take_type() == std::int32_t(RewardTime::Early)) {
        auto& state = visit.part<wire::AdCardProcessRspMsg>();
        state.set_jump(state.jump() + 1);
        const std::int32_t price =
            earlyEndCost(card.time_type(), card.left_time() - visit.game.now(), state.count()).value_or(0);
        answer.set_take_gold(price);
        own.pay(goods::Diamonds, price);
    } else if (card.state() != SponsorOver) {
        throw Refusal{errors::NotEarnedYet};
    }
    std::vector<GoodsInfo> rewards;
    for (std::int64_t i = 0; i < card.time_type() / contractStep; ++i)
        std::ranges::copy(rollEach(visit.game.drops.of("adcardmatch", match.adCardId), visit.game.random),
                          std::back_inserter(rewards));
    card.set_state(SponsorFree);
    card.clear_player_id();
    card.clear_player_str_id();
    own.gain(rewards, ObtainSource::AD_CARD);
}

const Feature endorsements([](HandlerRegistry& on) {
    on.start(beginSponsors);
    on.newDay(
        [](Game& game, Account& account) { game.part<wire::AdCardProcessRspMsg>(account).set_count(contractsADay); });
    on.request(tellSponsors);
    on.request(playSponsor);
    on.request(signContract);
    on.request(takeReward);
});

}  // namespace
}  // namespace korvale::server
