/*
 * Raises and resets gear that lies in the bag, and keeps the copies on players equal to it. Each
 * handler gets the pieces with pieceOf, checks limits from the tables, pays through Inventory,
 * changes the levels and then calls renewWorn. Strengthening takes several pieces in turns, while
 * refining and resetting finish them one by one. The order of paying, gaining and setting levels
 * matters, as prices and returned goods depend on the current levels.
 */
#include "server/features/Feature.h"
#include "server/features/squad/WornGear.h"

#include "team.pb.h"

#include <vector>

// Strengthening, refining and resetting equipment and endorsement cards.
namespace korvale::server {
namespace {

// Gear without rules can't be strengthened or refined, so both refuse it here.
const EquipStrengthenVo& rulesOf(const wire::AdditionInfo& piece) {
    const EquipStrengthenVo* rules = EquipStrengthenConfig::instance().getConfig(piece.srcid());
    if (!rules) throw Refusal{errors::NoSuchThing};
    return *rules;
}

std::int32_t qualityOf(const wire::AdditionInfo& piece) {
    const EquipConfigInfo* equip = EquipConfig::instance().getConfig(piece.srcid());
    const AdCardVo* card = AdCardConfig::instance().getAdCard(piece.srcid());
    return equip ? equip->quality : card ? card->quality : 0;
}

// The caps depend on the manager's level as well as on the kind and quality of the piece, so two
// pieces of one manager can have different limits.
GearCaps capsOf(const Inventory& own, const wire::AdditionInfo& piece) {
    return EquipRefineLevelConfig::instance().getCaps(own.level(), kindOf(piece.srcid()), qualityOf(piece));
}

void addGrown(const wire::AdditionInfo& piece, google::protobuf::RepeatedPtrField<wire::EquipInfo>& list) {
    wire::EquipInfo& info = *list.Add();
    info.set_uuids(piece.id());
    info.set_level(piece.level());
    info.set_refine_level(piece.refine_level());
}

// Updates the copy that a player wears.
void renewWorn(wire::EnterGameRspMsg& state, const wire::AdditionInfo& piece, Gear gear) {
    for (wire::Player& player : *state.mutable_players())
        for (wire::AdditionInfo& worn : wornBy(player, gear))
            if (worn.id() == piece.id()) {
                worn.set_level(piece.level());
                worn.set_refine_level(piece.refine_level());
            }
}

// The error code that keeps gear from rising by a level; 0: none.
std::int32_t obstacleTo(const Inventory& own, const wire::AdditionInfo& piece, std::int32_t price) {
    // The order decides which reason is given: the piece's own end comes before the cap of the
    // manager's level, and euro counts only if both leave room. At level 40 with a maximum of 100
    // and a cap of 40, the answer is LevelTooLow, however much euro there is.
    if (piece.level() >= rulesOf(piece).levelMax) return errors::AtTheTop;
    if (piece.level() >= capsOf(own, piece).level) return errors::LevelTooLow;
    return own.count(goods::Euro) < price ? errors::NoEuro : 0;
}

// Raises the gear in turn, one level at a time, as far as possible. Refused if nothing can be raised: for lack of euro
// if more euro would raise a piece.
void strengthen(RequestContext& context, const wire::UpdateLevelReqMsg& request, wire::UpdateLevelRspMsg& answer) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    Inventory own(context);
    std::vector<wire::AdditionInfo*> pieces;
    // All ids are looked up before anything is paid, so an unknown one refuses the request while
    // it is still unchanged.
    for (const std::string& id : request.uuids()) pieces.push_back(&pieceOf(state, Gear(request.flag()), id));
    std::int32_t spent = 0, obstacle = pieces.empty() ? errors::NoSuchThing : errors::AtTheTop;
    bool rises = true;
    // One pass offers each piece one level. It ends after the requested number of passes, or, with
    // zero times, after a pass in which nothing rose. Two pieces at 100 euro a level and 250 euro:
    // the first pass raises both, the second finds 50 left and raises none.
    for (int step = 0; rises && (step < request.times() || request.times() == 0); ++step) {
        rises = false;
        for (wire::AdditionInfo* piece : pieces) {
            const std::int32_t next = piece->level() + 1;
            const std::int32_t price = EquipStrengthenConfig::instance().getStrengthenPrice(piece->srcid(), next);
            if (const std::int32_t found = obstacleTo(own, *piece, price)) {
                // Keeps the reason that helps most: NoEuro replaces the others and is never
                // replaced, and LevelTooLow replaces AtTheTop. The starting value AtTheTop thus
                // remains only if all pieces are at their end.
                if (found != errors::AtTheTop && obstacle != errors::NoEuro) obstacle = found;
                // The other pieces still get their turn, since a cheaper one may be affordable.
                continue;
            }
            own.pay(goods::Euro, price);
            spent += price;
            piece->set_level(next);
            rises = true;
        }
    }
    if (spent == 0) throw Refusal{obstacle};
    // Done once at the end, because the passes read only the pieces in the bag.
    for (const wire::AdditionInfo* piece : pieces) {
        renewWorn(state, *piece, Gear(request.flag()));
        addGrown(*piece, *answer.mutable_equip_info());
    }
    answer.set_euro(spent);
}

void refine(RequestContext& context, const wire::RefineLevelReqMsg& request, wire::RefineLevelRspMsg& answer) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    Inventory own(context);
    for (const std::string& id : request.uuids()) {
        wire::AdditionInfo& piece = pieceOf(state, Gear(request.flag()), id);
        const EquipStrengthenVo& rules = rulesOf(piece);
        const std::int32_t next = piece.refine_level() + 1;
        // With a maximum of 5, a piece at 5 is at its end. With a cap of 3, a piece at 3 has to
        // wait for a higher manager's level.
        if (next > rules.refineMaxLevel) throw Refusal{errors::AtTheTop};
        if (next > capsOf(own, piece).refineLevel) throw Refusal{errors::LevelTooLow};
        const std::int32_t euro = EquipStrengthenConfig::instance().getRefinePrice(piece.srcid(), next);
        own.pay(rules.refineDebrisType, rules.getRefineDebris(next));  // first: euro alone wouldn't help
        own.pay(goods::Euro, euro);
        piece.set_refine_level(next);
        renewWorn(state, piece, Gear(request.flag()));
        // Sums up over the pieces, as one request can refine several.
        answer.set_euro(answer.euro() + euro);
        answer.set_debris(answer.debris() + rules.getRefineDebris(next));
        addGrown(piece, *answer.mutable_equip_info());
    }
}

void resetPiece(RequestContext& context, Gear gear, const std::string& id) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    wire::AdditionInfo& piece = pieceOf(state, gear, id);
    // The price depends on the refine level too, so it is looked up before that is cleared. Gear
    // that was never refined is refused.
    const RecyclePrice* price =
        RecycleConfig::instance().getRebornEquip(kindOf(piece.srcid()), qualityOf(piece), piece.refine_level());
    if (!price || piece.refine_level() <= 0) throw Refusal{errors::Fault};
    Inventory own(context);
    own.pay(price->goodsId, price->count);
    // Reads the levels that the next lines set back, so it can't move below them.
    own.gain(EquipStrengthenConfig::instance().getSpentGoods(piece.srcid(), piece.level(), piece.refine_level()),
             ObtainSource::EQUIP_RECOVERY);
    piece.set_level(1);
    piece.set_refine_level(0);
    renewWorn(state, piece, gear);
}

void resetGear(RequestContext& context, const wire::EquipResetReqMsg& request, wire::EquipResetRspMsg& answer) {
    // The request lists equipment and cards apart, so no flag is needed to tell them apart.
    for (const std::string& id : request.uuids()) resetPiece(context, Gear::Equip, id);
    for (const std::string& id : request.uuids_ad()) resetPiece(context, Gear::AdCard, id);
    *answer.mutable_uuids() = request.uuids();
    *answer.mutable_uuids_ad() = request.uuids_ad();
}

const Feature gearGrowth([](HandlerRegistry& on) {
    on.request(strengthen);
    on.request(refine);
    on.request(resetGear);
});

}  // namespace
}  // namespace korvale::server
