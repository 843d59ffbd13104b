#pragma once

#include "data/Model.h"
#include "data/activity/ActivityRecords.h"
#include "data/user/ServerClock.h"

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace wire {
class BuffMsg;
}

namespace korvale {

// The list of current activities, and the gifts of those without a row list; the others are in TimedActivities. Values
// are null until loaded.
class ActivityData : public Model<ActivityData> {
public:
    ActivityData();

    const std::vector<ActivityType>& activityList() const { return list_; }  // in the server's order
    bool isListLoaded() const { return isListLoaded_; }
    bool hasActivity(ActivityType type) const;

    // Gifts for the player's level and for his VIP level.
    bool hasVipLvGift() const;  // whether the player can buy one
    bool hasLevelGift() const;
    const std::vector<std::int32_t>* boughtVipLvGifts() const { return get(boughtVipGifts_); }
    const std::vector<std::int32_t>* takenLevelGifts() const { return get(takenLevelGifts_); }

    // A period in which energy can be taken, in local time: twice a day.
    struct Span {
        std::int64_t from, until;  // both inclusive
        bool has(std::int64_t moment) const { return from <= moment && moment <= until; }
    };
    static constexpr std::int32_t energyGift = 50;
    static std::array<Span, 2> drawTimeIntervals(std::int64_t day = ServerClock::time());  // of the day of this moment
    std::int64_t lastEnergyTakeTime() const { return lastEnergyTakeTime_; }
    bool canTakeEnergy() const;
    static std::int64_t nextEnergyChange();  // when a period starts or ends, or the next day starts

    // The month card brings diamonds at once, and daily until it expires.
    static constexpr std::int32_t monthCardDiamonds = 300, monthCardDailyDiamonds = 100;
    bool canTakeMonthCard() const;
    std::int64_t monthCardEndTimestamp() const { return monthCardEnd_; }

    std::optional<std::int32_t> robCount() const { return robCount_; }  // empty until loaded
    bool canRob() const;
    // Sorted by amount, the largest first.
    const std::vector<RedPacketRecord>& redEnvelopeRecords() const { return envelopes_; }

    const std::vector<RechargeGiftData>& payTotalAwards() const { return payAwards_; }
    const RechargeGiftData* money1000Gift() const { return topPayAward_ ? &*topPayAward_ : nullptr; }

    // Gifts for the first seven days of a new club; `day` starts at 0.
    bool canTakeSevenDay(std::size_t day) const { return sevenDayMark(day) == '1'; }
    bool isSevenDayTaken(std::size_t day) const { return sevenDayMark(day) == '2'; }
    bool hasTakeableSevenDay() const { return sevenDays_.find('1') != std::string::npos; }
    bool hasSevenDaysLeft() const;  // whether any gift hasn't been taken yet
    bool knowsSevenDays() const { return !sevenDays_.empty(); }
    std::int32_t nowDay() const { return nowDay_; }  // the latest day whose gift can be taken

    void requestActivityList(Done done = {});
    void requestGifts(Done done = {});  // for all of the above; `done` only waits for the awards for payments

    // Repeats the request for an activity's data if it was refused. Call it when the player opens the activity.
    void retryRefused(ActivityType type);
    bool isRefused(ActivityType type) const { return refused_.contains(type); }
    // Returns a Done that keeps `request` for retryRefused() if it was refused, then calls `done`.
    Done retryLater(ActivityType type, std::function<void()> request, Done done = {});

    void requestSevenDay(Done done = {});
    void takeSevenDay(std::int32_t day, Done done = {});
    void buyVipLvGift(std::int32_t vipLevel, Done done = {});
    void takeLevelGift(std::int32_t level, Done done = {});
    void takeEnergy(Done done = {});
    void takeMonthCard(Done done = {});
    void requestRedEnvelopesHistory(Done done = {});
    void robRedEnvelopes(Done done = {});
    void requestPayTotalAwardHistory(Done done = {});
    struct Star {  // the player chosen with the highest award
        std::int32_t choice = 0;
        std::string name = {};
    };
    void takePayTotalAward(std::int32_t id, const Star& star, Done done = {});

private:
    template <class T>
    static const T* get(const std::optional<T>& value) {
        return value ? &*value : nullptr;
    }
    template <class Request, class F>
    void load(ActivityType type, const Request& request, F apply) {
        const auto retry = [=, this] { load(type, request, apply); };
        ask(request, apply, retryLater(type, retry), {.errorBox = false});
    }
    void requestPayAwards(Done done = {});
    char sevenDayMark(std::size_t day) const { return day < sevenDays_.size() ? sevenDays_[day] : '0'; }
    void setEnergyTakeTime(std::int64_t time);
    void setMonthCard(const wire::BuffMsg& buff);
    void setPayAwards(const wire::PayTotalAwardConfigRspMsg& answer);
    void eachPayAward(auto change);

    std::vector<ActivityType> list_;
    bool isListLoaded_ = false;
    std::map<ActivityType, std::function<void()>> refused_;  // the requests to repeat
    std::optional<std::vector<std::int32_t>> boughtVipGifts_, takenLevelGifts_;
    std::int64_t lastEnergyTakeTime_ = -1, energyArrivedAt_ = -1;
    std::int64_t monthCardEnd_ = 0, monthCardTaken_ = 0;
    std::optional<std::int32_t> robCount_;
    std::vector<RedPacketRecord> envelopes_;
    std::vector<RechargeGiftData> payAwards_;
    std::optional<RechargeGiftData> topPayAward_;
    std::string sevenDays_;
    std::int32_t nowDay_ = 0;
};

}  // namespace korvale
