#include "modules/activity/GiftList.h"

#include "data/Markup.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "data/tables/user/GiftConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"
#include "modules/store/Purchase.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/DateUtil.h"
#include "ui/util/NumberUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

namespace {

constexpr const char *take = "领取", *go = "前往", *buy = "购 买";

void toScouts(const Done& done) {
    ModuleManager::instance().leaveWith(ModuleIds::ActivityModule, ModuleIds::ScoutModule, {});
    done(0);
}

bool has(const std::vector<std::int32_t>* list, std::int32_t id) {
    return list && std::ranges::find(*list, id) != list->end();
}

// A row that was reached can be taken; for another one the player goes where money is spent.
GiftRow timedRow(ActivityType type, const ActivityRow& from, const Request& elsewhere) {
    GiftRow row{.id = from.id, .goods = from.items};
    if (from.state == ActivityRow::Done) {
        row.mark = GiftRow::Mark::Taken;
    } else if (from.takeable()) {
        row.button = take;
        row.takeable = true;
        row.press = [type, id = from.id](Done done) { TimedActivities::instance().getAward(type, id, 1, done); };
    } else {
        row.button = go;
        row.press = elsewhere;
    }
    return row;
}

template <class Words>
GiftPage timedPage(ActivityType type, const Request& elsewhere, Words words) {
    GiftPage page;
    const ActivityRows* activity = TimedActivities::instance().rows(type);
    if (!activity) return page;
    page.period = periodText(*activity);
    for (std::size_t i = 0; i < activity->rows.size(); ++i) {
        GiftRow row = timedRow(type, activity->rows[i], elsewhere);
        words(row, activity->rows[i], *activity, i);
        page.rows.push_back(std::move(row));
    }
    return page;
}

}  // namespace

void toRecharge(const Done& done) {
    ModuleManager::instance().open(ModuleIds::RechargeModule);
    done(0);
}

std::string periodText(const ActivityPeriod& period) {
    return DateUtil::formatDate(period.startTime, "月/日") + "至" + DateUtil::formatDate(period.endTime, "月/日");
}

GiftPage vipGifts() {
    GiftPage page{.about = "每个VIP等级一份，买过就没有了"};
    const VipConfig& vips = VipConfig::instance();
    for (std::int32_t level = 0; level <= vips.maxVipLevel(); ++level) {
        const std::int32_t price = vips.getGiftPrice(level);
        GiftRow row{.id = level,
                    .title = highlight(fmt::format("VIP{}", level)) + " 超值礼包",
                    .note = fmt::format("原价 {}　现价 {} 钻石", vips.getGiftOldPrice(level), highlight(price)),
                    .goods = vips.getGiftGoods(level)};
        if (has(ActivityData::instance().boughtVipLvGifts(), level)) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = buy;
            row.takeable = true;
            row.press = [level, price](Done done) {
                if (!canPay(goods::Diamonds, price)) return done(0);
                ActivityData::instance().buyVipLvGift(level, done);
            };
        }
        page.rows.push_back(std::move(row));
    }
    return page;
}

GiftPage rechargeGifts() {
    GiftPage page{.period = "永久"};
    for (const RechargeGiftData& gift : ActivityData::instance().payTotalAwards()) {
        GiftRow row{.id = gift.id, .title = fmt::format("累积充值 {}元", gift.price), .goods = gift.gifts};
        const bool isOn = gift.startTime <= ServerClock::time() && ServerClock::time() <= gift.endTime;
        if (gift.taken) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.note = "进度：" + (gift.reached() ? colorText("已完成", verdictColour(true))
                                                  : haveNeed(gift.totalMoney, gift.price));
            row.button = gift.reached() ? take : go;
            row.takeable = gift.reached();
            if (!isOn)
                row.press = [](const Done& done) { SimpleTips::showTips("不在活动时间内"), done(0); };
            else if (gift.reached())
                row.press = [id = gift.id](Done done) { ActivityData::instance().takePayTotalAward(id, {}, done); };
            else
                row.press = toRecharge;
        }
        page.rows.push_back(std::move(row));
    }
    return page;
}

GiftPage levelGifts() {
    GiftPage page{.about = "经理每上一个台阶，俱乐部都有表示"};
    const std::int32_t level = UserData::instance().userInfo.lv();
    for (const LvGiftData& gift : GiftConfig::instance().levelGifts()) {
        GiftRow row{.id = gift.lv,
                    .title = fmt::format("{} 级大礼包", gift.lv),
                    .note = fmt::format("价值 {} 钻石", highlight(gift.price)),
                    .goods = gift.rewards};
        if (has(ActivityData::instance().takenLevelGifts(), gift.lv)) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = take;
            row.usable = row.takeable = level >= gift.lv;
            if (row.usable)
                row.press = [lv = gift.lv](Done done) { ActivityData::instance().takeLevelGift(lv, done); };
            else
                row.press = [](const Done& done) { SimpleTips::showTips("等级不足"), done(0); };
        }
        page.rows.push_back(std::move(row));
    }
    return page;
}

GiftPage everyDayRecharge() {
    return timedPage(ActivityType::EVERYDAY_RECHARGE, toRecharge,
                     [](GiftRow& row, const ActivityRow& from, const ActivityRows&, std::size_t index) {
                         const int day = int(index) + 1;
                         const std::string number = NumberUtil::chineseDigit(day);
                         row.title = fmt::format("第{}天充值", number.empty() ? std::to_string(day) : number);
                         row.note = fmt::format("{}，即可领取以下奖励。", from.money);
                         if (!from.timedOut()) return;
                         row.mark = GiftRow::Mark::Missed;
                         row.button.clear();
                     });
}

GiftPage totalConsumption() {
    return timedPage(ActivityType::TOTAL_CONSUMPTION, toScouts,
                     [](GiftRow& row, const ActivityRow& from, const ActivityRows& all, std::size_t) {
                         row.kind = "累计消费";
                         row.title = fmt::format("{}即可领取以下豪礼", from.money);
                         row.note = "累计消费:" + haveNeed(all.money, from.money);
                     });
}

GiftPage rechargeFeedBack() {
    return timedPage(ActivityType::RECHARGE_FEEDBACK, toRecharge,
                     [](GiftRow& row, const ActivityRow& from, const ActivityRows& all, std::size_t) {
                         row.kind = "累计充值";
                         row.title = fmt::format("{}即可领取以下豪礼", from.money);
                         row.note = "累计充值:" + haveNeed(all.money, from.money);
                     });
}

GiftPage singleChargeFeedBack() {
    GiftPage page = timedPage(ActivityType::SINGLE_CHARGE_FEEDBACK, toRecharge,
                              [](GiftRow& row, const ActivityRow& from, const ActivityRows&, std::size_t) {
                                  row.kind = "单笔充值";
                                  row.title = fmt::format("{},即可领取以下豪礼", from.money);
                                  row.note = fmt::format("领取次数:{}/{}", from.maxNum - from.curNum, from.maxNum);
                              });
    page.about = "活动期间：充值指定金额可领取相应奖励";
    return page;
}

GiftPage openServiceFund() {
    GiftPage page{.about = "小投资，大回报，只需购买1000钻开服基金，即可领取超额回报"};
    const OpenServiceFundInfo* fund = TimedActivities::instance().fund();
    if (!fund) return page;
    const bool isBought = fund->buyStatus != 0;
    page.period = fmt::format("已有 {} 人购买", highlight(fund->bought));
    page.button = isBought ? "已购买" : buy;
    page.usable = !isBought;
    page.press = [isBought](Done done) {
        if (isBought) return SimpleTips::showTips("您已经购买了"), done(0);
        if (UserData::instance().userInfo.vipLv() < OpenServiceFundInfo::vipNeeded)
            return SimpleTips::showTips("需要VIP2"), done(0);
        if (!canPay(goods::Diamonds, OpenServiceFundInfo::price)) return done(0);
        TimedActivities::instance().buyFund(done);
    };
    const std::int32_t level = UserData::instance().userInfo.lv();
    for (const ActivityRow& from : fund->rows) {
        GiftRow row{.id = from.id,
                    .title = fmt::format("经理达到{}级", from.level),
                    .note = "进度：" + haveNeed(level, from.level),
                    .goods = from.items};
        if (from.state == ActivityRow::Done) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = take;
            row.usable = row.takeable = from.takeable() && isBought;
            row.press = [id = from.id, isBought, open = from.takeable()](Done done) {
                if (!open) return SimpleTips::showTips("你未达到领取条件"), done(0);
                if (!isBought) return SimpleTips::showTips("请先购买开服基金"), done(0);
                TimedActivities::instance().takeFund(id, done);
            };
        }
        page.rows.push_back(std::move(row));
    }
    return page;
}

}  // namespace korvale
