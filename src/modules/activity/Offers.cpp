/*
 * Turns the current state of several activities into Offer values: texts, goods, times and the
 * action behind the button. The functions keep no state of their own, so a panel calls them again
 * whenever something may have changed. An action receives `done` and either passes it on to the
 * request that takes the goods, or answers it itself before it leads the user elsewhere.
 */
#include "modules/activity/Offers.h"

#include "data/AnalyticsEventId.h"
#include "data/Markup.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/user/GiftConfig.h"
#include "data/user/ServerClock.h"
#include "modules/activity/GiftList.h"
#include "modules/money/Payment.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// Answers `done` before the payment starts, so the panel's request is over even if the goods are
// not found or the payment takes long. The result of the payment is reported separately by its own
// callback.
void payOneYuan(const Done& done) {
    done(Outcome::success());
    const ShopRmbVo* goods = RechargeManager::findGoods(RechargeManager::oneYuanGoodsId());
    if (!goods) return SimpleTips::showTips("获取不到一元礼包得ID");
    static rt::Scope paying;  // static, because the answer may arrive after the panel was closed
    RechargeManager::instance().pay(paying, *goods, [](RechargeManager::Result result, std::int32_t) {
        if (result == RechargeManager::PAY_SUCCESS) UsageNotifier::e().onEvent.emit(AnalyticsEventId::ONE_YUAN, "");
        showPaymentResult(result);
    });
}

}  // namespace

Offer mealOffer() {
    const std::int64_t now = ServerClock::time();
    const auto [noon, evening] = ActivityData::drawTimeIntervals();
    const bool isNoon = noon.has(now);
    // Outside both spans there is only a title and the time of the next change. No button is set,
    // and `until` stays 0, so no countdown is shown.
    if (!isNoon && !evening.has(now))
        return {.title = now < noon.from      ? "下一箱12:00送到"
                         : now < evening.from ? "下一箱18:00送到"
                                              : "下一箱明天12:00送到",
                .changes = ActivityData::nextEnergyChange()};
    const ActivityData::Span& open = isNoon ? noon : evening;
    // Taken means that the last take lies within the span that is open now. A bottle taken at noon
    // therefore doesn't block the evening one.
    const bool isTaken = open.has(ActivityData::instance().lastEnergyTakeTime());
    Offer offer{.title = isTaken ? "喝饱了，上场吧" : "喝一瓶，再上场",
                .note = isNoon ? "晚上18:00还有一箱" : "明天中午12:00还有一箱",
                .button = isTaken ? "已领取" : "领 取",
                .usable = !isTaken,
                .gives = !isTaken,
                .until = open.until};
    if (!isTaken) offer.press = [](Done done) { ActivityData::instance().takeEnergy(done); };
    return offer;
}

int monthCardDays() {
    constexpr std::int64_t blur = 60'000;  // tolerance for the client's clock, which may be slightly behind
    const std::int64_t left = ActivityData::instance().monthCardEndTimestamp() - ServerClock::time();
    // Rounds up to whole days after subtracting the tolerance: 30 * day + 30'000 gives 30, where
    // plain rounding up would give 31. The minimum of 1 covers the last moments, when the
    // subtraction would lead to 0 although the card is still valid.
    return left < 0 ? 0 : std::max(1, int((left - blur + ServerClock::day - 1) / ServerClock::day));
}

Offer monthCardOffer() {
    const ActivityData& activities = ActivityData::instance();
    const int days = monthCardDays();
    if (days == 0)
        return {.title = fmt::format("30盏灯，每盏{}钻石", highlight(ActivityData::monthCardDailyDiamonds)),
                .note = "月卡已过期或没有购买",
                .about = fmt::format("买下先得{}钻石", ActivityData::monthCardDiamonds),
                .button = "即刻购买",
                .press = toRecharge};
    Offer offer{.title = fmt::format("还有 {} 天", highlight(days)),
                .note = "有效期至 " + DateUtil::formatDate(activities.monthCardEndTimestamp()),
                .about = fmt::format("每盏亮着的灯，都是{}钻石", ActivityData::monthCardDailyDiamonds)};
    // `gives` follows `usable`, so the gains are held back only for a press that really takes
    // diamonds. After that the action stays empty.
    offer.gives = offer.usable = activities.canTakeMonthCard();
    offer.button = offer.usable ? "领 取" : "已领取";
    if (offer.usable) offer.press = [](Done done) { ActivityData::instance().takeMonthCard(done); };
    return offer;
}

Offer firstRechargeOffer() {
    const std::int32_t status = FirstPayData::instance().status();
    Offer offer{.goods = GiftConfig::instance().firstPayGoods()};
    if (status == FirstPayData::STATUS_NONE) {
        offer.about = "充值后回到这里领取";
        offer.button = "立即充值";
        offer.press = toRecharge;
    } else if (status == FirstPayData::STATUS_CAN_TAKE) {
        offer.about = "他到了，去握个手吧";
        offer.button = "领  取";
        offer.press = [](Done done) { FirstPayData::instance().takeGift(done); };
    } else {
        // Any other status counts as taken. The button's label stays empty, which hides the
        // button, and the mark appears instead.
        offer.taken = true;
    }
    return offer;
}

Offer oneYuanOffer() {
    const OneYuanGiftInfo* gift = TimedActivities::instance().oneYuan();
    if (!gift) return {};
    Offer offer{.title = periodText(*gift), .goods = gift->items};
    offer.usable = gift->buyStatus == 0;
    offer.button = offer.usable ? "购 买" : "已购买";
    // A sold-out gift keeps an action, which explains the refusal and still answers `done`.
    offer.press = offer.usable ? Request(payOneYuan) : [](const Done& done) {
        SimpleTips::showTips("您今日已购买过了");
        done(Outcome::refusal());
    };
    return offer;
}

Offer masterOffer() {
    Offer offer{.button = "立即前往", .press = [](const Done& done) {
                    done(Outcome::success());
                    ModuleManager::instance().leaveWith(ModuleIds::ActivityModule, ModuleIds::LimitTimeMasterModule,
                                                        true);
                }};
    const LimitTimeMasterInfo* info = TimedActivities::instance().limitTimeMaster();
    // Without a running event or a known player, the offer consists of the button alone, with no
    // title, goods or countdown.
    if (!info || !PlayerConfig::instance().getPlayerConfig(info->playerId)) return offer;
    offer.title = periodText(*info);
    // The player travels as the only goods entry; MasterPanel reads its srcID to find whom to
    // present.
    offer.goods = {GoodsInfo(info->playerId)};
    offer.until = info->endTime;
    return offer;
}

}  // namespace korvale
