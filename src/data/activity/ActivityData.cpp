/*
 * Tracks which activities are running and what the player has taken from them. Requests and server
 * pushes fill the state, the has and can methods compare it with the player's levels and the
 * server's clock, and the take and buy methods update it once the server has agreed. Changes are
 * then announced to the screens. Histories that haven't arrived yet are kept apart from empty
 * ones, so that no gift is offered on a guess.
 */
#include "data/activity/ActivityData.h"

#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/tables/user/GiftConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/GameDays.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"
#include "runtime/base/Contains.h"

#include "account.pb.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

ActivityNotifier& notifier() {
    return ActivityNotifier::e();
}

}  // namespace

ActivityData::ActivityData() {
    net().on<wire::ActivityStateUpdateRspMsg>(scope_, [this](const wire::ActivityStateUpdateRspMsg& push) {
        // Must precede the cast, so that only known ids become an ActivityType.
        if (!isKnownActivity(push.index())) return;
        const auto type = ActivityType(push.index());
        // State 0 ends the activity and any other state begins it. A repeated push for a listed
        // activity adds no second entry, but is still announced.
        if (push.state() == 0)
            std::erase(list_, type);
        else if (!hasActivity(type))
            list_.push_back(type);
        announce(notifier().onUppdateActivityState, push.index());
    });
    net().on<wire::NewBuffPushMsg>(scope_, [this](const wire::NewBuffPushMsg& push) {
        if (push.buff().buff_id() != goods::MonthCard) return;
        setMonthCard(push.buff());
        announce(notifier().onGetMonthCardInitData);
    });
    net().on<wire::ObtainRspMsg>(scope_, [this](const wire::ObtainRspMsg& message) {
        // Remembers that the goods of the energy gift have arrived, so that setEnergyTakeTime()
        // doesn't announce them a second time.
        if (message.source_id() == ObtainSource::TAKE_ENERGY) energyArrivedAt_ = ServerClock::time();
    });
    // A payment can change the awards that depend on the total paid, so their history is loaded
    // again.
    ObtainNotifier::e().onRechargeSuccess.connect(scope_, [this](const Obtained&) { requestPayTotalAwardHistory(); });
}

bool ActivityData::hasActivity(ActivityType type) const {
    return rt::contains(list_, type);
}

void ActivityData::requestActivityList(Done done) {
    ask(wire::ActivityIdListReqMsg(),
        [this](const wire::ActivityIdListRspMsg& answer) {
            // The answer replaces the list, so asking again doesn't duplicate entries.
            list_.clear();
            for (const std::int32_t id : answer.activity_ids()) {
                if (isKnownActivity(id))
                    list_.push_back(ActivityType(id));
                else
                    rt::logWarning("unknown activity {}", id);
            }
            // Tells an empty list from one that hasn't arrived.
            isListLoaded_ = true;
            announce(notifier().onGetActivityList);
        },
        std::move(done), {.errorBox = false});
}

// Sends the requests without waiting for one another. Only the last one gets `done`, so its call
// doesn't mean that the other histories have arrived.
void ActivityData::requestGifts(Done done) {
    using enum ActivityType;
    load(TAKE_ENERGY, wire::ActivityEnergyHistoryReqMsg(),
         [this](const wire::ActivityEnergyHistoryRspMsg& answer) { setEnergyTakeTime(answer.last_take_time()); });
    load(USER_LV_GIFT, wire::LevelGiftHistoryReqMsg(), [this](const wire::LevelGiftHistoryRspMsg& answer) {
        // emplace() replaces an earlier history, and marks it as loaded even if no gift has been
        // taken.
        takenLevelGifts_.emplace(answer.level_ids().begin(), answer.level_ids().end());
        announce(notifier().onGetUserLvGiftTakeHistory);
    });
    load(VIP_LV_GIFT, wire::VipLvGiftHistoryReqMsg(), [this](const wire::VipLvGiftHistoryRspMsg& answer) {
        boughtVipGifts_.emplace(answer.vip_lv_ids().begin(), answer.vip_lv_ids().end());
        announce(notifier().onGetVIPGiftBuyHistory);
    });
    requestRedEnvelopesHistory();
    load(MONTH_CARD, wire::ContinueBuffReqMsg(), [this](const wire::ContinueBuffRspMsg& answer) {
        // If the answer has no month card, the earlier times stay.
        for (const wire::BuffMsg& buff : answer.buffs())
            if (buff.buff_id() == goods::MonthCard) setMonthCard(buff);
        announce(notifier().onGetMonthCardInitData);
    });
    requestPayAwards(std::move(done));
}

void ActivityData::retryRefused(ActivityType type) {
    // One answer contains the awards of both activities.
    const auto request = refused_.extract(type == ActivityType::MONEY_1000 ? ActivityType::RECHARGE_GIFT : type);
    // extract() takes the entry out before the call, so a request that is refused again can store
    // itself anew, and the function being run isn't erased under itself.
    if (request) request.mapped()();
}

// Wraps `done` so that a refusal stores `request` for retryRefused(). Any other outcome, including
// no answer, removes the stored one.
Done ActivityData::retryLater(ActivityType type, std::function<void()> request, Done done) {
    return [=, this](Outcome outcome) {
        if (outcome.isRefusal())
            refused_[type] = request;
        else
            refused_.erase(type);
        if (done) done(outcome);
    };
}

// --- Gifts for levels

bool ActivityData::hasVipLvGift() const {
    if (!boughtVipGifts_) return false;
    // Level 0 has a gift too. At VIP level 2 with 0 and 1 bought, the gift of level 2 is left and
    // the result is true.
    for (std::int32_t level = 0; level <= UserData::instance().userInfo.vipLv(); ++level)
        if (!rt::contains(*boughtVipGifts_, level)) return true;
    return false;
}

bool ActivityData::hasLevelGift() const {
    // An unloaded history gives false, as in hasVipLvGift(). A gift counts once the player's level
    // has reached its own.
    return takenLevelGifts_ && std::ranges::any_of(GiftConfig::instance().levelGifts(), [this](const LvGiftData& gift) {
               return gift.lv <= UserData::instance().userInfo.lv() && !rt::contains(*takenLevelGifts_, gift.lv);
           });
}

void ActivityData::buyVipLvGift(std::int32_t vipLevel, Done done) {
    wire::BuyVipLvGiftReqMsg request;
    request.set_vip_lv_id(vipLevel);
    ask(
        request,
        [this, vipLevel](const wire::BuyVipLvGiftRspMsg&) {
            // Not created here if it hasn't loaded: a list with just this level would pass for the
            // full history.
            if (boughtVipGifts_) boughtVipGifts_->push_back(vipLevel);
            // The price is taken from the table, as the answer isn't read.
            BagData::instance().spend(goods::Diamonds, VipConfig::instance().getGiftPrice(vipLevel));
            announce(notifier().onBuyVIPGift, vipLevel);
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::VIP_GIFT, fmt::format("vip{}礼包", vipLevel));
        },
        std::move(done));
}

void ActivityData::takeLevelGift(std::int32_t level, Done done) {
    wire::TakeLevelGiftReqMsg request;
    request.set_level_id(level);
    ask(
        request,
        [this, level](const wire::TakeLevelGiftRspMsg&) {
            if (takenLevelGifts_) takenLevelGifts_->push_back(level);
            announce(notifier().onTakeUserLvGift, level);
        },
        std::move(done));
}

// --- Energy and month card

std::array<ActivityData::Span, 2> ActivityData::drawTimeIntervals(std::int64_t day) {
    const auto hour = [day](int h) { return ServerClock::localHour(day, h); };
    // Two windows a day, 12 to 14 and 18 to 20 o'clock, on the day that contains the time `day`.
    return {Span{hour(12), hour(14)}, Span{hour(18), hour(20)}};
}

bool ActivityData::canTakeEnergy() const {
    return std::ranges::any_of(drawTimeIntervals(), [this](const Span& span) {
        // One gift per window: taken at 12:30, it is gone at 13:00 and available again at 18:05.
        return span.has(ServerClock::time()) && !span.has(lastEnergyTakeTime_);
    });
}

// Gives the next time at which canTakeEnergy() may change by the clock alone. At 11:00 that is
// 12:00, and at 13:00 one unit past 14:00, because the end still belongs to the window. After the
// evening window it is the start of the next day.
std::int64_t ActivityData::nextEnergyChange() {
    const std::int64_t now = ServerClock::time();
    const auto spans = drawTimeIntervals();
    for (const Span& span : spans) {
        if (now < span.from) return span.from;
        if (now <= span.until) return span.until + 1;
    }
    return ServerClock::localHour(spans.front().from + ServerClock::day, 0);
}

void ActivityData::takeEnergy(Done done) {
    ask(
        wire::TakeActivityEnergyReqMsg(),
        [this](const wire::TakeActivityEnergyRspMsg&) {
            // Closes the current window for canTakeEnergy() at once, without loading the history
            // again.
            lastEnergyTakeTime_ = ServerClock::time();
            announce(notifier().onTakeEnergy);
            const bool evening = lastEnergyTakeTime_ >= ServerClock::localHour(lastEnergyTakeTime_, 18);
            UsageNotifier::e().onEvent.emit(evening ? AnalyticsEventId::STRENGTH_NOON : AnalyticsEventId::STRENGTH_DUSK,
                                            "");
        },
        std::move(done));
}

// If the goods of a lost answer haven't arrived either, a changed time shows that the energy was taken. The amount of
// energy doesn't, because energy also regenerates.
void ActivityData::setEnergyTakeTime(std::int64_t time) {
    const std::int64_t known = std::exchange(lastEnergyTakeTime_, time);
    announce(notifier().onGetLastTakeEnergyTime);
    const auto isUnheard = [=, this](const Span& span) {
        // The window has the new time, but neither the known one nor an arrival of goods. With
        // 12:10 known and 18:05 new, the evening window matches, unless the energy has arrived in
        // it.
        return span.has(time) && !span.has(known) && !span.has(energyArrivedAt_);
    };
    // A negative time means there is nothing to compare with, so a first history announces no
    // goods. The windows are those of the day of `time`, which may not be today.
    if (known < 0 || !std::ranges::any_of(drawTimeIntervals(time), isUnheard)) return;
    Obtained energy{.sourceId = ObtainSource::TAKE_ENERGY};
    energy.goods.emplace_back(goods::Energy, std::uint32_t(energyGift));
    announce(ObtainNotifier::e().onObtain, energy);
}

void ActivityData::setMonthCard(const wire::BuffMsg& buff) {
    monthCardEnd_ = buff.timeout();
    monthCardTaken_ = buff.take_time();
}

bool ActivityData::canTakeMonthCard() const {
    // Compares days, not elapsed hours: the card pays once per day while it runs.
    return ServerClock::time() < monthCardEnd_ && dayOf(ServerClock::time()) != dayOf(monthCardTaken_);
}

void ActivityData::takeMonthCard(Done done) {
    ask(
        wire::ActivityTakeMonthCardReqMsg(),
        [this](const wire::ActivityTakeMonthCardRspMsg&) {
            monthCardTaken_ = ServerClock::time();
            announce(notifier().onTakeMonthCard);
        },
        std::move(done));
}

// --- Red envelopes

bool ActivityData::canRob() const {
    const VipVo* vip = VipConfig::instance().getVip(UserData::instance().userInfo.vipLv());
    // A history that hasn't loaded counts as 0 used, and a level without a table entry allows
    // none. With a limit of 3, a count of 2 still allows one and 3 doesn't.
    return vip && robCount_.value_or(0) < vip->robRedEnvelopesCount;
}

void ActivityData::requestRedEnvelopesHistory(Done done) {
    // Without `done`, as in requestGifts(), no caller is waiting, so a failure shows no error box.
    const bool forScreen = done != nullptr;
    ask(wire::RedEnvelopesHistoryReqMsg(),
        [this](const wire::RedEnvelopesHistoryRspMsg& answer) {
            robCount_ = answer.rob_count();
            envelopes_.clear();
            for (const wire::RedEnvelopesRankMsg& entry : answer.ranks())
                envelopes_.push_back({entry.user_name(), entry.money(), entry.create_time()});
            // Largest amount first, and the newest first among equals: 50 at time 200, 50 at time
            // 100, then 20 at time 300.
            std::ranges::stable_sort(envelopes_, std::greater{},
                                     [](const RedPacketRecord& r) { return std::pair(r.amount, r.timestamp); });
            announce(notifier().onGetRobRedBagHistory);
        },
        std::move(done), {.errorBox = forScreen});
}

void ActivityData::robRedEnvelopes(Done done) {
    ask(
        wire::RobRedEnvelopesReqMsg(),
        [this](const wire::RobRedEnvelopesRspMsg&) {
            // An unloaded count stays unset instead of starting at 1, which could be too low.
            if (robCount_) ++*robCount_;
            announce(notifier().onRobRedBag);
        },
        std::move(done));
}

// --- Gifts of the first seven days

bool ActivityData::hasSevenDaysLeft() const {
    // The text has one mark per day, and '2' stands for a taken gift. Six of them leave something
    // to take, seven don't.
    return std::ranges::count(sevenDays_, '2') < 7;
}

void ActivityData::requestSevenDay(Done done) {
    const bool forScreen = done != nullptr;
    ask(wire::NewSSignStatusReqMsg(),
        [this](const wire::NewSSignStatusRspMsg& answer) {
            sevenDays_ = answer.sign_mark();
            nowDay_ = answer.now_day();
            announce(notifier().onUpdateSevenDayStatus, hasSevenDaysLeft());
        },
        std::move(done), {.errorBox = forScreen});
}

void ActivityData::takeSevenDay(std::int32_t day, Done done) {
    wire::NewSSignReqMsg request;
    request.set_sign_day(day);
    ask(
        request,
        [this, day](const wire::NewSSignRspMsg&) {
            // `day` is used directly as the position in the marks. The cast turns a negative day
            // into a huge number, so the one comparison rejects both ends.
            if (const auto place = std::size_t(day); place < sevenDays_.size()) sevenDays_[place] = '2';
            announce(notifier().onTakeSevenDay);
            // The last gift also changes the status, so its listeners learn that nothing is left.
            // The mark above must be set first.
            if (!hasSevenDaysLeft()) announce(notifier().onUpdateSevenDayStatus, false);
        },
        std::move(done));
}

}  // namespace korvale
