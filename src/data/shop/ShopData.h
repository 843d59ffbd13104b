#pragma once

#include "data/Model.h"
#include "data/bags/ShopInfo.h"

#include <cstdint>
#include <map>
#include <optional>

namespace wire {
class EnterGameRspMsg;
class RefreshShopRspMsg;
class ShopListRspMsg;
}  // namespace wire

namespace korvale {

enum class ShopType : std::int32_t {
    NORMAL,
    SCOUT,
    VIP,
    HIGH_LADDER_LOW,
    HIGH_LADDER_MEDIUM,
    HIGH_LADDER_HIGH,
    UNION,
    C_NORMAL,
    C_CONTRACT  // the player market, whose number of refreshes a day is limited
};

// The shops' goods, each list cached until it expires, and the remaining refreshes of the player market.
class ShopData : public Model<ShopData> {
public:
    explicit ShopData(const wire::EnterGameRspMsg& state);

    const ShopInfo* getShop(ShopType type) const;
    // Calls `done` at once if the cached list is valid.
    void loadShop(ShopType type, Done done = {});

    void buy(ShopType type, std::int32_t goodsId, std::int32_t count, Done done = {});
    bool canRefresh(ShopType type) const;         // whether the player market has refreshes left
    void refresh(ShopType type, Done done = {});  // the server then sends the new list

    // The remaining refreshes of the player market, by their index in the account snapshot.
    enum Allowance { FreeRefreshes, GoldRefreshes };
    static constexpr std::int32_t goldRefreshesADay = 20;
    std::int32_t freeRefreshTimes() const { return freeRefreshes_; }
    std::int32_t goldRefreshTimes() const { return goldRefreshes_; }
    // Free refreshes regenerate one by one. The player market's screen calls regain() as time passes.
    std::optional<std::int64_t> nextFreeRefresh() const;
    void regain();

private:
    void setShop(const wire::ShopListRspMsg& list);
    void refreshed(const wire::RefreshShopRspMsg& answer);
    void requestRecoverTimes();

    std::map<ShopType, ShopInfo> shops_;
    std::int32_t freeRefreshes_ = 0, goldRefreshes_ = 0;
    std::optional<std::int64_t> regainedAt_;  // start of the current regeneration
};

}  // namespace korvale
