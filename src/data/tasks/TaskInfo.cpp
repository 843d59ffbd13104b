/*
 * Builds tasks and score gifts from the server's messages and derives the values shown for them.
 * All fields are copied at construction, so the message needn't outlive it; currStep and isOpen
 * are updated later by TaskData.
 */
#include "data/tasks/TaskInfo.h"

#include "shop.pb.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

TaskInfo::TaskInfo(const wire::MissionMsg& message, Type type)
    : id(message.id()),
      type(type),
      parentType(message.parent_type()),
      sonType(message.son_type()),
      name(message.name()),
      desc(message.has_describe() ? message.describe() : "无描述"),
      currStep(message.now_step()),
      maxStep(message.finish_count()),
      isOpen(message.is_open()),
      rewards(readGoods(message.obtain())) {}

std::string TaskInfo::progress() const {
    // The step can exceed the maximum: 7 of 5 is shown as "5/5".
    return fmt::format("{}/{}", std::min(currStep, maxStep), maxStep);
}

std::uint32_t TaskInfo::scoreReward() const {
    // The contribution from a club task also counts as the club's experience.
    const std::int32_t points = type == TYPE_UNION ? goods::UnionContribution : goods::TaskScore;
    // Takes the first reward with the matching goods id; without one, the task gives 0 points.
    const auto score = std::ranges::find(rewards, points, &GoodsInfo::srcID);
    return score == rewards.end() ? 0 : score->num;
}

TaskScoreRewardInfo::TaskScoreRewardInfo(const wire::DayMissionExchangeMsg& message)
    : id(message.id()),
      scoreStep(message.finish_target()),
      isTake(message.is_take()),
      rewards(readGoods(message.obtain())) {}

}  // namespace korvale
