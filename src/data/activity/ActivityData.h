#pragma once

#include "data/Model.h"
#include "data/activity/ActivityRecords.h"
#include "data/user/ServerClock.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace wire {
class BuffMsg;
}

namespace korvale {

// The activities that are on, and the gifts of those that always are. What runs for some time only is in
// TimedActivities. Lists that the server hasn't told yet are null.
class ActivityData : public Model<ActivityData> {
public:
    ActivityData();

    const std::vector<ActivityType>& activityList() const { return list_; }  // in the server's order
    bool hasActivity(ActivityType type) const;

    // Gifts for levels, of the user and of his VIP rank.
    bool hasVipLvGift() const;  // one that he hasn't bought
    bool hasLevelGift() const;
    const std::vector<std::int32_t>* boughtVipLvGifts() const { return get(boughtVipGifts_); }
    const std::vector<std::int32_t>* takenLevelGifts() const { return get(takenLevelGifts_); }

    // A time in which energy is given away: twice a day, by the clock on the wall.
    struct Span {
        std::int64_t from, until;  // both within it
        bool has(std::int64_t moment) const { return from <= moment && moment <= until; }
    };
    static constexpr std::int32_t energyGift = 50;
    static std::array<Span, 2> drawTimeIntervals(std::int64_t day = ServerClock::time());  // of a moment's day
    std::int64_t lastEnergyTakeTime() const { return lastEnergyTakeTime_; }
    bool canTakeEnergy() const;
    static std::int64_t nextEnergyChange();  // when a span begins or ends

    bool canTakeMonthCard() const;  // once a day as long as it runs
    std::int64_t monthCardEndTimestamp() const { return monthCardEnd_; }

    std::int32_t robCount() const { return robCount_; }
    bool canRob() const;
    const std::vector<RedPacketRecord>& redEnvelopeRecords() const { return envelopes_; }  // the best first

    const std::vector<RechargeGiftData>& payTotalAwards() const { return payAwards_; }
    const RechargeGiftData* money1000Gift() const { return topPayAward_ ? &*topPayAward_ : nullptr; }

    // The gifts of a new club's first seven days, from 0.
    bool canTakeSevenDay(std::size_t day) const { return sevenDayMark(day) == '1'; }
    bool isSevenDayTaken(std::size_t day) const { return sevenDayMark(day) == '2'; }
    bool hasTakeableSevenDay() const { return sevenDays_.find('1') != std::string::npos; }
    bool hasSevenDaysLeft() const;  // that were not taken yet

    void requestActivityList(Done done = {});
    void requestGifts(Done done = {});  // what all the above need; tells when the payments' awards have come

    void requestSevenDay(Done done = {});
    void takeSevenDay(std::int32_t day, Done done = {});
    void buyVipLvGift(std::int32_t vipLevel, Done done = {});
    void takeLevelGift(std::int32_t level, Done done = {});
    void takeEnergy(Done done = {});
    void takeMonthCard(Done done = {});
    void requestRedEnvelopesHistory(Done done = {});
    void robRedEnvelopes(Done done = {});
    void requestPayTotalAwardHistory(Done done = {});
    struct Star {  // who comes with the highest one
        std::int32_t choice = 0;
        std::string name = {};
    };
    void takePayTotalAward(std::int32_t id, const Star& star, Done done = {});

private:
    template <class T>
    static const T* get(const std::optional<T>& value) {
        return value ? &*value : nullptr;
    }
    // Quietly, and again until it comes: gifts whose history isn't known are dark.
    template <class Request, class F>
    void load(const Request& request, F apply) {
        ask(request, apply, retryOnNoAnswer(scope_, [this, request, apply] { load(request, apply); }, {}),
            {.errorBox = false});
    }
    char sevenDayMark(std::size_t day) const { return day < sevenDays_.size() ? sevenDays_[day] : '0'; }
    void setEnergyTakeTime(std::int64_t time);
    void setMonthCard(const wire::BuffMsg& buff);
    void setPayAwards(const wire::PayTotalAwardConfigRspMsg& answer);
    void eachPayAward(auto change);

    std::vector<ActivityType> list_;
    std::optional<std::vector<std::int32_t>> boughtVipGifts_, takenLevelGifts_;
    std::int64_t lastEnergyTakeTime_ = -1;
    std::int64_t monthCardEnd_ = 0, monthCardTaken_ = 0;
    std::int32_t robCount_ = 0;
    std::vector<RedPacketRecord> envelopes_;
    std::vector<RechargeGiftData> payAwards_;
    std::optional<RechargeGiftData> topPayAward_;
    std::string sevenDays_;
};

}  // namespace korvale
