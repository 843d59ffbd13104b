#pragma once

#include "data/Model.h"
#include "data/activity/ActivityRecords.h"

#include <cstdint>
#include <map>
#include <optional>
#include <utility>

namespace korvale {

// The activities that run for a limited time. Answers are kept whether they were requested here, elsewhere or not at
// all; a refusal keeps the old data.
class TimedActivities : public Model<TimedActivities> {
public:
    TimedActivities();

    // Null until loaded.
    const ActivityRows* rows(ActivityType type) const;
    const OpenServiceFundInfo* fund() const { return fund_ ? &*fund_ : nullptr; }
    const DialInfo* dial() const { return dial_ ? &*dial_ : nullptr; }
    const LimitTimeMasterInfo* limitTimeMaster() const { return master_ ? &*master_ : nullptr; }
    const OneYuanGiftInfo* oneYuan() const { return oneYuan_ ? &*oneYuan_ : nullptr; }

    void requestAll();
    void refresh();  // requests the data that changes without a push

    // Hides the badge of the shop or of the one-yuan gift, because the player has seen it.
    void markViewed(ActivityType type);

    void getAward(ActivityType type, std::int32_t id, std::int32_t count = 1, Done done = {});
    void buyFund(Done done = {});
    void takeFund(std::int32_t id, Done done = {});
    void buyDial(Done done = {});  // onUpdateDial reports the prize

private:
    ActivityRows* find(ActivityType type) { return const_cast<ActivityRows*>(std::as_const(*this).rows(type)); }
    template <class Answer>
    void keep(ActivityType type);
    template <class Answer, class Request>
    void load(ActivityType type, const Request& request, bool isRetry = false);
    void applyAward(const wire::ActivityGetAwardRspMsg& answer);

    std::int64_t requestedOn_ = 0;  // the day of the last requestAll()
    std::map<ActivityType, ActivityRows> rows_;
    std::optional<OpenServiceFundInfo> fund_;
    std::optional<DialInfo> dial_;
    std::optional<OneYuanGiftInfo> oneYuan_;
    std::optional<LimitTimeMasterInfo> master_;
};

}  // namespace korvale
