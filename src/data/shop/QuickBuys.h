#pragma once

#include "data/Model.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"

#include <cstdint>

namespace korvale {

// A thing that can be bought for diamonds a few times a day, each time dearer: euro, energy and stamina.
struct QuickBuy {
    const char* event;  // for the statistics
    std::int32_t type;
    std::int32_t VipVo::*limit;
    std::int32_t SelfUserInfo::*bought;  // today

    std::int32_t maxToday() const;
    std::int32_t boughtToday() const;
    const BuyAttributeVo* next() const;  // what the next one costs and brings; null: the table has none
};
extern const QuickBuy buysEuro, buysEnergy, buysStamina;

class QuickBuys : public Model<QuickBuys> {
public:
    void requestToday();
    rt::Signal<> counted;  // what was bought today

    void buy(const QuickBuy& goods, Done done = {});

private:
    bool hasCounts_ = false;  // of today
};

}  // namespace korvale
