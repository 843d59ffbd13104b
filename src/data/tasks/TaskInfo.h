#pragma once

#include "data/Goods.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace wire {
class DayMissionExchangeMsg;
class MissionMsg;
}  // namespace wire

namespace korvale {

struct TaskInfo {
    enum Type : std::int32_t { TYPE_TASKSCORE = 1, TYPE_DAILY, TYPE_ACHIEVE, TYPE_UNION, TYPE_MAIN };

    TaskInfo(const wire::MissionMsg& message, Type type);

    std::int32_t id;
    Type type;                         // the list that it belongs to
    std::int32_t parentType, sonType;  // what it counts
    std::string name, desc;
    std::int32_t currStep, maxStep;
    bool isOpen;
    std::vector<GoodsInfo> rewards;

    bool isComplete() const { return currStep >= maxStep; }
    std::uint32_t scoreReward() const;  // points of the day's score among its rewards
};
using TaskPtr = std::shared_ptr<TaskInfo>;

// A gift for the day's score.
struct TaskScoreRewardInfo {
    enum Status : std::int32_t { NotReached = -1, CanTake, Taken };

    explicit TaskScoreRewardInfo(const wire::DayMissionExchangeMsg& message);

    std::int32_t id;
    std::int32_t scoreStep;  // points that it asks for
    std::int32_t isTake;     // a Status
    std::vector<GoodsInfo> rewards;
};

}  // namespace korvale
