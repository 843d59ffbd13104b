#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/user/GiftConfig.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/GiftList.h"
#include "modules/activity/GoodsStrip.h"
#include "runtime/text/TextField.h"
#include "sdk/RechargeManager.h"
#include "ui/control/HButton.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/Countdown.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

namespace {

// An activity that gives one thing.
struct Offer {
    std::string title{}, text{}, period{};
    std::vector<GoodsInfo> goods{};
    std::string button{};  // empty: there is nothing to press
    bool usable = true, taken = false;
    Request press{};
    std::int64_t until = 0;  // counted down, if set
};

Offer energy() {
    Offer offer{.title = "体力领取", .text = "中午12:00-14:00、晚上18:00-20:00，来更衣室补充体力"};
    offer.goods = {GoodsInfo(goods::Energy)};
    const std::int64_t now = ServerClock::time();
    for (const ActivityData::Span& span : ActivityData::drawTimeIntervals()) {
        if (!span.has(now)) continue;
        const bool isTaken = span.has(ActivityData::instance().lastEnergyTakeTime());
        offer.until = span.until;
        offer.button = isTaken ? "已领取" : "领 取";
        offer.usable = !isTaken;
        if (!isTaken) offer.press = [](Done done) { ActivityData::instance().takeEnergy(done); };
    }
    return offer;
}

Offer monthCard() {
    const ActivityData& activities = ActivityData::instance();
    const std::int64_t end = activities.monthCardEndTimestamp();
    Offer offer{.title = "月卡福利", .text = "买一张月卡，30天里天天有钻石"};
    offer.goods = {GoodsInfo(goods::MonthCard)};
    if (end < ServerClock::time()) {
        offer.period = "月卡已过期或没有购买";
        offer.button = "即刻购买";
        offer.press = toRecharge;
        return offer;
    }
    offer.period = "有效期至 " + DateUtil::formatDate(end);
    offer.usable = activities.canTakeMonthCard();
    offer.button = offer.usable ? "领 取" : "已领取";
    if (offer.usable) offer.press = [](Done done) { ActivityData::instance().takeMonthCard(done); };
    return offer;
}

Offer firstRecharge() {
    const std::int32_t status = FirstPayData::instance().status();
    Offer offer{.title = "首充礼包", .text = "第一次充值，不论多少，都送这一份"};
    offer.goods = GiftConfig::instance().firstPayGoods();
    if (status == FirstPayData::STATUS_NONE) {
        offer.button = "立即充值";
        offer.press = toRecharge;
    } else if (status == FirstPayData::STATUS_CAN_TAKE) {
        offer.button = "领  取";
        offer.press = [](Done done) { FirstPayData::instance().takeGift(done); };
    } else {
        offer.taken = true;
    }
    return offer;
}

void payOneYuan(const Done& done) {
    done(0);
    const ShopRmbVo* goods = RechargeManager::findGoods(RechargeManager::oneYuanGoodsId());
    if (!goods) return SimpleTips::showTips("获取不到一元礼包得ID");
    static rt::Scope paying;  // the answer may come when the panel has gone
    RechargeManager::instance().pay(paying, *goods, [](RechargeManager::Result result, std::int32_t) {
        if (result == RechargeManager::PAY_SUCCESS) {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::ONE_YUAN, "");
            MsgBox::showMsgBox({.message = "支付成功 "});
        }
        if (result == RechargeManager::PAY_FAILURE) MsgBox::showMsgBox({.message = "支付失败"});
    });
}

Offer oneYuan() {
    Offer offer{.title = "一元礼包", .text = "一元一份，每天只卖一次"};
    const OneYuanGiftInfo* gift = TimedActivities::instance().oneYuan();
    if (!gift) return offer;
    offer.period = periodText(*gift);
    offer.goods = gift->items;
    offer.usable = gift->buyStatus == 0;
    offer.button = offer.usable ? "购 买" : "已购买";
    offer.press = offer.usable ? Request(payOneYuan) : [](const Done& done) {
        SimpleTips::showTips("您今日已购买过了");
        done(0);
    };
    return offer;
}

Offer master() {
    Offer offer{.title = "限时宗师", .text = "本期宗师：无"};
    const LimitTimeMasterInfo* info = TimedActivities::instance().limitTimeMaster();
    const PlayerConfigInfo* player = info ? PlayerConfig::instance().getPlayerConfig(info->playerId) : nullptr;
    if (player) {
        offer.text = "本期宗师：" + player->name;
        offer.goods = {GoodsInfo(player->configId)};
        offer.period = periodText(*info);
    }
    offer.button = "立即前往";
    offer.press = [](const Done& done) {
        done(0);
        ModuleManager::instance().leaveWith(ModuleIds::ActivityModule, ModuleIds::LimitTimeMasterModule, true);
    };
    return offer;
}

class OfferPanel final : public ActivityPanelBase {
public:
    OfferPanel(Offer (*read)(), std::vector<Wake> wakes, ActivityType type)
        : ActivityPanelBase("assets.activity.OfferSkin", std::move(wakes)), read_(read), type_(type) {
        button_.clicked.connect(scope_, [this] { send(offer_.press); });
    }

private:
    void onEnter() override {
        const OneYuanGiftInfo* gift = TimedActivities::instance().oneYuan();
        if (type_ == ActivityType::ONE_YUAN && gift && !gift->viewed) TimedActivities::instance().markViewed(type_);
    }
    void onLeave() override { countdown_.stop(); }

    void refresh() override {
        offer_ = read_();
        text("titleTxt").setText(offer_.title);
        text("aboutTxt").setText(offer_.text);
        text("txtTime").setText(offer_.period);
        goods_.show(offer_.goods);
        button_.setVisible(!offer_.button.empty());
        button_.setLabel(offer_.button);
        button_.setUsable(offer_.usable && !isBusy());
        part("drawedMark").setVisible(offer_.taken);
        const std::int64_t left = offer_.until > 0 ? DateUtil::remainingSeconds(offer_.until) : 0;
        showLeft(int(left));
        countdown_.start(double(left), [this](int seconds) { seconds > 0 ? showLeft(seconds) : refresh(); });
    }

    void showLeft(int seconds) {
        part("cdLabelTxt").setVisible(seconds > 0);
        text("cdTxt").setText(seconds > 0 ? DateUtil::formatSeconds(seconds) : "");
    }

    Offer (*read_)();
    const ActivityType type_;
    Offer offer_;
    HButton button_{clip("drawBtn")};
    GoodsStrip goods_{clip("rewardList"), 1, GoodsStrip::Align::Centre};
    Countdown countdown_;
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeOfferPanel(ActivityType type) {
    auto& news = ActivityNotifier::e();
    const struct {
        ActivityType type;
        Offer (*read)();
        std::vector<Wake> wakes;
    } offers[] = {
        {ActivityType::TAKE_ENERGY, energy, {news.onGetLastTakeEnergyTime, news.onTakeEnergy}},
        {ActivityType::MONTH_CARD, monthCard, {news.onGetMonthCardInitData, news.onTakeMonthCard}},
        {ActivityType::FIRST_RECHARGE, firstRecharge, {news.onUpdateFirstRechareStatus}},
        {ActivityType::ONE_YUAN, oneYuan, {news.onUpdateOneYuan}},
        {ActivityType::LIMIT_TIME_MASTER, master, {news.onUpdateLimitTimeMaster}},
    };
    for (const auto& offer : offers)
        if (offer.type == type) return std::make_unique<OfferPanel>(offer.read, offer.wakes, type);
    return nullptr;
}

}  // namespace korvale
