#include "data/league/SponsorRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include <algorithm>

// Sponsors: their team is beaten once, then a star endorses them for some hours at a time.
namespace korvale::server {
namespace {

enum State { Challenge, Beaten, Running, Waiting, Locked };
constexpr std::int32_t quality = 5, earlyEnd = 2;
constexpr std::int64_t shortest = 4 * 3'600'000;  // the longer ones take twice and three times as long

using Cards = google::protobuf::RepeatedPtrField<wire::AdCardInfo>;

// Brings to an end what has run out, and opens the card behind the last one that was beaten.
wire::AdCardProcessRspMsg& cardsOf(Visit& visit) {
    auto& state = visit.part<wire::AdCardProcessRspMsg>();
    Cards& cards = *state.mutable_infos();
    bool open = true;
    for (int i = 0; i < cards.size(); ++i) {
        wire::AdCardInfo& card = cards[i];
        if (card.state() == Running && card.left_time() <= visit.game.now()) card.set_state(Waiting);
        if (open && card.state() == Locked) card.set_state(Challenge);
        if (card.state() != Locked) state.set_index(i);
        open = card.state() != Challenge && card.state() != Locked;
    }
    return state;
}

wire::AdCardInfo& cardOf(Visit& visit, std::int32_t id) {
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

const Feature endorsements([](Replies& on) {
    on.start([](Game&, Account&, wire::AdCardProcessRspMsg& state) {
        for (const AdCardMatchVo& match : AdCardMatchConfig::instance().getAdCardMatches()) {
            wire::AdCardInfo& card = *state.add_infos();
            card.set_club_id(match.adCardId);
            card.set_state(Locked);
        }
        std::ranges::sort(*state.mutable_infos(), {}, &wire::AdCardInfo::club_id);
        state.set_count(contractsADay);
    });
    on.newDay(
        [](Game& game, Account& account) { game.part<wire::AdCardProcessRspMsg>(account).set_count(contractsADay); });
    on.request([](Visit& visit, const wire::AdCardProcessReqMsg&, wire::AdCardProcessRspMsg& answer) {
        answer = cardsOf(visit);
    });

    on.request([](Visit& visit, const wire::AdCardFightReqMsg& request, wire::AdCardFightRspMsg& answer) {
        const AdCardMatchVo& match = matchOf(request.club_id());
        wire::AdCardInfo& card = cardOf(visit, request.club_id());
        if (card.state() != Challenge)
            throw Refusal{card.state() == Locked ? errors::NotReachedYet : errors::TakenAlready};
        if (Belongings(visit).level() < match.level) throw Refusal{errors::LevelTooLow};
        const Side team = computerSide(match.adCardName, std::to_string(match.icon), "442", match.fightingCapacity, {});
        const Result result = challenge(visit, {team, 0, ObtainSource::ADCARD_FIGHT, firstAwardOf(match)});
        if (result.won()) card.set_state(Beaten);
        answer.set_self_socre(result.home.goals);
        answer.set_tagter_socre(result.away.goals);
        answer.set_star_count(result.stars());
        answer.set_battle_id(result.battleId);
    });

    on.request([](Visit& visit, const wire::AdCardRepresentReqMsg& request, wire::AdCardRepresentRspMsg& answer) {
        const AdCardMatchVo& match = matchOf(request.club_id());
        auto& state = cardsOf(visit);
        wire::AdCardInfo& card = cardOf(visit, request.club_id());
        const wire::Player* star = findPlayer(visit.part<wire::EnterGameRspMsg>(), request.player_str_id());
        const auto* info = star ? PlayerConfig::instance().getPlayerConfig(star->srcid()) : nullptr;
        if (!info || info->quality < quality) throw Refusal{errors::NoSuchPlayer};
        for (const wire::AdCardInfo& other : state.infos())
            if (other.state() == Running && other.player_str_id() == star->id()) throw Refusal{errors::InUse};
        if (card.state() != Beaten) throw Refusal{errors::NotReachedYet};
        if (state.count() <= 0) throw Refusal{errors::BoughtAllToday};
        const GoodsInfo* prices[] = {&match.firstTimeConsume, &match.secondTimeConsume, &match.thirdTimeConsume};
        if (request.time_type() < 0 || request.time_type() > 2) throw Refusal{errors::NoSuchThing};
        const GoodsInfo& price = *prices[request.time_type()];
        Belongings(visit).pay(price.srcID, std::int32_t(price.num));

        const std::int64_t length = shortest * (request.time_type() + 1);
        state.set_count(state.count() - 1);
        card.set_state(Running);
        card.set_time_type(length);
        card.set_left_time(visit.game.now() + length);
        card.set_player_id(star->srcid());
        card.set_player_str_id(star->id());
        answer.set_time_type(length);
        answer.set_left_time(card.left_time());
    });

    on.request([](Visit& visit, const wire::AdCardTakeRewardReqMsg& request, wire::AdCardTakeRewardRspMsg& answer) {
        const AdCardMatchVo& match = matchOf(request.club_id());
        wire::AdCardInfo& card = cardOf(visit, request.club_id());
        Belongings own(visit);
        if (card.state() == Running && request.take_type() == earlyEnd) {
            auto& state = visit.part<wire::AdCardProcessRspMsg>();
            state.set_jump(state.jump() + 1);
            const std::int32_t price =
                earlyEndCost(card.time_type(), card.left_time() - visit.game.now(), state.count()).value_or(0);
            answer.set_take_gold(price);
            own.pay(goods::Diamonds, price);
        } else if (card.state() != Waiting) {
            throw Refusal{errors::NotEarnedYet};
        }
        const auto hours = std::size_t(card.time_type() / shortest);  // a reward for each shift
        std::vector<GoodsInfo> rewards;
        for (std::size_t i = 0; i < hours; ++i)
            std::ranges::copy(rollEach(visit.game.drops.of("adcardmatch", match.adCardId), visit.game.random),
                              std::back_inserter(rewards));
        card.set_state(Beaten);
        card.clear_player_id();
        card.clear_player_str_id();
        own.gain(rewards, ObtainSource::AD_CARD);
    });
});

}  // namespace
}  // namespace korvale::server
