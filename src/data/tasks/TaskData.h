#pragma once

#include "data/Model.h"
#include "data/PausableQueue.h"
#include "data/tasks/TaskInfo.h"

#include "shop.pb.h"

#include <cstdint>
#include <map>
#include <vector>

namespace korvale {

// The player's tasks, and the gifts for the day's score.
class TaskData : public Model<TaskData> {
public:
    TaskData();

    bool isInitialized() const { return loaded_; }  // whether the tasks are loaded
    const std::vector<TaskPtr>& tasks(TaskInfo::Type type) const;
    const std::vector<TaskScoreRewardInfo>& scoreRewards() const { return gifts_; }
    TaskPtr findTask(TaskInfo::Type type, std::int32_t id) const;

    static std::int32_t score();  // today's points
    static TaskScoreRewardInfo::Status statusOf(const TaskScoreRewardInfo& gift);

    bool hasReward(TaskInfo::Type type) const;  // whether a task is complete or, for daily ones, a gift is ready
    bool hasDailyReward() const { return hasReward(TaskInfo::TYPE_DAILY); }
    bool hasAchieveReward() const { return hasReward(TaskInfo::TYPE_ACHIEVE); }
    bool hasUnionReward() const { return hasReward(TaskInfo::TYPE_UNION); }
    bool hasMainReward() const { return hasReward(TaskInfo::TYPE_MAIN); }

    void load(Done done = {});
    void takeReward(const TaskPtr& task, Done done = {});
    void takeScoreReward(std::int32_t giftId, Done done = {});
    void takeMainRewards(std::vector<std::int32_t> ids, Done done = {});

    // Pauses the progress of tasks during a match or a celebration, so that completed tasks are reported afterwards.
    // Null if there is no TaskData.
    using Hold = PausableQueue<wire::MissionNowStepRspMsg>::Hold;
    [[nodiscard]] static Hold hold() { return exists() ? instance().steps_.hold() : nullptr; }
    static bool isHeld() { return exists() && instance().steps_.isHeld(); }

private:
    std::vector<TaskPtr>& list(TaskInfo::Type type) { return lists_[type]; }
    void setTasks(const wire::MissionRspMsg& answer);
    void setStep(const wire::MissionNowStepRspMsg& step);
    void setOpen(const wire::MissionOpenRspMsg& push);
    void taken(const TaskPtr& task, const wire::MissionFinishRspMsg& answer);
    void replaceMainTask(std::int32_t id, const wire::MissionMsg& successor);

    bool loaded_ = false;
    std::map<TaskInfo::Type, std::vector<TaskPtr>> lists_;
    std::vector<TaskScoreRewardInfo> gifts_;
    PausableQueue<wire::MissionNowStepRspMsg> steps_{[this](const wire::MissionNowStepRspMsg& step) { setStep(step); }};
};

}  // namespace korvale
