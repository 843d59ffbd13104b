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

// Everything that the account owns, except its players.
class BagData : public Model<BagData> {
public:
    BagData() = default;
    explicit BagData(const wire::EnterGameRspMsg& state);

    PropBag propBag;
    GoodsBag itemBag{byItemOrder};
    PlayerChipBag playerChipBag;
    PlayerEquipBag playerEquipBag;
    AdCardBag adCardBag;
    GoodsBag adChipBag{byItemOrder};
    MedalBag medalBag;
    GoodsBag awardCupBag{byItemOrder};

    // Returns the count in the first bag that has the goods. Equipment, medals and cups aren't searched.
    std::uint32_t getItemNum(std::int32_t id) const;
    bool hasEnough(std::int32_t id, std::int32_t count) const;
    bool checkConsumes(std::span<const ConsumeVo> consumes, bool showError = true) const;

    bool hasAnyAdChip(std::int32_t adCardId) const;
    bool hasAllAdChips(std::int32_t adCardId) const;  // at least one of each piece

    // Apply a change and notify the screens.
    void gain(GoodsKind kind, std::int32_t id, std::int32_t count = 1);
    const GearInfo& gain(std::shared_ptr<PlayerEquipInfo> equip);  // throws BadEntry if the bag has it already
    const GearInfo& gain(std::shared_ptr<AdCardItemInfo> card);
    void spend(std::int32_t id, std::int32_t count = 1);
    void spend(std::span<const ConsumeVo> consumes);
    void spendGear(const std::string& id);  // of equipment or an endorsement card
    void setLevels(GearInfo& piece, std::int32_t level, std::int32_t refineLevel);

    // Requests. Their costs are applied with the answer; the goods that they bring arrive through Gains.
    void sell(const std::vector<GoodsInfo>& goods, Done done = {});  // players and gear by their unique ids
    void useItem(std::int32_t itemId, std::int32_t count, Done done = {});
    std::vector<ConsumeVo> useCosts(std::int32_t itemId, std::int32_t count) const;  // besides the item itself
    bool canCompound(std::int32_t chipId) const;                                     // including universal pieces
    void compoundPlayer(std::int32_t chipId, Done done = {});
    void buyCapacity(BagKind kind, Done done = {});

private:
    struct CountedBag {
        GoodsBag* bag;
        rt::Signal<std::int32_t>* changed;
    };
    CountedBag countedBag(GoodsKind kind);
};

}  // namespace korvale
