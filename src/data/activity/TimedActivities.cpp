/*
 * Keeps the activities that run for a period, most of them as rows of rewards, and announces each
 * change. Data arrives through listeners registered in the constructor, which handle answers and
 * unrequested messages alike; load() only sends requests and arranges for their repetition. Buying
 * and taking work differently: their own handlers change the stored state once the server has
 * answered. Nearly all data is empty until its first message, so handlers check for it before they
 * change it.
 */
#include "data/activity/TimedActivities.h"

#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "data/bags/BagData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/user/GameDays.h"
#include "protocol/ProtocolManager.h"
#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale {
namespace {

// Sent in place of a row's id when the whole activity may have changed.
constexpr std::int32_t allRows = 0;

void setPeriod(ActivityPeriod& period, const auto& answer) {
    period.startTime = answer.start_time();
    period.endTime = answer.end_time();
}

// A negative count becomes 0 before the conversion to unsigned, which would otherwise turn -1 into
// 4294967295.
std::vector<GoodsInfo> goodsOf(const auto& items) {
    std::vector<GoodsInfo> goods;
    for (const wire::ActivityItemInfo& item : items)
        goods.emplace_back(item.id(), std::uint32_t(std::max(item.count(), 0)));
    return goods;
}

// Convert the rows of each activity's message.
ActivityRow readRow(const wire::RechargeFeedBackInfo& row) {
    // Fields left out keep their defaults. With `curNum` and `maxNum` both 0, isTaken() depends on
    // the state alone.
    return {.id = row.id(), .money = row.money(), .state = row.state(), .items = goodsOf(row.items())};
}
ActivityRow readRow(const wire::EveryDayRechargeInfo& row) {
    return {.id = row.id(),
            .money = row.max_money(),
            .curMoney = row.cur_money(),
            .state = row.state(),
            .items = goodsOf(row.items())};
}
ActivityRow readRow(const wire::SingleChargeFeedBackInfo& row) {
    return {.id = row.id(),
            .money = row.money(),
            .state = row.state(),
            .curNum = row.cur_num(),
            .maxNum = row.max_num(),
            .items = goodsOf(row.items())};
}
// The state is derived from the counts: 2 of 3 bought is Ready, 3 of 3 is Done. This is the same
// rule that ActivityRows::take() applies after a purchase.
ActivityRow readRow(const wire::LimitTimeShopInfo& row) {
    return {.id = row.id(),
            .money = row.money(),
            .state = row.cur_num() < row.max_num() ? ActivityRow::Ready : ActivityRow::Done,
            .curNum = row.cur_num(),
            .maxNum = row.max_num(),
            .radio = row.radio(),
            .items = goodsOf(row.items())};
}
ActivityRow readRow(const wire::ActivityFundInfo& row) {
    return {.id = row.id(), .level = row.level(), .state = row.state(), .items = goodsOf(row.items())};
}

// Replaces all rows, so pointers to earlier ones become invalid. The period has to be set first
// because the rows' days are counted from its start.
void setRows(ActivityRows& activity, const auto& answer) {
    setPeriod(activity, answer);
    activity.rows.clear();
    for (const auto& entry : answer.items()) {
        ActivityRow& row = activity.rows.emplace_back(readRow(entry));
        // The size already includes the new row, so the first row ends one day after the start and
        // the second two days after it.
        row.timeout = activity.startTime + ServerClock::day * std::int64_t(activity.rows.size());
    }
}

// Whether an unrequested message reports an error. Shows it, because no request does.
bool isRefused(const auto& push) {
    if (push.err_code() != 0) ProtocolManager::instance().host().showErrorMsgBox(push.err_code());
    return push.err_code() != 0;
}

}  // namespace

// Registers the listener that replaces an activity's rows with those of each successful answer.
// The new value is built completely before it is stored, and an answer with an error leaves the
// old rows in place.
template <class Answer>
void TimedActivities::keep(ActivityType type) {
    net().on<Answer>(scope_, [this, type](const Answer& answer) {
        if (answer.err_code() != 0) return;
        ActivityRows fresh;
        fresh.type = type;
        // The server doesn't supply this mark, so it is carried over; otherwise each reload would
        // bring back the badge of a shop already opened. The first lookup creates an empty entry
        // with the mark unset.
        fresh.viewed = rows_[type].viewed;
        setRows(fresh, answer);
        // Compiled only for answers that have such a field; for the others the sum stays 0.
        if constexpr (requires { answer.money(); }) fresh.money = answer.money();
        rows_[type] = std::move(fresh);
        announce(ActivityNotifier::e().onUpdateRows, type, allRows);
    });
}

TimedActivities::TimedActivities() {
    keep<wire::RechargeFeedBackRspMsg>(ActivityType::RECHARGE_FEEDBACK);
    keep<wire::TotalConsumptionRspMsg>(ActivityType::TOTAL_CONSUMPTION);
    keep<wire::EveryDayRechargeRspMsg>(ActivityType::EVERYDAY_RECHARGE);
    keep<wire::LimitTimeShopRspMsg>(ActivityType::LIMIT_TIME_SHOP);
    keep<wire::SingleChargeFeedBackRspMsg>(ActivityType::SINGLE_CHARGE_FEEDBACK);

    // Shared by the answer and the push message. The number of buyers is a parameter because the
    // two get it from different places.
    const auto setFund = [this](const auto& answer, std::int32_t bought) {
        // setRows() doesn't set the type, but take() chooses its rule by it, so it is set on
        // creation.
        if (!fund_) fund_.emplace().type = ActivityType::OPEN_SERIVEC_FUND;
        setRows(*fund_, answer);
        fund_->buyStatus = answer.buy_status();
        fund_->bought = bought;
        announce(ActivityNotifier::e().onUpdateRows, ActivityType::OPEN_SERIVEC_FUND, allRows);
    };
    net().on<wire::ActivityFundInfoRspMsg>(scope_, [setFund](const wire::ActivityFundInfoRspMsg& answer) {
        if (answer.err_code() == 0) setFund(answer, answer.bought());
    });
    net().on<wire::ActivityFundInfoPushMsg>(scope_, [this, setFund](const wire::ActivityFundInfoPushMsg& push) {
        // A push keeps the known number of buyers, so it is ignored until an answer has supplied
        // one. The error check comes first so that an error is shown even then.
        if (!isRefused(push) && fund_) setFund(push, fund_->bought);
    });

    net().on<wire::ActivityDialInfoRspMsg>(scope_, [this](const wire::ActivityDialInfoRspMsg& answer) {
        if (answer.err_code() != 0) return;
        dial_.emplace();
        setPeriod(*dial_, answer);
        dial_->consumeId = answer.consume_id();
        for (const wire::ActivityDialInfo& slot : answer.items()) {
            const auto goods = readGoods(slot.award_size() > 0 ? slot.award(0) : "");
            // A slot without a readable prize still gets an entry, which keeps the indexes in step
            // with the slots.
            dial_->prizes.push_back(goods.empty() ? GoodsInfo() : goods.front());
        }
        // -1 marks a change of the dial itself, while buyDial() passes the id from its answer.
        announce(ActivityNotifier::e().onUpdateDial, -1);
    });

    net().on<wire::ActivityOneYuanInfoRspMsg>(scope_, [this](const wire::ActivityOneYuanInfoRspMsg& answer) {
        if (answer.err_code() != 0) return;
        // Read before emplace() replaces the old value and clears the mark.
        const bool viewed = oneYuan_ && oneYuan_->viewed;
        oneYuan_.emplace();
        setPeriod(*oneYuan_, answer);
        oneYuan_->buyStatus = answer.buy_status();
        oneYuan_->items = readGoods(answer.award());
        oneYuan_->viewed = viewed;
        announce(ActivityNotifier::e().onUpdateOneYuan);
    });
    net().on<wire::ActivityOneYuanBuyRspMsg>(scope_, [this](const wire::ActivityOneYuanBuyRspMsg& push) {
        if (push.err_code() != 0 || !oneYuan_) return;
        oneYuan_->buyStatus = 1;
        announce(ActivityNotifier::e().onUpdateOneYuan);
    });

    // The master's period and the ranks come in separate messages in either order, so each
    // listener creates `master_` if needed and leaves the other's part alone. If the ranks come
    // first, the end time is still 0, which counts as expired, so no free draw is offered yet.
    net().on<wire::LimitTimeMasterRspMsg>(scope_, [this](const wire::LimitTimeMasterRspMsg& push) {
        if (isRefused(push)) return;
        if (!master_) master_.emplace();
        setPeriod(*master_, push);
        master_->playerId = push.player_id();
        announce(ActivityNotifier::e().onUpdateLimitTimeMaster);
    });
    net().on<wire::LimitTimeMasterCoreRankRspMsg>(scope_, [this](const wire::LimitTimeMasterCoreRankRspMsg& push) {
        if (isRefused(push)) return;
        if (!master_) master_.emplace();
        master_->ranks = push;
        announce(ActivityNotifier::e().onUpdateLimitTimeMaster);
    });
}

// The fund has fields of its own and is stored outside `rows_`. The result is null until the
// activity has been loaded.
const ActivityRows* TimedActivities::rows(ActivityType type) const {
    if (type == ActivityType::OPEN_SERIVEC_FUND) return fund_ ? &*fund_ : nullptr;
    const auto at = rows_.find(type);
    return at == rows_.end() ? nullptr : &at->second;
}

// The answer is applied by the listeners in the constructor. Errors are only shown if the player has opened the
// activity.
template <class Answer, class Request>
void TimedActivities::load(ActivityType type, const Request& request, bool isRetry) {
    const ProtocolManager::BackgroundRequests inBackground;
    // Copies the type and the request, so the repetition doesn't depend on the caller. It passes
    // true for `isRetry`, which turns the error box on.
    const auto retry = [=, this] { load<Answer>(type, request, true); };
    // Runs after retryLater() has kept the request, so listeners already find the activity refused
    // when they are told.
    const auto ended = [type](Outcome outcome) {
        if (outcome.isRefusal()) announce(ActivityNotifier::e().onUpdateRows, type, allRows);
    };
    ask(request, [](const Answer&) {}, ActivityData::instance().retryLater(type, retry, ended), {.errorBox = isRetry});
}

// `viewed` is reset at the first call on a new day, and before the requests, because the listener
// copies the mark into the new rows.
void TimedActivities::requestAll() {
    using enum ActivityType;
    // The shop is restocked on a new day.
    if (const std::int64_t today = dayOf(ServerClock::time()); std::exchange(requestedOn_, today) != today)
        if (ActivityRows* shop = find(LIMIT_TIME_SHOP)) shop->viewed = false;
    load<wire::RechargeFeedBackRspMsg>(RECHARGE_FEEDBACK, wire::RechargeFeedBackReqMsg());
    load<wire::TotalConsumptionRspMsg>(TOTAL_CONSUMPTION, wire::TotalConsumptionReqMsg());
    load<wire::EveryDayRechargeRspMsg>(EVERYDAY_RECHARGE, wire::EveryDayRechargeReqMsg());
    load<wire::SingleChargeFeedBackRspMsg>(SINGLE_CHARGE_FEEDBACK, wire::SingleChargeFeedBackReqMsg());
    load<wire::ActivityDialInfoRspMsg>(DIAL, wire::ActivityDialInfoReqMsg());
    refresh();
}

// The part of requestAll() that can also be repeated alone.
void TimedActivities::refresh() {
    using enum ActivityType;
    load<wire::LimitTimeShopRspMsg>(LIMIT_TIME_SHOP, wire::LimitTimeShopReqMsg());
    load<wire::ActivityFundInfoRspMsg>(OPEN_SERIVEC_FUND, wire::ActivityFundInfoReqMsg());
    load<wire::ActivityOneYuanInfoRspMsg>(ONE_YUAN, wire::ActivityOneYuanInfoReqMsg());
}

// Only the local mark changes; nothing is sent to the server.
void TimedActivities::markViewed(ActivityType type) {
    if (type == ActivityType::ONE_YUAN) {
        if (oneYuan_) oneYuan_->viewed = true;
        announce(ActivityNotifier::e().onUpdateOneYuan);
    } else if (ActivityRows* activity = find(type)) {
        activity->viewed = true;
        announce(ActivityNotifier::e().onUpdateRows, type, allRows);
    }
}

void TimedActivities::getAward(ActivityType type, std::int32_t id, std::int32_t count, Done done) {
    wire::ActivityGetAwardReqMsg request;
    request.set_type(std::int32_t(type));
    request.set_id(id);
    // A count of 0 or less is sent as 1.
    request.set_count(std::max(count, 1));
    ask(
        request, [this](const wire::ActivityGetAwardRspMsg& answer) { applyAward(answer); }, std::move(done));
}

// Uses the type, id and count of the answer, not those of the request. If the row isn't loaded,
// nothing is booked, spent or announced.
void TimedActivities::applyAward(const wire::ActivityGetAwardRspMsg& answer) {
    const auto type = ActivityType(answer.type());
    ActivityRows* activity = find(type);
    ActivityRow* row = activity ? activity->find(answer.id()) : nullptr;
    if (!row) return;
    activity->take(*row, answer.count());
    if (type == ActivityType::LIMIT_TIME_SHOP) {
        const std::string name = row->items.empty() ? "" : PropConfigUtil::getName(row->items.front().srcID);
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::LIMIT_SHOP, fmt::format("{}*{}", name, answer.count()));
        // The product is formed as a double because it can exceed 32 bits: 50000 times 50000 is
        // 2500000000, above the limit of 2147483647.
        BagData::instance().spend(goods::Diamonds, rt::saturateToInt(double(row->money) * answer.count()));
    }
    announce(ActivityNotifier::e().onUpdateRows, type, row->id);
}

// Raises the number of buyers and spends the cost named in the answer. `buyStatus` and the rows
// aren't touched here; they follow with the next message about the fund.
void TimedActivities::buyFund(Done done) {
    ask(
        wire::ActivityFundBuyReqMsg(),
        [this](const wire::ActivityFundBuyRspMsg& answer) {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::FUND_SHOP, "");
            if (fund_) ++fund_->bought;
            for (const wire::ActivityItemInfo& cost : answer.cost()) BagData::instance().spend(cost.id(), cost.count());
            announce(ActivityNotifier::e().onUpdateRows, ActivityType::OPEN_SERIVEC_FUND, allRows);
        },
        std::move(done));
}

void TimedActivities::takeFund(std::int32_t id, Done done) {
    wire::ActivityFundTakeReqMsg request;
    request.set_id(id);
    ask(request,
        [this, id](const wire::ActivityFundTakeRspMsg&) {
            ActivityRow* row = fund_ ? fund_->find(id) : nullptr;
            if (!row) return;
            // For the fund, take() sets the row to Done and doesn't use the count.
            fund_->take(*row, 1);
            announce(ActivityNotifier::e().onUpdateRows, ActivityType::OPEN_SERIVEC_FUND, id);
        },
        std::move(done), {.errorBox = false});
}

void TimedActivities::buyDial(Done done) {
    ask(
        wire::ActivityDialBuyReqMsg(),
        [this](const wire::ActivityDialBuyRspMsg& answer) {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::DIAL, "");
            // The cost is known only from the loaded dial, so without one nothing is deducted, yet
            // the result is still announced.
            if (dial_) BagData::instance().spend(dial_->consumeId);
            announce(ActivityNotifier::e().onUpdateDial, answer.id());
        },
        std::move(done));
}

}  // namespace korvale
