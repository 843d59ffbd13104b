#pragma once

#include "data/Model.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"

#include <cstdint>
#include <optional>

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
    QuickBuys();
    void requestToday();
    rt::Signal<> counted;  // emitted when today's purchases are loaded

    void buy(const QuickBuy& goods, Done done = {});

private:
    // Today's purchases whose goods have been announced; empty until they are loaded.
    struct Announced {
        std::int32_t energy, stamina;
    };
    std::optional<Announced> announced_;
};

}  // namespace korvale
