#pragma once

#include "data/tables/user/ShopRmbConfig.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>

namespace korvale {

struct SdkPayInfo;
struct SdkResultEvent;

// Sells goods for real money: asks the publisher's platform for the payment and tells the screen what the game server
// says of it.
//
//     RechargeManager::instance().pay(scope_, goods, [this](auto result, int id) { … });
class RechargeManager : public rt::Current<RechargeManager> {
public:
    enum Result { PAY_SUCCESS, PAY_FAILURE, PAY_CANCEL };
    using Callback = std::function<void(Result result, std::int32_t goodsId)>;

    RechargeManager();
    static RechargeManager& instance() { return current(); }

    static std::span<const ShopRmbVo> goods() { return ShopRmbConfig::instance().entries(); }
    static std::span<const ShopRmbVo> firstSixGoods();  // fewer when there are no more
    static const ShopRmbVo* findGoods(std::int32_t id);
    static std::int32_t oneYuanGoodsId();  // -1 when nothing costs that

    // The callback hears of this payment when the server has booked or refused it; a payment that can't begin is
    // told to the player at once and not to the callback.
    void pay(rt::Scope& scope, const ShopRmbVo& goods, Callback callback = {});

    // The price as the platform takes it.
    static std::string amountOf(std::int32_t price, std::int32_t moneyRadio);

private:
    SdkPayInfo payInfo(const ShopRmbVo& goods);
    void booked(std::int32_t errCode, std::int32_t shopId);
    void onPayResult(const SdkResultEvent& event);

    std::map<std::int32_t, rt::Signal<Result, std::int32_t>> waiting_;  // by the goods that are being paid
    std::int32_t lastGoods_ = 0;
    std::string lastCustomInfo_;
    rt::Scope scope_;
};

}  // namespace korvale
