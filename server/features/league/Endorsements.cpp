/*
 * Runs an account's sponsor contracts, from the match against the sponsor's team to the reward.
 * The cards and the number of contracts left today live in the AdCardProcessRspMsg part. A card
 * goes from locked to open, to free after a victory, to running when a player signs, to over when
 * the time is up, and back to free when the reward is taken. No timer drives the steps that depend
 * on time or on the card before: cardsOf makes them when a request reads the cards, so handlers go
 * through it or cardOf before they look at a state.
 */
#include "data/league/EndorsementRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include <algorithm>

// Sponsors. After a victory over a sponsor's team, star players can sign contracts that last some hours.
namespace korvale::server {
namespace {

using Cards = google::protobuf::RepeatedPtrField<wire::AdCardInfo>;

// Returns the sponsors with updated states: ends expired contracts, and opens the sponsor after the last one beaten.
wire::AdCardProcessRspMsg& cardsOf(RequestContext& context) {
    auto& state = context.part<wire::AdCardProcessRspMsg>();
    Cards& cards = *state.mutable_infos();
    // Tells whether the card before has been beaten; true at the start so that the first sponsor
    // opens without one.
    bool open = true;
    for (int i = 0; i < cards.size(); ++i) {
        wire::AdCardInfo& card = cards[i];
        // left_time holds the moment when the contract ends, not a duration.
        if (card.state() == SponsorRunning && card.left_time() <= context.game.now()) card.set_state(SponsorOver);
        if (open && card.state() == SponsorLocked) card.set_state(SponsorOpen);
        if (card.state() != SponsorLocked) state.set_index(i);
        // A card opened just now is not beaten yet, so at most one card opens in a pass. With
        // free, locked, locked, the second opens, the index becomes 1 and the third stays locked.
        open = card.state() != SponsorOpen && card.state() != SponsorLocked;
    }
    return state;
}

wire::AdCardInfo& cardOf(RequestContext& context, std::int32_t id) {
    Cards& cards = *cardsOf(context).mutable_infos();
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
    // cardsOf unlocks in list order, so this sort is what makes the sponsors open by rising id.
    std::ranges::sort(*state.mutable_infos(), {}, &wire::AdCardInfo::club_id);
    state.set_count(contractsADay);
}

void sendSponsors(RequestContext& context, const wire::AdCardProcessReqMsg&, wire::AdCardProcessRspMsg& answer) {
    answer = cardsOf(context);
}

void playSponsor(RequestContext& context, const wire::AdCardFightReqMsg& request, wire::AdCardFightRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    wire::AdCardInfo& card = cardOf(context, request.club_id());
    // Only an open card can be played, and no step leads back to open, so a sponsor cannot be
    // beaten twice for the first award.
    if (card.state() != SponsorOpen)
        throw Refusal{card.state() == SponsorLocked ? errors::NotReachedYet : errors::TakenAlready};
    if (Inventory(context).level() < match.level) throw Refusal{errors::LevelTooLow};
    const Side team = clubSide(match.adCardName, std::to_string(match.icon), "442", match.fightingCapacity, {});
    const Result result = challenge(context, {team, 0, ObtainSource::ADCARD_FIGHT, firstAwardOf(match)});
    // A defeat leaves the card open for another try. The next sponsor opens when cardsOf next
    // runs.
    if (result.won()) card.set_state(SponsorFree);
    answer.set_self_socre(result.home.goals);
    answer.set_tagter_socre(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
}

// Finds the player for a contract; refuses players who are under another one.
const wire::Player& starFor(RequestContext& context, const std::string& id) {
    const wire::Player* star = findPlayer(context.part<wire::EnterGameRspMsg>(), id);
    const auto* info = star ? PlayerConfig::instance().getPlayerConfig(star->srcid()) : nullptr;
    // An unknown id, a player missing from the tables and one of too low quality all get the same
    // refusal.
    if (!info || info->quality < starQuality) throw Refusal{errors::NoSuchPlayer};
    // A card keeps its player until the reward is taken, so a player whose contract is over but
    // not yet collected is still refused.
    for (const wire::AdCardInfo& card : cardsOf(context).infos())
        if (card.player_str_id() == id) throw Refusal{errors::InUse};
    return *star;
}

void signContract(RequestContext& context, const wire::AdCardRepresentReqMsg& request,
                  wire::AdCardRepresentRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    auto& state = cardsOf(context);
    wire::AdCardInfo& card = cardOf(context, request.club_id());
    const wire::Player& star = starFor(context, request.player_str_id());
    if (card.state() != SponsorFree) throw Refusal{errors::NotReachedYet};
    if (state.count() <= 0) throw Refusal{errors::BoughtAllToday};
    if (request.time_type() < 0 || request.time_type() > 2) throw Refusal{errors::NoSuchThing};
    const GoodsInfo& price = match.priceOf(request.time_type());
    // All the checks above come before the payment, and the card and the count change only after
    // it.
    Inventory(context).pay(price.srcID, std::int32_t(price.num));

    // Types 0, 1 and 2 last one, two and three steps. The card's time_type stores this length, not
    // the requested type, and takeReward divides it by contractStep to get the steps back.
    const std::int64_t length = contractStep * (request.time_type() + 1);
    state.set_count(state.count() - 1);
    card.set_state(SponsorRunning);
    card.set_time_type(length);
    card.set_left_time(context.game.now() + length);
    card.set_player_id(star.srcid());
    card.set_player_str_id(star.id());
    answer.set_time_type(length);
    answer.set_left_time(card.left_time());
}

void takeReward(RequestContext& context, const wire::AdCardTakeRewardReqMsg& request,
                wire::AdCardTakeRewardRspMsg& answer) {
    const AdCardMatchVo& match = matchOf(request.club_id());
    wire::AdCardInfo& card = cardOf(context, request.club_id());
    Inventory own(context);
    // cardOf has already turned an expired contract to over, so the early price applies only while
    // time is really left. A card that is over passes both branches and costs nothing.
    if (card.state() == SponsorRunning && request.take_type() == std::int32_t(RewardTime::Early)) {
        auto& state = context.part<wire::AdCardProcessRspMsg>();
        state.set_jump(state.jump() + 1);
        // The price depends on the full length, the time left and the contracts left today; when
        // earlyEndCost gives no value, the price is 0.
        const std::int32_t price =
            earlyEndCost(card.time_type(), card.left_time() - context.game.now(), state.count()).value_or(0);
        answer.set_take_gold(price);
        own.pay(goods::Diamonds, price);
    } else if (card.state() != SponsorOver) {
        throw Refusal{errors::NotEarnedYet};
    }
    // Counts the whole length signed for, even when the contract ends early. A contract of two
    // steps gives two pieces of the player, if he has one in the tables, and two rolls of the
    // sponsor's drops.
    const std::int64_t steps = card.time_type() / contractStep;
    std::vector<GoodsInfo> rewards;
    if (const ChipConfigInfo* piece = ChipConfig::instance().getChipByPlayer(card.player_id()))
        rewards.emplace_back(piece->srcID, std::uint32_t(steps));
    for (std::int64_t i = 0; i < steps; ++i)
        std::ranges::copy(rollEach(context.game.drops.of("adcardmatch", match.adCardId), context.game.random),
                          std::back_inserter(rewards));
    // Clearing the player frees him for another contract in starFor. This has to follow the lookup
    // of his piece above, which still needs the id.
    card.set_state(SponsorFree);
    card.clear_player_id();
    card.clear_player_str_id();
    own.gain(rewards, ObtainSource::AD_CARD);
}

const Feature endorsements([](HandlerRegistry& on) {
    on.start(beginSponsors);
    // Only the count is renewed; contracts that are running carry on over the change of day.
    on.newDay(
        [](Game& game, Account& account) { game.part<wire::AdCardProcessRspMsg>(account).set_count(contractsADay); });
    on.request(sendSponsors);
    on.request(playSponsor);
    on.request(signContract);
    on.request(takeReward);
});

}  // namespace
}  // namespace korvale::server
