#pragma once

#include "data/Model.h"
#include "data/activity/ActivityRecords.h"

#include <cstdint>
#include <map>
#include <optional>
#include <utility>

namespace korvale {

// The activities that the server runs for some time. Whoever asks, and also when the server tells by itself, the
// answers are kept here; one that is refused leaves what there was.
class TimedActivities : public Model<TimedActivities> {
public:
    TimedActivities();

    // Null until the server has told.
    const ActivityRows* rows(ActivityType type) const;
    const OpenServiceFundInfo* fund() const { return fund_ ? &*fund_ : nullptr; }
    const DialInfo* dial() const { return dial_ ? &*dial_ : nullptr; }
    const LimitTimeMasterInfo* limitTimeMaster() const { return master_ ? &*master_ : nullptr; }
    const OneYuanGiftInfo* oneYuan() const { return oneYuan_ ? &*oneYuan_ : nullptr; }

    void requestAll();
    void refresh();  // what changes while nobody tells

    // The player has looked at the shop or the one-yuan gift: its badge has done its work.
    void markViewed(ActivityType type);

    void getAward(ActivityType type, std::int32_t id, std::int32_t count = 1, Done done = {});
    void buyFund(Done done = {});
    void takeFund(std::int32_t id, Done done = {});
    void buyDial(Done done = {});  // the prize is told by onUpdateDial

private:
    ActivityRows* find(ActivityType type) { return const_cast<ActivityRows*>(std::as_const(*this).rows(type)); }
    template <class Answer>
    void keep(ActivityType type);
    template <class Answer, class Request>
    void load(const Request& request);
    void booked(const wire::ActivityGetAwardRspMsg& answer);

    std::map<ActivityType, ActivityRows> rows_;
    std::optional<OpenServiceFundInfo> fund_;
    std::optional<DialInfo> dial_;
    std::optional<OneYuanGiftInfo> oneYuan_;
    std::optional<LimitTimeMasterInfo> master_;
};

}  // namespace korvale
