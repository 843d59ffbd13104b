/*
 * Handles what players wear: equipment, with one piece for each position, and endorsement cards in
 * numbered places. best() proposes changes, change() and changeAll() send them, and only the
 * server's answer makes wear() move the pieces locally, after which FormationData announces the
 * players. The pieces belong to the bags in BagData; players just refer to them, and the wearer is
 * found through FormationData::holderOf(). So wear() must take a piece off its old holder before
 * it puts it on the new one.
 */
#include "data/squad/Outfits.h"

#include "data/GameDefine.h"
#include "data/Percents.h"
#include "data/bags/BagData.h"
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"

#include "team.pb.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <tuple>
#include <utility>

namespace korvale {
namespace {

// best() compares equipment by these attributes, one for each slot.
constexpr std::array mainAttributes{Attr::Help, Attr::Shooting, Attr::Inter, Attr::Speed};

constexpr std::int32_t equipType = 0, cardType = 1;  // in requests

// Keeps two decimals: 0.12346 becomes 1234.6, is rounded to 1235 and gives 12.35.
double inPercent(double share) {
    return std::round(share * 10000) / 100;
}

std::int32_t mainValue(const PlayerEquipInfo& equip, const PlayerInfo& player) {
    // Positions count from 1, so position 2 is compared by Shooting. A position outside 1 to 4
    // makes at() throw.
    const Attr attribute = mainAttributes.at(std::size_t(equip.config.pos) - 1);
    return EquipStrengthenConfig::instance().getAttributeValue(
        equip.srcID, equip.config.attributes[attribute], equip.level, equip.refineLevel, &player.config, attribute);
}

using CardPtr = std::shared_ptr<AdCardItemInfo>;

// Returns the player's power with an endorsement card as his only one. Computes it once for equal cards.
class PowerWithCard {
public:
    // Works on a copy, so trying cards on leaves the real player alone. The stored powers hold
    // only for this state of player and line-up; use a new object for each comparison.
    explicit PowerWithCard(const PlayerInfo& player) : wearer_(player) {}

    std::int32_t operator()(const CardPtr& card) {
        const auto [at, isNew] = powers_.try_emplace({card->srcID, card->level, card->refineLevel});
        if (isNew) {
            wearer_.cards = {card};
            // Measured in the main line-up, even for a player who is only in the super league's.
            at->second = FightCapacityUtil::playerFightPower(wearer_, FormationData::instance().lineup());
        }
        return at->second;
    }

private:
    PlayerInfo wearer_;
    std::map<std::array<std::int32_t, 3>, std::int32_t> powers_;
};

template <class Gear>
std::string idOf(const std::shared_ptr<Gear>& worn) {
    // For an empty place the change gets an empty `down`.
    return worn ? worn->id : "";
}

}  // namespace

PlayerPtr GearPiece::holder() const {
    return FormationData::instance().holderOf(info());
}

std::vector<GearValue> GearPiece::values(const PlayerInfo* wearer, std::int32_t levels, std::int32_t refined) const {
    const EquipStrengthenConfig& growth = EquipStrengthenConfig::instance();
    // `levels` and `refined` are added to what the piece has, which allows a preview: level 10
    // with `levels` 1 gives the values of level 11.
    const std::int32_t id = info().srcID, level = info().level + levels, refineLevel = info().refineLevel + refined;
    const double strengthened = growth.getStrengthenRatio(id, level);
    std::vector<GearValue> values;
    // Strengthening is added to a card's bonus but multiplies the base of equipment. A card bonus
    // of 0.05 with 0.02 from strengthening shows as 7 percent.
    if (card_) {
        const std::int32_t points = growth.getAdRefineValue(id, refineLevel);
        for (const AdCardVo::Bonus& bonus : card_->config.bonuses)
            values.push_back({bonus.attribute, inPercent(bonus.value + strengthened), points});
        return values;
    }
    const AttrSet<double> bonus = growth.getExclusiveBonus(wearer ? &wearer->config : nullptr, id);
    for (const Attr attribute : allAttributes) {
        const std::int32_t base = equip_->config.attributes[attribute];
        if (base <= 0) continue;
        GearValue value{attribute, double(wholeValue(base * (1 + strengthened))),
                        wholeValue(base * growth.getRefineRatio(id, refineLevel))};
        // Needs `main` and `refined` in their final, whole form. With base 100, strengthening 0.2,
        // refining 0.1 and an exclusive bonus of 0.1 they are 120 and 10, and the extra is 0.1 *
        // 130 = 13.
        value.extra = wholeValue(bonus[attribute] * (value.main + value.refined));
        values.push_back(value);
    }
    return values;
}

// The request contains the type, except for a single piece of equipment.
void Outfits::change(Kind kind, const PlayerPtr& player, const Change& change, Done done) {
    send(kind == Kind::AdCard ? std::optional(cardType) : std::nullopt, kind, player, {change}, std::move(done));
}

void Outfits::changeAll(Kind kind, const PlayerPtr& player, const std::vector<Change>& changes, Done done) {
    send(kind == Kind::AdCard ? cardType : equipType, kind, player, changes, std::move(done));
}

void Outfits::send(std::optional<std::int32_t> type, Kind kind, const PlayerPtr& player,
                   const std::vector<Change>& changes, Done done) {
    wire::PlayerAdditionGoodsReqMsg request;
    if (type) request.set_msg_type(*type);
    for (const Change& change : changes) {
        wire::ChangeAdditionGoodsMsg& entry = *request.add_un_id_goods();
        entry.set_up(change.up);
        entry.set_down(change.down);
        entry.set_player_id(player->id);
        entry.set_place(change.place);
    }
    // Captures copies because the answer can arrive after this call has ended, when `changes`, a
    // temporary in change(), is gone. The player is announced once, after all changes are applied.
    const auto apply = [kind, player, changes](const wire::PlayerAdditionGoodsRspMsg&) {
        for (const Change& change : changes) wear(player, kind, change);
        FormationData::instance().playerChanged(player);
    };
    ask(request, apply, std::move(done));
}

// Takes the piece off its previous wearer, too.
void Outfits::wear(const PlayerPtr& player, Kind kind, const Change& change) {
    // The new wearer isn't announced here, since send() does that at the end. Another holder would
    // otherwise go unnoticed.
    const auto takeOff = [&](const GearInfo& piece, auto off) {
        const PlayerPtr holder = FormationData::instance().holderOf(piece);
        if (!holder) return;
        off(*holder);
        if (holder != player) FormationData::instance().playerChanged(holder);
    };
    if (kind == Kind::Equip) {
        const auto piece = BagData::instance().playerEquipBag.getItem(change.up);
        // Taking off comes first. If a player moves a piece between his own places, the reverse
        // order could clear the place just filled.
        if (piece) takeOff(*piece, [&](PlayerInfo& holder) { holder.setEquip(holder.getEquipSlot(*piece), nullptr); });
        // If the bag has no piece with the id `up`, this empties the place. `down` isn't used: the
        // replaced piece simply loses its wearer.
        player->setEquip(change.place, piece);
    } else {
        const auto card = BagData::instance().adCardBag.getItem(change.up);
        if (card)
            takeOff(*card, [&](PlayerInfo& holder) { holder.cards.at(std::size_t(holder.getCardSlot(*card))) = {}; });
        player->cards.at(std::size_t(change.place)) = card;
    }
}

GearPiece Outfits::worn(const PlayerInfo& player, Kind kind, std::int32_t place) {
    if (kind == Kind::Equip) return player.getEquipAt(place);
    // Card places count from 0 and at() throws beyond the last one, whereas equipment goes by the
    // position in its config.
    return player.cards.at(std::size_t(place));
}

std::vector<GearPiece> Outfits::choices(const PlayerInfo& player, Kind kind, std::int32_t place) {
    const BagData& bags = BagData::instance();
    std::vector<GearPiece> pieces;
    if (kind == Kind::Equip) {
        for (const auto& equip : bags.playerEquipBag.items())
            if (equip->config.pos == place) pieces.emplace_back(equip);
    } else {
        // Cards aren't bound to a place, so all are offered; `place` only tells which one is his
        // own.
        for (const auto& card : bags.adCardBag.items()) pieces.emplace_back(card);
    }
    const GearPiece own = worn(player, kind, place);
    // The set holds views of the ids inside the worn gear, so that gear must stay alive while the
    // set is used.
    const auto taken = FormationData::instance().wornGear();
    // False sorts before true, and the player's own piece leads in both kinds. Then cards worn by
    // others come before free ones, while free equipment comes before worn: a free piece of level
    // 5 precedes another player's of level 60. Equipment goes on by exclusive, quality and level,
    // the high ones first because of the minus signs.
    std::ranges::stable_sort(pieces, {}, [&](const GearPiece& piece) {
        const bool isOwn = own && piece.id() == own.id(), isWorn = taken.contains(piece.id());
        if (kind == Kind::AdCard) return std::tuple(!isOwn, !isWorn, false, 0, 0);
        return std::tuple(!isOwn, isWorn, !piece.isExclusive(), -piece.quality(), -piece.info().level);
    });
    return pieces;
}

bool Outfits::hasBetter(const PlayerInfo& player, Kind kind, std::int32_t place) {
    const BagData& bags = BagData::instance();
    if (kind == Kind::AdCard) {
        const auto free = bags.adCardBag.getFree();
        const CardPtr& own = player.cards.at(std::size_t(place));
        if (!own) return !free.empty();
        PowerWithCard power(player);
        // An equal card isn't better. The shared `power` computes the player's own card just once
        // for the whole search.
        return std::ranges::any_of(free, [&](const CardPtr& card) { return power(card) > power(own); });
    }
    const auto free = bags.playerEquipBag.getFreeEquipsForPlayer(place, &player);
    const auto own = player.getEquipAt(place);
    const auto worth = [&](const PlayerEquipInfo& equip) {
        return equip.config.getPower(player.config, equip.level, equip.refineLevel);
    };
    // Only the first free piece is compared, so the result rests on the order that
    // getFreeEquipsForPlayer() returns.
    return !free.empty() && (!own || worth(*free.front()) > worth(*own));
}

std::vector<Outfits::Change> Outfits::best(const PlayerInfo& player, Kind kind) {
    const BagData& bags = BagData::instance();
    std::vector<Change> changes;
    if (kind == Kind::AdCard) {
        PowerWithCard power(player);
        std::vector<std::pair<std::int32_t, CardPtr>> cards;  // his own ones first: they stay if others are equal
        for (const CardPtr& card : player.cards)
            if (card) cards.emplace_back(power(card), card);
        for (const CardPtr& card : bags.adCardBag.getFree()) cards.emplace_back(power(card), card);
        std::ranges::stable_sort(cards, std::greater{}, &std::pair<std::int32_t, CardPtr>::first);
        if (cards.size() > player.cards.size()) cards.resize(player.cards.size());
        // Has a side effect: a worn card that is among the best is removed from `cards`, and its
        // place isn't listed for replacement. Example with two places: he wears A (50) and B (30),
        // and C (40) is free. The best are A and C; A stays, so only C is left, and it goes to
        // place 1 with B as `down`.
        const auto keeps = [&](const CardPtr& own) {
            return own && std::erase_if(cards, [&](const auto& best) { return best.second == own; }) > 0;
        };
        std::vector<std::int32_t> places;  // of the cards to replace
        for (std::int32_t place = 0; place < PlayerInfo::cardPlaces; ++place)
            if (!keeps(player.cards[std::size_t(place)])) places.push_back(place);
        // `places[i]` stays in range: there are at most as many best cards as places, and each
        // kept card takes away one of both. Places left over were empty before, as worn cards are
        // only dropped when there are more cards than places.
        for (std::size_t i = 0; i < cards.size(); ++i)
            changes.push_back({places[i], cards[i].second->id, idOf(player.cards[std::size_t(places[i])])});
        return changes;
    }
    for (const std::int32_t place : GameDefine::PlayerEquipPos) {
        const auto free = bags.playerEquipBag.getFreeEquipsForPlayer(place, &player);
        const auto own = player.getEquipAt(place);
        // Positions are decided one by one. An equal piece brings no change, so a player who is
        // already best equipped gets an empty list.
        if (!free.empty() && (!own || mainValue(*free.front(), player) > mainValue(*own, player)))
            changes.push_back({place, free.front()->id, idOf(own)});
    }
    return changes;
}

}  // namespace korvale
