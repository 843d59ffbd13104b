/*
 * Answers questions about one line-up: who is in it, which bonds are complete, and which bonuses a
 * player gets. Players are matched in two ways: by card id where the very card matters, as for its
 * slot, and by srcID where a copy counts too, as for bonds and medals. bonusProp() brings the
 * ratios of cards, bonds, formation and tactics together. Results aren't cached here, so a change
 * of slots, bench or tactics shows in the next call.
 */
#include "data/squad/LineupInfo.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

// Empty slots are skipped, so an index into the ids is not a slot number.
template <class Players>
void addIds(const Players& players, std::vector<std::int32_t>& ids) {
    for (const PlayerPtr& player : players)
        if (player) ids.push_back(player->srcID);
}

// Compares ids, so that a preview of an upgraded card matches, too.
bool isCard(const PlayerPtr& each, const PlayerInfo& player) {
    return each && each->id == player.id;
}

}  // namespace

std::vector<PlayerPtr> LineupInfo::fieldAndBenchPlayers() const {
    std::vector<PlayerPtr> all(players.begin(), players.end());
    all.insert(all.end(), benchPlayers.begin(), benchPlayers.end());
    // Field players come first, but after this step positions no longer match slots: if slot 0 is
    // empty, the player of slot 1 leads.
    std::erase(all, nullptr);
    return all;
}

std::vector<std::int32_t> LineupInfo::fieldPlayerSrcID() const {
    std::vector<std::int32_t> ids;
    addIds(players, ids);
    return ids;
}

std::vector<std::int32_t> LineupInfo::fieldAndBenchPlayerSrcID() const {
    std::vector<std::int32_t> ids = fieldPlayerSrcID();
    addIds(benchPlayers, ids);
    return ids;
}

bool LineupInfo::containsPlayer(const PlayerInfo& player) const {
    return std::ranges::any_of(fieldAndBenchPlayers(), [&](const PlayerPtr& each) { return isCard(each, player); });
}

bool LineupInfo::isFieldSrcID(std::int32_t srcID) const {
    return rt::contains(fieldPlayerSrcID(), srcID);
}

bool LineupInfo::containsSrcID(std::int32_t srcID) const {
    return rt::contains(fieldAndBenchPlayerSrcID(), srcID);
}

std::string LineupInfo::posName(const PlayerInfo& player) const {
    const auto isHe = [&](const PlayerPtr& each) { return isCard(each, player); };
    // For a bench player or a stranger this is the number of slots, 11. The size check below then
    // returns an empty name, provided that a formation has no more codes than slots.
    const auto slot = std::size_t(std::ranges::find_if(players, isHe) - players.begin());
    const FormationCodesVo* formation = TacticsConfig::instance().getFormationCodes(formID);
    if (!formation || slot >= formation->codes.size()) return {};
    const FormationPosVo* place = TacticsConfig::instance().getPlace(formation->codes[slot]);
    return place ? place->pos : std::string{};
}

const TacticsInfo* LineupInfo::getTactics(std::int32_t id) const {
    const auto at = tactics->find(id);
    return at == tactics->end() ? nullptr : &at->second;
}

// Level 0 stands for tactics that the club hasn't unlocked; an unlocked entry starts at 1.
std::int32_t LineupInfo::tacticsLv() const {
    const TacticsInfo* current = getTactics(tacticsId);
    return current ? current->lv : 0;
}

std::vector<const FetterVo*> LineupInfo::activeFetters() const {
    std::vector<const FetterVo*> found = FetterConfig::instance().getFettersOf(fieldPlayerSrcID());
    const std::vector<std::int32_t> present = fieldAndBenchPlayerSrcID();
    // The field supplies the candidates, but the bench helps to complete them: a pair with one
    // player on the bench counts, a pair with both there doesn't.
    std::erase_if(found, [&](const FetterVo* fetter) { return !fetter->isComplete(present); });
    return found;
}

PlayerProperty LineupInfo::ownProp(const PlayerInfo& player) const {
    return isFieldSrcID(player.srcID) ? player.totalProp() : player.noMedalBaseProp();
}

PlayerProperty LineupInfo::bonusProp(const PlayerInfo& player) const {
    PlayerProperty ratios = player.cardRatioProp();
    // A card outside the line-up keeps only the ratios of its own cards, even if a copy of the
    // player is in it.
    if (!containsPlayer(player)) return ratios;
    ratios += fetterRatios(player, fieldAndBenchPlayerSrcID());
    ratios += formationRatios();
    const auto slot = std::ranges::find_if(players, [&](const PlayerPtr& each) { return isCard(each, player); });
    // Tactics depend on the slot, so bench players get the bond and formation ratios but not this
    // one.
    if (slot != players.end()) ratios += tacticsRatio(std::size_t(slot - players.begin()));
    return ratios;
}

PlayerProperty LineupInfo::fetterRatios(const PlayerInfo& player, std::span<const std::int32_t> present) const {
    PlayerProperty ratios;
    for (const std::int32_t id : player.config.fetterGroupId) {
        const FetterVo* fetter = FetterConfig::instance().getFetter(id);
        // Being listed in the player's groups isn't enough: the bond must also name him as one who
        // profits. Ratios of several bonds add up, so 0.05 and 0.03 give 0.08.
        if (fetter && fetter->isHitPlayer(player.srcID) && fetter->isComplete(present)) ratios += fetter->ratios;
    }
    return ratios;
}

PlayerProperty LineupInfo::formationRatios() const {
    const FormationAdditionVo* addition = FormationConfig::instance().getAddition(formID, formLv);
    return addition ? addition->ratios : PlayerProperty{};
}

double LineupInfo::tacticsRatio(std::size_t slot) const {
    // `slot` must be below the number of slots. The bonus is looked up with totalProp();
    // bonusProp() can't be used for it, as it calls this method.
    if (!players[slot]) return 0;
    return TacticsConfig::instance()
        .getBonus(tacticsId, tacticsLv(), formID, slot, truncated(players[slot]->totalProp()))
        .value_or(TacticsBonus())
        .share;
}

std::int32_t LineupInfo::fightPower() const {
    // Only the super league has its own count; the line-ups of other clubs are counted like the
    // main one.
    return isSuperLeague() ? FightCapacityUtil::leagueFightPower(*this, true)
                           : FightCapacityUtil::countFightPower(*this);
}

}  // namespace korvale
