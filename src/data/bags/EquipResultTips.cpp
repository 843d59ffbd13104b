/*
 * Sends the requests that change the levels of gear, and applies their answers to the pieces in
 * the bags. Strengthening and refining share `applyLevels`, while a reset goes through
 * `applyReset` for each returned id. In each case the gear and the costs are updated first, then
 * the screens are notified and the tip is shown, so listeners find the new levels.
 */
#include "data/bags/EquipResultTips.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/goods/RecycleConfig.h"

#include "team.pb.h"

namespace korvale {
namespace {

using Gear = EquipResultTips::Gear;

// Throws BadEntry if the account doesn't have the piece.
std::shared_ptr<GearInfo> owned(Gear gear, const std::string& id) {
    const BagData& bags = BagData::instance();
    std::shared_ptr<GearInfo> piece;
    if (gear == Gear::Equip)
        piece = bags.playerEquipBag.getItem(id);
    else
        piece = bags.adCardBag.getItem(id);
    if (!piece) throw BadEntry("unknown piece " + id);
    return piece;
}

void showTip(const std::string& text) {
    announce(TipNotifier::e().onTip, text);
}

// Builds both level requests, whose messages have the same fields. The flag is 0 for equipment and
// 1 for endorsement cards; `applyLevels` reads the answer's flag the same way to choose the bag.
template <class Request>
Request request(Gear gear, std::int32_t times, const EquipResultTips::Ids& ids) {
    Request message;
    message.mutable_uuids()->Assign(ids.begin(), ids.end());
    message.set_times(times);
    message.set_flag(gear == Gear::Equip ? 0 : 1);
    return message;
}

}  // namespace

void EquipResultTips::requestStrengthen(Gear gear, std::int32_t times, const Ids& ids, Done done) {
    ask(
        request<wire::UpdateLevelReqMsg>(gear, times, ids),
        [this](const wire::UpdateLevelRspMsg& answer) {
            applyLevels(answer, false);
            announce(AdCardEquipNotifier::e().onUpdateEquipDYLevel);
            showTip("强化成功!");
        },
        std::move(done));
}

void EquipResultTips::requestRefine(Gear gear, std::int32_t times, const Ids& ids, Done done) {
    ask(
        request<wire::RefineLevelReqMsg>(gear, times, ids),
        [this](const wire::RefineLevelRspMsg& answer) {
            applyLevels(answer, true);
            announce(AdCardEquipNotifier::e().onRefineEquipDYLevel);
            showTip("精炼成功!");
        },
        std::move(done));
}

template <class Answer>
void EquipResultTips::applyLevels(const Answer& answer, bool refined) {
    readEntries(answer.equip_info(), [&](const wire::EquipInfo& entry) {
        const auto piece = owned(answer.flag() == 0 ? Gear::Equip : Gear::AdCard, entry.uuids());
        // The levels in the answer are final values, not increments. They have to be set before
        // the debris is spent, because `getRefineDebris` is asked with the refine level that the
        // piece has now reached.
        BagData::instance().setLevels(*piece, entry.level(), entry.refine_level());
        const EquipStrengthenVo* growth = EquipStrengthenConfig::instance().getConfig(piece->srcID);
        if (refined && growth)
            BagData::instance().spend(growth->refineDebrisType, growth->getRefineDebris(piece->refineLevel));
    });
    // The euros are one total for the whole answer, so they are spent once, outside the loop over
    // the pieces.
    BagData::instance().spend(goods::Euro, answer.euro());
}

void EquipResultTips::reset(const Ids& equips, const Ids& adCards, Done done) {
    wire::EquipResetReqMsg message;
    message.mutable_uuids()->Assign(equips.begin(), equips.end());
    message.mutable_uuids_ad()->Assign(adCards.begin(), adCards.end());
    message.set_flag(0);
    ask(
        message,
        [this](const wire::EquipResetRspMsg& answer) {
            // Goes by the ids in the answer, not by those that were requested.
            for (const std::string& id : answer.uuids()) applyReset(Gear::Equip, id);
            for (const std::string& id : answer.uuids_ad()) applyReset(Gear::AdCard, id);
            announce(AdCardEquipNotifier::e().onResetEquipDY);
            showTip("装备重生成功!");
        },
        std::move(done));
}

void EquipResultTips::applyReset(Gear gear, const std::string& id) {
    // Catches the error for each id separately, so that one unknown piece doesn't keep the others
    // from being reset or the screens from being notified.
    try {
        const auto piece = owned(gear, id);
        const GoodsKind kind = gear == Gear::Equip ? GoodsKind::Equip : GoodsKind::AdCard;
        // `config` belongs to the derived types, not to `GearInfo`. The casts are valid because
        // `owned` took the piece from the bag that belongs to the same `gear`.
        const std::int32_t quality = gear == Gear::Equip ? static_cast<PlayerEquipInfo&>(*piece).config.quality
                                                         : static_cast<AdCardItemInfo&>(*piece).config.quality;
        // The price depends on the refine level, so it must be found before `setLevels` puts that
        // back to 0. Without a price row, the piece is reset without a cost.
        if (const RecyclePrice* price = RecycleConfig::instance().getRebornEquip(kind, quality, piece->refineLevel))
            BagData::instance().spend(price->goodsId, price->count);
        BagData::instance().setLevels(*piece, 1, 0);
    } catch (const BadEntry& e) {
        rt::logWarning("gear not reset: {}", e.what());
    }
}

}  // namespace korvale
