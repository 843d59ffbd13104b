#pragma once

#include "data/tables/user/ShopRmbConfig.h"
#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "sdk/PurchaseReports.h"

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>

namespace korvale {

struct SdkPayInfo;
struct SdkResultEvent;

// Sells goods for real money: starts the payment on the publisher's platform and reports the game server's result to
// the screen.
//
//     RechargeManager::instance().pay(scope_, goods, [this](auto result, int id) { … });
class RechargeManager : public rt::Current<RechargeManager> {
public:
    enum Result { PAY_SUCCESS, PAY_FAILURE, PAY_CANCEL };
    static constexpr rt::Millis confirmationTimeout{60'000};
    using Callback = std::function<void(Result result, std::int32_t goodsId)>;

    RechargeManager();
    static RechargeManager& instance() { return current(); }

    static std::span<const ShopRmbVo> goods() { return ShopRmbConfig::instance().entries(); }
    static std::span<const ShopRmbVo> firstSixGoods();  // or fewer
    static const ShopRmbVo* findGoods(std::int32_t id);
    static std::int32_t oneYuanGoodsId();  // -1 if nothing has that price

    // `callback` is called when the game server has confirmed or refused the payment. It isn't called if the payment
    // can't be started. Goods that the platform has reported as paid can't be paid again before the server's
    // confirmation or `confirmationTimeout`.
    void pay(rt::Scope& scope, const ShopRmbVo& goods, Callback callback = {});

    // The server has credited these goods. The payment may have been started in an earlier run or on another device.
    rt::Signal<std::int32_t> credited;

    // Returns the price as text, in the platform's unit of money.
    static std::string amountOf(std::int32_t price, std::int32_t moneyRadio);

private:
    SdkPayInfo payInfo(const ShopRmbVo& goods);
    void onServerResult(std::int32_t errCode, std::int32_t shopId);
    void onPayResult(const SdkResultEvent& event);

    std::map<std::int32_t, rt::Signal<Result, std::int32_t>> callbacks_;  // by goods id
    std::int32_t lastGoods_ = 0;
    std::int32_t unreported_ = 0;                     // the last payment, until the platform or the server has answered
    std::map<std::int32_t, rt::Nanos> awaitedUntil_;  // paid goods that the server hasn't confirmed
    std::string lastCustomInfo_;
    PurchaseReports reports_;
    rt::Scope scope_;
};

}  // namespace korvale
