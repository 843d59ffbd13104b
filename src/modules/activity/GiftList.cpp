/*
 * Builds the pages of the gift activities as data: rows with a goal, goods, a mark or a button,
 * and the request that a press sends. The readers take the state of the user, the tables and the
 * activities at the moment of the call and keep nothing between calls, so a change shows when a
 * page is read again. Activities with a period share timedRow() and timedPage(), and sumPage()
 * builds on these where the rows are thresholds of one sum. A press has to reach its Done in the
 * end, because ActivityPanelBase::send ignores further requests until then.
 */
#include "modules/activity/GiftList.h"

#include "data/Markup.h"
#include "data/Percents.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "data/tables/user/GiftConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"
#include "modules/store/Purchase.h"
#include "runtime/base/Contains.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/DateUtil.h"
#include "ui/util/NumberUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

namespace korvale {
namespace {

// Nothing is awaited after the change of screen, so the request ends at once, as a success.
void toScouts(const Done& done) {
    ModuleManager::instance().leaveWith(ModuleIds::ActivityModule, ModuleIds::ScoutModule, {});
    done(Outcome::success());
}

// Explains why the button can't do more yet.
Request tell(std::string text) {
    // Ends the request at once as a refusal, as nothing was sent. The closure owns the text, so
    // callers may pass a temporary.
    return [text = std::move(text)](const Done& done) { SimpleTips::showTips(text), done(Outcome::refusal()); };
}

// A null list counts as empty, so the gift then appears as not yet taken.
bool has(const std::vector<std::int32_t>* list, std::int32_t id) {
    return list && rt::contains(*list, id);
}

using ButtonAction = GiftRow::PressAction;

// Puts the ball on the track at the amount reached so far.
template <class Rows, class Goal>
void layTrack(GiftPage& page, const Rows& steps, Goal goal, std::int32_t reached) {
    std::vector<std::int32_t> goals;
    // std::invoke lets `goal` be a pointer to a data member, so the same function reads a price, a
    // level or a sum from different row types.
    for (const auto& step : steps) goals.push_back(std::invoke(goal, step));
    page.track = GiftPage::Track::Ball;
    page.progress = trackProgress(goals, reached);
}

// A row with a reward to take, or with a button that leads to `elsewhere`, where money is spent.
GiftRow timedRow(ActivityType type, const ActivityRow& from, const Request& elsewhere) {
    GiftRow row{.id = from.id, .goods = from.items};
    // Taken is tested before takeable, so a reward that is already taken gets a mark and no
    // button.
    if (from.isTaken()) {
        row.mark = GiftRow::Mark::Taken;
    } else if (from.takeable()) {
        row.action = ButtonAction::Take;
        row.button = "领取";
        // Takes a copy of the id, since `from` refers to activity data that need not outlive this
        // call, while the press comes later.
        row.press = [type, id = from.id](Done done) { TimedActivities::instance().getAward(type, id, 1, done); };
    } else {
        row.action = ButtonAction::Go;
        row.button = "前往";
        row.press = elsewhere;
    }
    return row;
}

// Returns a page without rows if there is no data for the activity. fillText gets the row after
// timedRow() has chosen its action, so it can test that choice and replace it, and `index` tells
// it the row's position.
template <class FillText>
GiftPage timedPage(ActivityType type, const Request& elsewhere, FillText fillText) {
    GiftPage page;
    const ActivityRows* activity = TimedActivities::instance().rows(type);
    if (!activity) return page;
    page.period = periodText(*activity);
    for (std::size_t i = 0; i < activity->rows.size(); ++i) {
        GiftRow row = timedRow(type, activity->rows[i], elsewhere);
        fillText(row, activity->rows[i], *activity, i);
        page.rows.push_back(std::move(row));
    }
    return page;
}

// A page whose rows are thresholds for the same sum, paid or spent during the activity.
template <class FillText>
GiftPage sumPage(ActivityType type, const Request& elsewhere, std::string_view sum, FillText fillText) {
    // The title is set before fillText runs, so that a page can extend or replace it. The fraction
    // is given only to rows whose goal still has to be reached.
    GiftPage page =
        timedPage(type, elsewhere, [&](GiftRow& row, const ActivityRow& from, const ActivityRows& all, std::size_t) {
            row.title = fmt::format("{}即可领取以下豪礼", from.money);
            if (row.action == ButtonAction::Go) row.fraction = fractionOf(all.money, from.money);
            fillText(row, from, all);
        });
    // Asks for the activity again, because timedPage() hands back only the page. Without data the
    // page keeps no track and no text about the sum.
    if (const ActivityRows* activity = TimedActivities::instance().rows(type)) {
        // `sum` is known only at run time, so its format isn't checked by the compiler; it needs
        // one placeholder, for the highlighted amount.
        page.about = fmt::format(fmt::runtime(sum), highlight(activity->money));
        layTrack(page, activity->rows, &ActivityRow::money, activity->money);
    }
    return page;
}

}  // namespace

// Done is called as soon as the recharge screen has been opened; it doesn't tell whether anything
// was paid.
void toRecharge(const Done& done) {
    ModuleManager::instance().open(ModuleIds::RechargeModule);
    done(Outcome::success());
}

std::string periodText(const ActivityPeriod& period) {
    return DateUtil::formatDate(period.startTime, "月/日") + "至" + DateUtil::formatDate(period.endTime, "月/日");
}

GiftPage vipGifts() {
    const std::int32_t own = UserData::instance().userInfo.vipLv();
    GiftPage page{.period = fmt::format("你现在 {}", highlight(fmt::format("VIP{}", own))),
                  .about = "每个VIP等级一份，买过就没有了"};
    const VipConfig& vips = VipConfig::instance();
    // Level 0 has a gift too, so a maximum of 10 gives 11 rows.
    for (std::int32_t level = 0; level <= vips.maxVipLevel(); ++level) {
        const std::int32_t price = vips.getGiftPrice(level);
        GiftRow row{.id = level,
                    .goal = {std::to_string(level), "VIP"},
                    .title = highlight(fmt::format("VIP{}", level)) + " 超值礼包",
                    .note = fmt::format("原价 <s>{}</s>\n现价 {} 钻石", vips.getGiftOldPrice(level), highlight(price)),
                    .goods = vips.getGiftGoods(level)};
        if (has(ActivityData::instance().boughtVipLvGifts(), level)) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = "购 买";
            // With VIP 3, the gifts up to level 3 can be bought and carry a cost; level 4 only
            // explains that VIP 4 is needed.
            if (level <= own) {
                row.action = ButtonAction::Buy;
                row.cost = {price, fmt::format("购买VIP{}礼包", level)};
                row.press = [level](Done done) { ActivityData::instance().buyVipLvGift(level, done); };
            } else {
                row.action = ButtonAction::Tell;
                row.press = tell(fmt::format("需要VIP{}", level));
            }
        }
        // Remembers the first gift not yet bought, even if the user's own level is still too low
        // for it. With 0 and 1 bought, that is 2.
        if (!page.next && row.mark != GiftRow::Mark::Taken) page.next = level;
        page.rows.push_back(std::move(row));
    }
    // Everything is bought, so the page points to the first row again.
    if (!page.next) page.next = 0;
    return page;
}

GiftPage rechargeGifts() {
    GiftPage page{.period = "永久"};
    const std::vector<RechargeGiftData>& gifts = ActivityData::instance().payTotalAwards();
    for (const RechargeGiftData& gift : gifts) {
        GiftRow row{.id = gift.id,
                    .goal = {std::to_string(gift.price), "元"},
                    .title = fmt::format("累积充值 {}元", gift.price),
                    .goods = gift.gifts};
        // Both ends of the period belong to it.
        const bool isOn = gift.startTime <= ServerClock::time() && ServerClock::time() <= gift.endTime;
        if (gift.taken) {
            row.mark = GiftRow::Mark::Taken;
        } else if (gift.reached()) {
            row.action = ButtonAction::Take;
            row.note = "进度：" + colorText("已完成", verdictColour(true));
            row.button = "领 取";
            row.press = [id = gift.id](Done done) { ActivityData::instance().takePayTotalAward(id, {}, done); };
        } else {
            row.action = ButtonAction::Go;
            row.note = fmt::format("进度：{}/{}", gift.totalMoney, gift.price);
            row.fraction = fractionOf(gift.totalMoney, gift.price);
            row.button = "前 往";
            row.press = toRecharge;
        }
        // Comes after the choice above in order to override it: outside the period a press only
        // explains, while the button and the note stay as they were.
        if (!isOn) row.press = tell("不在活动时间内");
        page.rows.push_back(std::move(row));
    }
    // The sum paid is read from the first gift, so an empty list has to return before that.
    if (gifts.empty()) return page;
    page.about = fmt::format("已充值 {} 元", highlight(gifts[0].totalMoney));
    layTrack(page, gifts, &RechargeGiftData::price, gifts[0].totalMoney);
    return page;
}

GiftPage levelGifts() {
    const std::int32_t level = UserData::instance().userInfo.lv();
    GiftPage page{.period = fmt::format("你现在 {} 级", highlight(level)), .about = "经理每上一个台阶，俱乐部都有表示"};
    for (const LvGiftData& gift : GiftConfig::instance().levelGifts()) {
        GiftRow row{.id = gift.lv,
                    .goal = {std::to_string(gift.lv), "级"},
                    .title = fmt::format("{} 级大礼包", gift.lv),
                    .note = fmt::format("价值 {} 钻石", highlight(gift.price)),
                    .goods = gift.rewards};
        if (has(ActivityData::instance().takenLevelGifts(), gift.lv)) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = "领 取";
            // At level 20 the gift for 20 can be taken, and the one for 21 only tells that the
            // level is too low. The press below follows from this choice.
            row.action = level >= gift.lv ? ButtonAction::Take : ButtonAction::Tell;
            if (row.action == ButtonAction::Take)
                row.press = [lv = gift.lv](Done done) { ActivityData::instance().takeLevelGift(lv, done); };
            else
                row.press = tell("等级不足");
        }
        page.rows.push_back(std::move(row));
    }
    // The track is measured in levels here, with the user's level as the amount reached.
    layTrack(page, GiftConfig::instance().levelGifts(), &LvGiftData::lv, level);
    return page;
}

GiftPage everyDayRecharge() {
    GiftPage page = timedPage(ActivityType::EVERYDAY_RECHARGE, toRecharge,
                              [](GiftRow& row, const ActivityRow& from, const ActivityRows&, std::size_t index) {
                                  // The rows stand for consecutive days, so index 0 is day 1. A
                                  // day for which chineseDigit() returns nothing is written in
                                  // ordinary figures.
                                  const int day = int(index) + 1;
                                  const std::string digit = NumberUtil::chineseDigit(day);
                                  const std::string number = digit.empty() ? std::to_string(day) : digit;
                                  row.goal = RewardTrackStep::dayGoal(day);
                                  row.title = fmt::format("第{}天充值", number);
                                  row.note = fmt::format("¥{}，\n即可领取以下奖励。", from.money);
                                  // A day that has timed out is marked as missed and loses its
                                  // action, whatever timedRow() chose.
                                  if (from.timedOut()) {
                                      row.mark = GiftRow::Mark::Missed;
                                      row.action = ButtonAction::None;
                                  } else if (row.action == ButtonAction::Go && from.isUpcoming()) {
                                      // Changes only rows that would lead to the recharge screen.
                                      // Money paid now wouldn't count for a later day, so the
                                      // press explains that instead.
                                      row.action = ButtonAction::Tell;
                                      row.button = "未开始";
                                      row.press = tell(fmt::format("这是第{}天的奖励，当天充值才算数", number));
                                  }
                              });
    if (const ActivityRows* activity = TimedActivities::instance().rows(ActivityType::EVERYDAY_RECHARGE)) {
        page.track = GiftPage::Track::Days;
        // A day is behind only after its timeout, not at the timeout itself. The number of such
        // days is the progress: with two days behind, it is 2.
        const auto isBehind = [](const ActivityRow& row) { return row.timeout < ServerClock::time(); };
        page.progress = double(std::ranges::count_if(activity->rows, isBehind));
        // Takes the first row that isn't behind as today, which relies on the rows being in order
        // of time.
        const auto today = std::ranges::find_if_not(activity->rows, isBehind);
        // The moment at which isBehind turns true for today: with a timeout of 1000 it is still
        // false at 1000 and true at 1001. After the last day nothing is set.
        if (today != activity->rows.end()) page.changes = today->timeout + 1;
        // Goes by the state of the row, not by its timeout, so the count is independent of the
        // progress above.
        const auto isPaid = [](const ActivityRow& row) { return row.state != ActivityRow::Missed; };
        page.about = fmt::format("已充值 {} 天", highlight(std::ranges::count_if(activity->rows, isPaid)));
    }
    return page;
}

GiftPage totalConsumption() {
    // Money is spent on scouts here, so the button leads there and not to the recharge screen. The
    // title stays the one from sumPage().
    return sumPage(ActivityType::TOTAL_CONSUMPTION, toScouts, "已消费 {} 钻石",
                   [](GiftRow& row, const ActivityRow& from, const ActivityRows& all) {
                       row.goal = {.number = std::to_string(from.money), .inDiamonds = true};
                       row.kind = "累计消费";
                       row.note = fmt::format("{}/{}", all.money, from.money);
                   });
}

GiftPage rechargeFeedBack() {
    return sumPage(ActivityType::RECHARGE_FEEDBACK, toRecharge, "已充值 {} 元",
                   [](GiftRow& row, const ActivityRow& from, const ActivityRows& all) {
                       row.goal = {std::to_string(from.money), "元"};
                       row.kind = "累计充值";
                       // Extends the title that sumPage() has already set: 500 becomes
                       // "¥500即可领取以下豪礼".
                       row.title = "¥" + row.title;
                       row.note = fmt::format("累计充值:{}/{}", all.money, from.money);
                   });
}

GiftPage singleChargeFeedBack() {
    // Uses timedPage() directly, because a row asks for a single payment of its amount; there is
    // no common sum to show on a track.
    GiftPage page = timedPage(ActivityType::SINGLE_CHARGE_FEEDBACK, toRecharge,
                              [](GiftRow& row, const ActivityRow& from, const ActivityRows&, std::size_t) {
                                  row.goal = {std::to_string(from.money), "元"};
                                  row.kind = "单笔充值";
                                  row.title = fmt::format("¥{},即可领取以下豪礼", from.money);
                                  // With maxNum 5 and curNum 2 the note reads 3/5.
                                  row.note = fmt::format("领取次数:{}/{}", from.maxNum - from.curNum, from.maxNum);
                              });
    page.about = "活动期间：充值指定金额可领取相应奖励";
    return page;
}

GiftPage openServiceFund() {
    GiftPage page{
        .about = fmt::format("小投资，大回报，只需购买{}钻开服基金，即可领取超额回报", OpenServiceFundInfo::price)};
    const OpenServiceFundInfo* fund = TimedActivities::instance().fund();
    // Without data only the introduction with the price remains.
    if (!fund) return page;
    const bool isBought = fund->buyStatus != 0;
    // Pads the number to four digits, so 57 buyers appear as 0057.
    page.period = fmt::format("已有 {} 人购买", highlight(fmt::format("{:04}", fund->bought)));
    page.button = isBought ? "已购买" : "购 买";
    page.usable = !isBought;
    // The purchase is tested before the VIP level, so an owner is told that the fund is bought and
    // not that a level is missing. Only the last branch sets a cost.
    if (isBought) {
        page.press = tell("您已经购买了");
    } else if (UserData::instance().userInfo.vipLv() < OpenServiceFundInfo::vipNeeded) {
        page.press = tell(fmt::format("需要VIP{}", OpenServiceFundInfo::vipNeeded));
    } else {
        page.cost = {OpenServiceFundInfo::price, "购买开服基金"};
        page.press = [](Done done) { TimedActivities::instance().buyFund(done); };
    }
    const std::int32_t level = UserData::instance().userInfo.lv();
    for (const ActivityRow& from : fund->rows) {
        GiftRow row{.id = from.id,
                    .goal = {std::to_string(from.level), "级"},
                    .title = fmt::format("经理达到{}级", from.level),
                    .note = fmt::format("进度：{}/{}", level, from.level),
                    .goods = from.items};
        if (from.isTaken()) {
            row.mark = GiftRow::Mark::Taken;
        } else {
            row.button = "领取";
            // Taking needs both the level and the fund. If either is missing, the button stays but
            // only explains.
            row.action = from.takeable() && isBought ? ButtonAction::Take : ButtonAction::Tell;
            if (!from.takeable()) row.fraction = fractionOf(level, from.level);
            // A reward that can't be taken yet gives that reason first; the missing purchase is
            // named only once the reward is takeable. The fraction above likewise depends on the
            // reward alone, not on the purchase.
            row.press = !from.takeable() ? tell("你未达到领取条件")
                        : !isBought      ? tell("请先购买开服基金")
                                    : [id = from.id](Done done) { TimedActivities::instance().takeFund(id, done); };
        }
        page.rows.push_back(std::move(row));
    }
    // These rows are ActivityRow as on the timed pages, but their goal is the level and not the
    // money.
    layTrack(page, fund->rows, &ActivityRow::level, level);
    return page;
}

}  // namespace korvale
