#pragma once

#include "data/Model.h"
#include "data/bags/EquipResultTips.h"
#include "data/squad/PlayerInfo.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace korvale {

// The bonus of gear on one attribute: `main` by its level, in percent for cards, and `refined` in points.
struct GearValue {
    Attr attribute;
    double main = 0;
    std::int32_t refined = 0;
    std::int32_t extra = 0;  // extra bonus of an exclusive piece for its wearer
    friend bool operator==(const GearValue&, const GearValue&) = default;
};

// A piece of equipment or an endorsement card.
class GearPiece {
public:
    using Kind = EquipResultTips::Gear;
    GearPiece() = default;
    GearPiece(std::shared_ptr<PlayerEquipInfo> equip) : equip_(std::move(equip)) {}
    GearPiece(std::shared_ptr<AdCardItemInfo> card) : card_(std::move(card)) {}

    explicit operator bool() const { return equip_ || card_; }
    const GearInfo& info() const { return equip_ ? static_cast<const GearInfo&>(*equip_) : *card_; }
    const std::string& id() const { return info().id; }
    const std::shared_ptr<PlayerEquipInfo>& equip() const { return equip_; }
    const std::shared_ptr<AdCardItemInfo>& card() const { return card_; }
    Kind kind() const { return equip_ ? Kind::Equip : Kind::AdCard; }

    std::int32_t quality() const { return equip_ ? equip_->config.quality : card_->config.quality; }
    const std::string& name() const { return equip_ ? equip_->config.name : card_->config.name; }
    bool isExclusive() const { return equip_ && equip_->config.isExclusive(); }
    PlayerPtr holder() const;

    // The current values, or those after more levels and refine levels.
    std::vector<GearValue> values(const PlayerInfo* wearer, std::int32_t levels = 0, std::int32_t refined = 0) const;

private:
    std::shared_ptr<PlayerEquipInfo> equip_;
    std::shared_ptr<AdCardItemInfo> card_;
};

// The gear of the user's players. Equipment is in slots 1 to 4, endorsement cards are in slots 0 and 1.
class Outfits : public Model<Outfits> {
public:
    using Kind = GearPiece::Kind;
    struct Change {
        std::int32_t place;
        std::string up, down;  // ids of the gear to put on and to take off; may be empty
        friend bool operator==(const Change&, const Change&) = default;
    };

    void change(Kind kind, const PlayerPtr& player, const Change& change, Done done = {});
    void changeAll(Kind kind, const PlayerPtr& player, const std::vector<Change>& changes, Done done = {});

    static GearPiece worn(const PlayerInfo& player, Kind kind, std::int32_t place);
    // All gear of the club for a slot, the worn one first. Free equipment comes before that of other players, free
    // cards after theirs.
    static std::vector<GearPiece> choices(const PlayerInfo& player, Kind kind, std::int32_t place);
    // Whether the bag has better gear for the slot.
    static bool hasBetter(const PlayerInfo& player, Kind kind, std::int32_t place);
    // The changes that give the player the best gear that nobody else wears.
    static std::vector<Change> best(const PlayerInfo& player, Kind kind);

private:
    void send(std::optional<std::int32_t> type, Kind kind, const PlayerPtr& player, const std::vector<Change>& changes,
              Done done);
    static void wear(const PlayerPtr& player, Kind kind, const Change& change);
};

}  // namespace korvale
