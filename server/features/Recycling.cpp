/*
 * Turns players, equipment and ad cards back into goods, in three requests. Recycling takes the
 * pieces through Belongings and gives a price by quality together with the experience or upgrade
 * goods spent on them; rebirth keeps the player, charges a fee where one is set and puts him back
 * to the start. Each handler collects its goods in one list and calls gain once, at the end.
 */
#include <algorithm>

#include "server/Feature.h"
#include "shop.pb.h"

// Players and pieces that nobody needs any more give back what went into them.
namespace korvale::server {
namespace {

using Goods = std::vector<GoodsInfo>;

constexpr std::array kUnified{9010, 9020, 9030, 9040, 9050};  // cards that stand for any player, by star title

void add(Goods& goods, std::int32_t id, std::int32_t count) {
    // Counts of zero or less are dropped here, since the cast would turn a negative one into a
    // huge number. Callers can therefore pass a result of 0 as it is.
    if (count > 0) goods.emplace_back(id, std::uint32_t(count));
}

void addRecycled(Goods& goods, GoodsKind kind, std::int32_t quality, std::int32_t title = 0) {
    if (const RecyclePrice* price = RecycleConfig::instance().getRecycle(kind, quality, title))
        add(goods, price->goodsId, price->count);
}

// The dearest cards first, and the euro that they had cost.
void addExp(Goods& goods, std::int32_t exp) {
    add(goods, goods::Euro, exp);
    struct Card {
        std::int32_t id, value;
    };
    std::vector<Card> cards;
    const auto values = PlayerConfig::instance().getExpCardValues();
    // Ids and values are paired by position, so both lists must keep the same order.
    for (std::size_t i = 0; i < values.size(); ++i) cards.push_back({PlayerConfig::getExpCardIds()[i], values[i]});
    std::ranges::sort(cards, std::ranges::greater(), &Card::value);
    for (const Card& card : cards)
        if (card.value > 0) {
            // Greedy change, which is why the cards are sorted by falling value: with cards worth
            // 1000 and 100, 2350 exp gives two and three, and the last 50 gives no card. A value
            // of 0 is skipped, as it would divide by zero.
            add(goods, card.id, exp / card.value);
            exp %= card.value;
        }
}

const Feature recycling([](Replies& on) {
    on.request([](Visit& visit, const wire::RecycleCardReqMsg& request, wire::RecycleCardRspMsg&) {
        Belongings own(visit);
        Goods goods;
        std::int32_t exp = 0;
        for (const std::string& id : request.uuids()) {
            const wire::Player player = own.takePlayer(id);
            const PlayerConfigInfo& info = *PlayerConfig::instance().getPlayerConfig(player.srcid());
            addRecycled(goods, GoodsKind::Player, info.quality, info.famous);
            // Summed over the players before it is changed into cards, so remainders count
            // together: with a smallest card of 100, two players with 60 each still yield one.
            exp += player.exp();
        }
        addExp(goods, exp);
        own.gain(goods, ObtainSource::PLAYER_RECOVERY);
    });

    on.request([](Visit& visit, const wire::RecycleGoodsReqMsg& request, wire::RecycleGoodsRspMsg&) {
        Belongings own(visit);
        Goods goods;
        const auto recycle = [&](GoodsKind kind, const std::string& id) {
            const wire::AdditionInfo piece = own.takePiece(kind, id);
            const EquipConfigInfo* equip = EquipConfig::instance().getConfig(piece.srcid());
            const AdCardVo* card = AdCardConfig::instance().getAdCard(piece.srcid());
            // A srcid found in neither table falls back to quality 0.
            addRecycled(goods, kind, equip ? equip->quality : card ? card->quality : 0);
            std::ranges::copy(
                EquipStrengthenConfig::instance().getSpentGoods(piece.srcid(), piece.level(), piece.refine_level()),
                std::back_inserter(goods));
        };
        for (const std::string& id : request.equips()) recycle(GoodsKind::Equip, id);
        for (const std::string& id : request.daiyans()) recycle(GoodsKind::AdCard, id);
        own.gain(goods, ObtainSource::EQUIP_RECOVERY);
    });

    on.request([](Visit& visit, const wire::RebornCardReqMsg& request, wire::RebornCardRspMsg&) {
        const PlayerConfig& rules = PlayerConfig::instance();
        Belongings own(visit);
        wire::Player* player = findPlayer(visit.part<wire::EnterGameRspMsg>(), request.uuid());
        if (!player) throw Refusal{kNoSuchPlayer};
        if (own.isUsed(player->id())) throw Refusal{kInUse};
        // Evolved players are refused, and so are those with neither star nor stage, even if they
        // have exp.
        if (player->evolve() > 0 || (player->star() == 0 && player->stage() == 0)) throw Refusal{kFault};
        const PlayerConfigInfo& info = *rules.getPlayerConfig(player->srcid());
        for (const RecyclePrice* price :
             {RecycleConfig::instance().getRebornStage(info.quality, info.famous, player->stage()),
              RecycleConfig::instance().getRebornStar(info.quality, info.famous, player->star())})
            if (price) own.pay(price->goodsId, price->count);

        // Both costs must be read before star and stage are set to 0 below.
        const StepCost stars = rules.getStarTotalCosts(info.quality, player->star());
        const StepCost stages = rules.getStageTotalCosts(info.quality, player->stage());
        Goods goods;
        add(goods, goods::StarCard, stars.items);
        add(goods, player->srcid(), stars.cards);
        add(goods, goods::StageCard, stages.items);
        // Clamped to the five entries: a title of 7 would take the last, 9050.
        add(goods, kUnified[std::size_t(std::clamp(info.famous, 0, 4))], stages.cards);
        addExp(goods, player->exp());
        player->set_exp(0);
        player->set_star(0);
        player->set_stage(0);
        own.gain(goods, ObtainSource::PLAYER_REBORN);
    });
});

}  // namespace
}  // namespace korvale::server
