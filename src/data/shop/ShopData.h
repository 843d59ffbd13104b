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
    C_CONTRACT  // the player market, with an allowance of new lists a day
};

// The shops' lists, each kept until its time runs out, and the allowance of the player market.
class ShopData : public Model<ShopData> {
public:
    explicit ShopData(const wire::EnterGameRspMsg& state);

    const ShopInfo* getShop(ShopType type) const;
    // At once when the list still holds. Without an answer it is asked for again, and `done` hears of that too.
    void loadShop(ShopType type, Done done = {});

    void buy(ShopType type, std::int32_t goodsId, std::int32_t count, Done done = {});
    void refresh(ShopType type, Done done = {});  // the new list follows by itself

    // What is left of the player market's allowance, in the order in which the state lists it.
    enum Allowance { FreeRefreshes, GoldRefreshes };
    static constexpr std::int32_t goldRefreshesADay = 20;
    std::int32_t freeRefreshTimes() const { return freeRefreshes_; }
    std::int32_t goldRefreshTimes() const { return goldRefreshes_; }
    // A free refresh comes back after some time; the player market's screen asks for it as time passes.
    std::optional<std::int64_t> nextFreeRefresh() const;
    void regain();

private:
    void setShop(const wire::ShopListRspMsg& list);
    void refreshed(const wire::RefreshShopRspMsg& answer);
    void requestRecoverTimes();

    std::map<ShopType, ShopInfo> shops_;
    std::int32_t freeRefreshes_ = 0, goldRefreshes_ = 0;
    std::optional<std::int64_t> regainedAt_;  // since when the next one comes back
};

}  // namespace korvale
