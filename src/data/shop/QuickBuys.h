#pragma once

#include "data/Model.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"

#include <cstdint>

namespace korvale {

// Goods that can be bought for diamonds a few times a day, at a rising price: euro, energy and stamina.
struct QuickBuy {
    const char* event;  // for analytics
    std::int32_t type;
    std::int32_t VipVo::*limit;
    std::int32_t SelfUserInfo::*bought;  // today

    std::int32_t maxToday() const;
    std::int32_t boughtToday() const;
    const BuyAttributeVo* next() const;  // price and amount of the next purchase; null if the table has none
};
extern const QuickBuy buysEuro, buysEnergy, buysStamina;

class QuickBuys : public Model<QuickBuys> {
public:
    void requestToday();
    rt::Signal<> counted;  // emitted when today's purchases are loaded

    void buy(const QuickBuy& goods, Done done = {});

private:
    bool hasCounts_ = false;  // whether today's purchases are loaded
};

}  // namespace korvale
