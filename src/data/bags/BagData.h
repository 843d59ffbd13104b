#pragma once

#include "data/Model.h"
#include "data/bags/GearBag.h"
#include "data/bags/GoodsBag.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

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

private:
    struct Place {
        GoodsBag* bag;
        rt::Signal<std::int32_t>* news;
    };
    Place placeOf(GoodsKind kind);
};

}  // namespace korvale
