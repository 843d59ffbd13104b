/*
 * Derives a player's level and the parts of his attributes from his table row, progress and worn
 * gear. No result is stored, so a change of experience, stage or gear shows in the next call.
 * exp() limits the raw experience by maxLv(), lv() turns it into a level, and the level, star and
 * evolve parts scale the basic attributes with the levels above 1. noMedalBaseProp() adds up the
 * parts that are in points, without the stage part and the card ratios.
 */
#include "data/squad/PlayerInfo.h"

#include "data/Entries.h"
#include "data/GameDefine.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/goods/EquipStrengthenConfig.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

const PlayerConfig& growth() {
    return PlayerConfig::instance();
}

// The order matters to announcedBonus(), which stops at the first kind that has an id.
constexpr std::array exclusiveKinds{ExclusiveKind::Player, ExclusiveKind::Club, ExclusiveKind::Place};

// Returns the exclusive bonus to announce. Only the first kind is announced, though all of them count.
const EquipExclusiveVo* announcedBonus(const PlayerInfo& player, const EquipConfigInfo& equip) {
    // The first nonzero id decides, even if its lookup gives null: with ids 0, 7 and 3 for the
    // three kinds, the second is looked up and the third isn't tried.
    for (const ExclusiveKind kind : exclusiveKinds)
        if (const std::int32_t id = equip.exclusiveId(kind))
            return EquipExclusiveConfig::instance().getMatching(kind, id, player.config);
    return nullptr;
}

// The exclusive bonuses of a piece for a player.
PlayerProperty exclusiveRatios(const PlayerInfo& player, const EquipConfigInfo& equip) {
    // The ratios of the kinds are added, not multiplied: 0.1 and 0.2 for one attribute give 0.3.
    PlayerProperty ratios;
    for (const ExclusiveKind kind : exclusiveKinds)
        if (const auto* bonus =
                EquipExclusiveConfig::instance().getMatching(kind, equip.exclusiveId(kind), player.config))
            ratios += bonus->attributes;
    return ratios;
}

// Empty slots are skipped, and two cards with a bonus on the same attribute add up. `worth`
// decides what a bonus counts for.
template <class Cards, class Worth>
PlayerProperty sumOfBonuses(const Cards& cards, Worth worth) {
    PlayerProperty sum;
    for (const auto& card : cards)
        if (card)
            for (const AdCardVo::Bonus& bonus : card->config.bonuses) sum[bonus.attribute] += worth(*card, bonus);
    return sum;
}

}  // namespace

PlayerInfo::PlayerInfo(std::int32_t srcID, std::string uniqueId)
    : GoodsInfo(srcID), config(requireRow(PlayerConfig::instance().getPlayerConfig(srcID), srcID)) {
    // Without a unique id, the player keeps the id that GoodsInfo has given him.
    if (!uniqueId.empty()) id = std::move(uniqueId);
}

bool PlayerInfo::isUniversal() const {
    return std::ranges::count(GameDefine::PLAYER_UNIFY_CARDS, srcID) > 0;
}

std::int32_t PlayerInfo::maxLv() const {
    return growth().getMaxLevel(config.quality, stage);
}

// The surplus stays in rawExp. If the maximum level needs 1000 and rawExp is 1200, this gives
// 1000, and the other 200 can count once a new stage raises the maximum.
std::int32_t PlayerInfo::exp() const {
    return std::min(rawExp, growth().getExpAtLevel(maxLv(), config.quality));
}

// A fixed level is returned as it is, without the limit of maxLv().
std::int32_t PlayerInfo::lv() const {
    if (isExpCard()) return 1;
    return fixedLevel != 0 ? fixedLevel : growth().getLevelByExp(exp(), config.quality);
}

// Slots 1 to 4 are the indexes 0 to 3. Other numbers give null, so callers needn't check the
// range.
std::shared_ptr<PlayerEquipInfo> PlayerInfo::getEquipAt(std::int32_t place) const {
    return place >= 1 && place <= equipPlaces ? equips[std::size_t(place) - 1] : nullptr;
}

// Pieces are compared by id, so another object for the same piece is found too.
std::int32_t PlayerInfo::getEquipSlot(const PlayerEquipInfo& equip) const {
    for (std::int32_t place = 1; place <= equipPlaces; ++place)
        if (const auto worn = getEquipAt(place); worn && worn->id == equip.id) return place;
    return -1;
}

// Slot 0 is a valid result, so compare it with -1 instead of testing it as a bool.
std::int32_t PlayerInfo::getCardSlot(const AdCardItemInfo& card) const {
    for (std::int32_t slot = 0; slot < cardPlaces; ++slot)
        if (const auto& worn = cards[std::size_t(slot)]; worn && worn->id == card.id) return slot;
    return -1;
}

bool PlayerInfo::wears(const GearInfo& gear) const {
    const auto isIt = [&](const auto& worn) { return worn && worn->id == gear.id; };
    return std::ranges::any_of(equips, isIt) || std::ranges::any_of(cards, isIt);
}

void PlayerInfo::setEquip(std::int32_t place, std::shared_ptr<PlayerEquipInfo> equip) {
    if (place < 1 || place > equipPlaces) return;
    // `equip` is empty after the move, so the code below has to use `worn`, which refers to the
    // slot.
    const auto& worn = equips[std::size_t(place) - 1] = std::move(equip);
    if (!worn) return;
    if (const EquipExclusiveVo* bonus = announcedBonus(*this, worn->config))
        announce(TipNotifier::e().onTip, bonus->name + colorText(" 专属装备已激活", themeColour("text")));
}

// Each attribute has its own ratio, found from its basic value. With a basic value of 80, a ratio
// of 0.02 and level 11, the part is 80 * 0.02 * 10 = 16. At level 1 it is 0.
PlayerProperty PlayerInfo::levelProp() const {
    PlayerProperty ratios = config.property;
    for (double& value : ratios.values) value = growth().getAttributeRatio(value);
    return ratios * (lv() - 1) * config.property;
}

PlayerProperty PlayerInfo::starProp() const {
    return config.property * growth().getStarAttributeRatio(star, lv() - 1);
}

PlayerProperty PlayerInfo::evolveProp() const {
    const std::int32_t levels = lv() - 1;
    return config.property * (growth().getEvolveAttributeRatio(evolve, config.quality, config.famous, levels) +
                              growth().getSurmountAttributeRatio(evolve, levels));
}

// Each stage adds half of the basic attributes, so stage 3 gives 1.5 times their value. A negative
// stage counts as 0.
PlayerProperty PlayerInfo::stageProp() const {
    return config.property * (0.5 * std::max(stage, 0));
}

PlayerProperty PlayerInfo::equipProp() const {
    const EquipStrengthenConfig& strengthen = EquipStrengthenConfig::instance();
    PlayerProperty sum;
    for (const auto& equip : equips) {
        if (!equip) continue;
        PlayerProperty figures;
        figures += equip->config.attributes;
        figures *= 1 + strengthen.getStrengthenRatio(equip->srcID, equip->level) +
                   strengthen.getRefineRatio(equip->srcID, equip->refineLevel);
        // The fraction is dropped before the exclusive bonus applies: 100 points with ratios of
        // 0.155 and 0.1 make 125.5, thus 125, and an exclusive bonus of 0.2 turns them into 150.
        // Another order would change the result.
        sum += truncated(figures) * (exclusiveRatios(*this, equip->config) + 1);
    }
    return sum;
}

// The points depend only on the card and its refine level; the bonus just selects the attribute
// that gets them.
PlayerProperty PlayerInfo::cardBaseProp() const {
    return sumOfBonuses(cards, [](const auto& card, const AdCardVo::Bonus&) {
        return EquipStrengthenConfig::instance().getAdRefineValue(card.srcID, card.refineLevel);
    });
}

// The strengthening ratio is added to the bonus: 0.05 and 0.02 give 0.07.
PlayerProperty PlayerInfo::cardRatioProp() const {
    return sumOfBonuses(cards, [](const auto& card, const AdCardVo::Bonus& bonus) {
        return bonus.value + EquipStrengthenConfig::instance().getStrengthenRatio(card.srcID, card.level);
    });
}

PlayerProperty PlayerInfo::medalProp() {
    return BagData::instance().medalBag.property();
}

// cardRatioProp() holds fractions, which can't be added to points, so whoever needs them must
// apply them separately. totalProp() lacks them too.
PlayerProperty PlayerInfo::noMedalBaseProp() const {
    return config.property + starProp() + evolveProp() + levelProp() + equipProp() + cardBaseProp();
}

}  // namespace korvale
