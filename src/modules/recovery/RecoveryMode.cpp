/*
 * Decides which players and gear each recovery mode offers, and what goods and price follow from a
 * choice. candidates() hands over to players() or pieces(), which take the free stock, drop what
 * the mode doesn't accept and sort the rest. commonCandidates() narrows that list and asks
 * missedInPhotos() which players to move back. yield() and price() read the player or the piece of
 * an entry according to the mode, so the entries have to come from the same mode.
 */
#include "modules/recovery/RecoveryMode.h"

#include "data/bags/BagData.h"
#include "data/collection/GatherModel.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/tables/goods/RecycleConfig.h"
#include "runtime/base/Contains.h"
#include "ui/cells/RecoveryCheckCell.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <tuple>
#include <utility>

namespace korvale {
namespace {

GoodsKind kindOf(const GearPiece& piece) {
    return piece.equip() ? GoodsKind::Equip : GoodsKind::AdCard;
}

// Equipment comes before endorsement cards, the least valuable first.
auto worth(const GearPiece& piece) {
    // Tuples compare from left to right, so the leading 0 or 1 keeps equipment ahead of cards, and
    // the cost only decides within one quality. Both returns need the same tuple type because the
    // return type is deduced, hence the cast to double.
    if (piece.equip()) return std::tuple(0, piece.quality(), double(piece.equip()->cost()));
    // A card is ranked by the sum of its bonuses alone: 0.5 and 0.25 give (1, 0, 0.75).
    const auto& bonuses = piece.card()->config.bonuses;
    return std::tuple(1, 0,
                      std::accumulate(bonuses.begin(), bonuses.end(), 0.0,
                                      [](double sum, const AdCardVo::Bonus& bonus) { return sum + bonus.value; }));
}

std::vector<RecoveryEntry> players(RecoveryMode mode) {
    FormationData& squad = FormationData::instance();
    const bool retrains = mode == RecoveryMode::Retrain;
    std::vector<PlayerPtr> free = retrains ? squad.freePlayers() : squad.sparePlayers();
    // Stage or star decides the mode: a player with stage 0 and star 2 counts as grown, so he is
    // kept for Retrain and dropped for RecyclePlayers. An evolved player is dropped in both, and
    // Retrain also needs a quality above blue.
    std::erase_if(free, [&](const PlayerPtr& player) {
        const bool grown = player->stage > 0 || player->star > 0;
        if (player->evolve > 0 || grown != retrains) return true;
        return retrains && player->config.quality <= quality::blue;
    });
    std::ranges::stable_sort(free, {}, [&](const PlayerPtr& player) {
        // The zeros only fill up the tuple, so that both returns have the same type. Retraining
        // thus sorts by famous alone, and ties keep the order of the squad.
        if (retrains) return std::tuple(0, player->config.famous, 0);
        return std::tuple(player->config.quality, player->config.famous, player->lv());
    });
    std::vector<RecoveryEntry> entries;
    for (const PlayerPtr& player : free) entries.push_back({.player = player});
    return entries;
}

std::vector<RecoveryEntry> pieces(RecoveryMode mode) {
    const BagData& bags = BagData::instance();
    const bool reborn = mode == RecoveryMode::Rebirth;
    std::vector<GearPiece> free;
    // Rebirth takes refined pieces and RecycleGear unrefined ones, so no piece is offered in both
    // modes.
    for (const auto& equip : bags.playerEquipBag.getFree())
        if ((equip->refineLevel > 0) == reborn) free.emplace_back(equip);
    for (const auto& card : bags.adCardBag.getFree())
        if ((card->refineLevel > 0) == reborn) free.emplace_back(card);
    std::ranges::stable_sort(free, {}, worth);
    std::vector<RecoveryEntry> entries;
    for (const GearPiece& piece : free) entries.push_back({.piece = piece});
    return entries;
}

}  // namespace

CellLook RecoveryEntry::look() const {
    return player ? bagPlayerLook(*player) : gearLook(piece);
}

std::string RecoveryEntry::power() const {
    if (player) return std::to_string(FightCapacityUtil::playerFightPower(*player, FormationData::instance().lineup()));
    return piece.equip() ? recoveryPower(*piece.equip()) : recoveryPower(*piece.card());
}

std::vector<RecoveryEntry> RecoveryRules::candidates(RecoveryMode mode) {
    return takesPlayers(mode) ? players(mode) : pieces(mode);
}

std::vector<RecoveryEntry> RecoveryRules::commonCandidates(RecoveryMode mode) {
    std::vector<RecoveryEntry> common = candidates(mode);
    std::erase_if(common, [](const RecoveryEntry& entry) { return entry.quality() >= quality::purple; });
    if (!takesPlayers(mode)) return common;
    // This has to come before the sort. Where all copies of a player are in the list, the last one
    // in its current order is the one marked as missed.
    const std::vector<PlayerPtr> missed = missedInPhotos(common);
    std::ranges::stable_sort(common, {}, [&](const RecoveryEntry& entry) {
        return std::pair(entry.quality(), rt::contains(missed, entry.player));
    });
    return common;
}

std::vector<PlayerPtr> RecoveryRules::missedInPhotos(const std::vector<RecoveryEntry>& leaving) {
    // Copies are counted over the whole club and taken off one by one as entries leave. With two
    // copies and both leaving, the count goes 2, 1, 0 and only the second entry is reported; with
    // three copies it stops at 1 and none is.
    std::map<std::int32_t, int> copies;
    for (const PlayerPtr& player : FormationData::instance().players()) ++copies[player->srcID];
    std::vector<PlayerPtr> missed;
    for (const auto& [player, piece] : leaving)
        if (player && --copies[player->srcID] == 0 && GatherModel::instance().isActivated(player->srcID) == false)
            missed.push_back(player);
    return missed;
}

std::vector<GoodsInfo> RecoveryRules::yield(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen) {
    RecycleRules::Yield yield;
    std::int32_t exp = 0;
    for (const auto& [player, piece] : chosen) {
        // Retrain and Rebirth return from the first pass, so only the first entry counts. That
        // fits maxSelected(), which is 1 for both. An empty choice skips the loop and gives the
        // goods of an empty yield.
        if (mode == RecoveryMode::Retrain)
            return RecycleRules::retrained(player->config, {player->rawExp, player->stage, player->star}).goods();
        if (mode == RecoveryMode::Rebirth)
            return EquipStrengthenConfig::instance().getSpentGoods(piece.info().srcID, piece.info().level,
                                                                   piece.info().refineLevel);
        if (player) {
            RecycleRules::addRecycledPlayer(yield, player->config);
            // The experience of all recycled players is summed here and added to the yield once,
            // after the loop.
            exp += player->rawExp;
        } else {
            RecycleRules::addRecycledPiece(yield, kindOf(piece), piece.info().srcID, piece.info().level);
        }
    }
    yield.addExp(exp);
    return yield.goods();
}

std::int32_t RecoveryRules::price(RecoveryMode mode, const RecoveryEntry& chosen) {
    if (mode == RecoveryMode::Retrain)
        return RecycleRules::retrainPrice(chosen.player->config,
                                          {.stage = chosen.player->stage, .star = chosen.player->star});
    const GearPiece& piece = chosen.piece;
    const RecyclePrice* price =
        RecycleConfig::instance().getRebornEquip(kindOf(piece), piece.quality(), piece.info().refineLevel);
    // Without a price entry, or for an unrefined piece, the price is 0.
    return price && piece.info().refineLevel > 0 ? price->count : 0;
}

}  // namespace korvale
