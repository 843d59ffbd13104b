/*
 * Puts equipment and cards on players, and raises or resets their levels. A flag in the request
 * picks the bag and the worn list, so both kinds share the same code. The piece in the bag is the
 * one that counts. Strengthening, refining and resetting change it through pieceOf and then call
 * grown, which carries the new levels over to worn copies. What can't be done is refused by
 * throwing.
 */
#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>

// Equipment and endorsement cards: who wears them, and how they grow.
namespace korvale::server {
namespace {

constexpr std::int32_t cardsFlag = 1;  // flag of a request; 0: equipment
constexpr std::int32_t cardPlaces = 2;
using Pieces = google::protobuf::RepeatedPtrField<wire::AdditionInfo>;

// Any flag other than cardsFlag means equipment, here and in wornBy, so the two stay in step.
Pieces& bagOf(wire::EnterGameRspMsg& state, std::int32_t flag) {
    return flag == cardsFlag ? *state.mutable_ad_card_bag() : *state.mutable_equip_bag();
}
Pieces& wornBy(wire::Player& player, std::int32_t flag) {
    return flag == cardsFlag ? *player.mutable_ad_cards() : *player.mutable_equips();
}

// Returns the piece in the bag itself and not a copy, so that level changes are stored.
wire::AdditionInfo& pieceOf(wire::EnterGameRspMsg& state, std::int32_t flag, const std::string& id) {
    Pieces& bag = bagOf(state, flag);
    const auto piece = std::ranges::find(bag, id, &wire::AdditionInfo::id);
    if (piece == bag.end()) throw Refusal{errors::NoSuchThing};
    return *piece;
}

// The id is looked up in both tables, and equipment comes first. An id found in neither has
// quality 0.
std::int32_t qualityOf(const wire::AdditionInfo& piece) {
    const EquipConfigInfo* equip = EquipConfig::instance().getConfig(piece.srcid());
    const AdCardVo* card = AdCardConfig::instance().getAdCard(piece.srcid());
    return equip ? equip->quality : card ? card->quality : 0;
}

// Removes the first match at most. That is enough because wear keeps one piece to a place and one
// copy of a piece to a player.
template <class Gone>
void takeOff(Pieces& worn, Gone gone) {
    if (const auto at = std::ranges::find_if(worn, gone); at != worn.end()) worn.erase(at);
}

// A worn piece stands in the bag as well; who wears it has a copy.
void wear(wire::EnterGameRspMsg& state, const wire::ChangeAdditionGoodsMsg& change, std::int32_t flag) {
    wire::Player* player = findPlayer(state, change.player_id());
    if (!player) throw Refusal{errors::NoSuchPlayer};
    takeOff(wornBy(*player, flag), [&](const auto& piece) { return piece.pos() == change.place(); });
    // An empty id asks only to clear the place, which has been done by now.
    if (change.up().empty()) return;
    // Has to be a copy: the place is set on it below, and the piece in the bag keeps its own
    // value.
    wire::AdditionInfo piece = pieceOf(state, flag, change.up());
    const EquipConfigInfo* info = EquipConfig::instance().getConfig(piece.srcid());
    // Cards go in place 0 or 1, whichever card it is. Equipment has one fixed place, given by its
    // configuration, and doesn't fit anywhere without one.
    const bool fits =
        flag == cardsFlag ? change.place() >= 0 && change.place() < cardPlaces : info && info->pos == change.place();
    if (!fits) throw Refusal{errors::NoSuchThing};
    // Covers all players, including the one being dressed, so a piece is worn once at most. Moving
    // a card from place 0 to place 1 of the same player removes the old copy here.
    for (wire::Player& other : *state.mutable_players())
        takeOff(wornBy(other, flag), [&](const auto& worn) { return worn.id() == piece.id(); });
    piece.set_pos(change.place());
    *wornBy(*player, flag).Add() = piece;
}

// Brings the copy that a player wears up to date and tells of the piece.
void grown(wire::EnterGameRspMsg& state, const wire::AdditionInfo& piece, std::int32_t flag, auto& told) {
    for (wire::Player& player : *state.mutable_players())
        for (wire::AdditionInfo& worn : wornBy(player, flag))
            if (worn.id() == piece.id()) {
                // The place isn't copied, since wear sets it on the worn copy alone.
                worn.set_level(piece.level());
                worn.set_refine_level(piece.refine_level());
            }
    wire::EquipInfo& info = *told.Add();
    info.set_uuids(piece.id());
    info.set_level(piece.level());
    info.set_refine_level(piece.refine_level());
}

// The lower of the piece's own maximum and the cap for the manager's level. With a maximum of 100
// and a cap of 40, the piece stops at 40. Without caps for that level, the piece's maximum stands
// alone.
std::int32_t highest(Visit& visit, const EquipStrengthenVo& rules, std::int32_t flag) {
    const auto* caps = EquipRefineLevelConfig::instance().getLevelCaps(Belongings(visit).level());
    return std::min(rules.levelMax, !caps ? rules.levelMax : flag == cardsFlag ? caps->adLevel : caps->equipLevel);
}

// Here missing caps mean 0, so nothing can be refined, whereas highest then falls back to the
// piece's maximum.
std::int32_t mostRefined(Visit& visit, std::int32_t flag) {
    const auto* caps = EquipRefineLevelConfig::instance().getLevelCaps(Belongings(visit).level());
    return !caps ? 0 : flag == cardsFlag ? caps->adRefineLevel : caps->equipRefineLevel;
}

const EquipStrengthenVo& rulesOf(const wire::AdditionInfo& piece) {
    const EquipStrengthenVo* rules = EquipStrengthenConfig::instance().getConfig(piece.srcid());
    if (!rules) throw Refusal{errors::NoSuchThing};
    return *rules;
}

const Feature equipment([](Replies& on) {
    on.request(
        [](Visit& visit, const wire::PlayerAdditionGoodsReqMsg& request, wire::PlayerAdditionGoodsRspMsg& answer) {
            // Changes apply in the order given, so a later one sees the places as the earlier ones
            // left them.
            for (const auto& change : request.un_id_goods())
                wear(visit.part<wire::EnterGameRspMsg>(), change, request.msg_type());
            *answer.mutable_un_id_goods() = request.un_id_goods();
            answer.set_msg_type(request.msg_type());
        });

    // Several steps stop where money or the manager's level end them; a first one that can't be done is refused.
    on.request([](Visit& visit, const wire::UpdateLevelReqMsg& request, wire::UpdateLevelRspMsg& answer) {
        auto& state = visit.part<wire::EnterGameRspMsg>();
        const EquipStrengthenConfig& prices = EquipStrengthenConfig::instance();
        Belongings own(visit);
        std::int32_t spent = 0;
        // Stays in force if the request names no pieces, as the loop then never sets another
        // reason.
        int obstacle = errors::NoSuchThing;
        for (const std::string& id : request.uuids()) {
            wire::AdditionInfo& piece = pieceOf(state, request.flag(), id);
            const std::int32_t top = highest(visit, rulesOf(piece), request.flag());
            // Zero times means as many levels as possible; the break below then ends the loop.
            // Each piece is finished before the next one starts, so earlier pieces have first call
            // on the money. With 250 euro and prices of 100, 120 and 140, the first piece rises
            // two levels and leaves 30.
            for (int step = 0; step < request.times() || request.times() == 0; ++step) {
                const std::int32_t price = prices.getStrengthenPrice(piece.srcid(), piece.level() + 1);
                const bool affordable = own.count(goods::Euro) >= price;
                if (piece.level() >= top || !affordable) {
                    obstacle = affordable ? int(errors::LevelTooLow) : ErrorCodeConfig::ErrCode_Euro_Not_Enough;
                    break;
                }
                own.pay(goods::Euro, price);
                spent += price;
                piece.set_level(piece.level() + 1);
            }
            // Called once after the last step, and also for a piece that didn't rise, so the
            // answer lists all requested pieces.
            grown(state, piece, request.flag(), *answer.mutable_equip_info());
        }
        // The sum also tells whether anything rose, which holds as long as each level has a price
        // above zero.
        if (spent == 0) throw Refusal{obstacle};
        answer.set_euro(spent);
    });
    on.request([](Visit& visit, const wire::RefineLevelReqMsg& request, wire::RefineLevelRspMsg& answer) {
        auto& state = visit.part<wire::EnterGameRspMsg>();
        Belongings own(visit);
        for (const std::string& id : request.uuids()) {
            wire::AdditionInfo& piece = pieceOf(state, request.flag(), id);
            const EquipStrengthenVo& rules = rulesOf(piece);
            // Each listed id rises by one level, from 2 to 3 for example, and prices are looked up
            // by the level to be reached.
            const std::int32_t next = piece.refine_level() + 1;
            // Two different limits: the first is the end for this piece, the second moves up with
            // the manager's level.
            if (next > rules.refineMaxLevel) throw Refusal{errors::AtTheTop};
            if (next > mostRefined(visit, request.flag())) throw Refusal{errors::LevelTooLow};
            const std::int32_t euro = EquipStrengthenConfig::instance().getRefinePrice(piece.srcid(), next);
            own.pay(goods::Euro, euro);
            own.pay(rules.refineDebrisType, rules.getRefineDebris(next));
            piece.set_refine_level(next);
            // Adds to the earlier pieces' costs, so the answer holds the totals for the whole
            // request.
            answer.set_euro(answer.euro() + euro);
            answer.set_debris(answer.debris() + rules.getRefineDebris(next));
            grown(state, piece, request.flag(), *answer.mutable_equip_info());
        }
    });

    on.request([](Visit& visit, const wire::EquipResetReqMsg& request, wire::EquipResetRspMsg& answer) {
        auto& state = visit.part<wire::EnterGameRspMsg>();
        Belongings own(visit);
        // grown needs a list to write to, but this answer names only the ids.
        google::protobuf::RepeatedPtrField<wire::EquipInfo> unused;
        const auto reset = [&](const std::string& id, std::int32_t flag) {
            wire::AdditionInfo& piece = pieceOf(state, flag, id);
            const auto* price =
                RecycleConfig::instance().getRebornEquip(kindOf(piece.srcid()), qualityOf(piece), piece.refine_level());
            // A piece that was never refined can't be reset, even if it has been strengthened.
            if (!price || piece.refine_level() <= 0) throw Refusal{errors::Fault};
            own.pay(price->goodsId, price->count);
            // Has to come before the levels are set back, because the goods returned are worked
            // out from them. A piece at level 12 and refine level 2 gives back what those levels
            // took, and then stands at 1 and 0.
            own.gain(
                EquipStrengthenConfig::instance().getSpentGoods(piece.srcid(), piece.level(), piece.refine_level()),
                ObtainSource::EQUIP_RECOVERY);
            piece.set_level(1);
            piece.set_refine_level(0);
            grown(state, piece, flag, unused);
        };
        for (const std::string& id : request.uuids()) reset(id, 0);
        for (const std::string& id : request.uuids_ad()) reset(id, cardsFlag);
        *answer.mutable_uuids() = request.uuids();
        *answer.mutable_uuids_ad() = request.uuids_ad();
    });
});

}  // namespace
}  // namespace korvale::server
