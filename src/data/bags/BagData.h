#pragma once

#include "data/Model.h"
#include "data/bags/GearBag.h"
#include "data/bags/GoodsBag.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

enum class BagKind;

// All that the account owns, but for its players.
class BagData : public Model<BagData> {
public:
    BagData() = default;
    explicit BagData(const wire::EnterGameRspMsg& state);

    PropBag propBag;
    GoodsBag itemBag{itemsFirst};
    PlayerChipBag playerChipBag;
    PlayerEquipBag playerEquipBag;
    AdCardBag adCardBag;
    GoodsBag adChipBag{itemsFirst};
    MedalBag medalBag;
    GoodsBag awardCupBag{itemsFirst};

    // In the first bag that has any. Equipment, medals and cups are never counted, cards by their kind.
    std::uint32_t getItemNum(std::int32_t id) const;
    bool hasEnough(std::int32_t id, std::int32_t count) const;
    bool checkConsumes(std::span<const ConsumeVo> consumes, bool showError = true) const;

    bool hasAnyAdChip(std::int32_t adCardId) const;
    bool hasAllAdChips(std::int32_t adCardId) const;  // one of each at least

    // Book a change and tell the screens of it.
    void gain(GoodsKind kind, std::int32_t id, std::int32_t count = 1);
    const GearInfo& gain(std::shared_ptr<PlayerEquipInfo> equip);  // throws BadEntry for one that is there already
    const GearInfo& gain(std::shared_ptr<AdCardItemInfo> card);
    void spend(std::int32_t id, std::int32_t count = 1);
    void spend(std::span<const ConsumeVo> consumes);
    void spendGear(const std::string& id);  // equipment or an endorsement card
    void setLevels(GearInfo& piece, std::int32_t level, std::int32_t refineLevel);

    // Requests. Once the server agrees, what they cost is booked here; what they bring comes as a gain.
    void sell(const std::vector<GoodsInfo>& goods, Done done = {});  // players and their gear by their own ids
    void useItem(std::int32_t itemId, std::int32_t count, Done done = {});
    std::vector<ConsumeVo> useCosts(std::int32_t itemId, std::int32_t count) const;  // beside the item itself
    bool canCompound(std::int32_t chipId) const;                                     // with universal pieces
    void compoundPlayer(std::int32_t chipId, Done done = {});
    void buyCapacity(BagKind kind, Done done = {});

private:
    struct Place {
        GoodsBag* bag;
        rt::Signal<std::int32_t>* news;
    };
    Place placeOf(GoodsKind kind);
};

}  // namespace korvale
