/*
 * Keeps the player's tasks in one list per type and the gifts for the daily score, and updates
 * them from the server's answers and pushes. load() fetches everything through setTasks;
 * afterwards, pushes change single tasks, and rewards that are taken remove or replace them.
 * Progress goes through the queue steps_, which can be held, and reaches setStep from there,
 * whereas the opening of a main task applies at once. The day's score itself lies in the prop bag.
 * Data is changed before the matching announcement, so that listeners read the new state.
 */
#include "data/tasks/TaskData.h"

#include "data/AnalyticsEventId.h"
#include "data/Entries.h"
#include "data/GameDefine.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "data/user/OpenFunctions.h"

#include <algorithm>

namespace korvale {
namespace {

std::vector<TaskPtr> readTasks(const auto& missions, TaskInfo::Type type) {
    std::vector<TaskPtr> tasks;
    for (const wire::MissionMsg& mission : missions) tasks.push_back(std::make_shared<TaskInfo>(mission, type));
    return tasks;
}

// A task whose parentType has no function counts as open.
bool isClosed(const TaskPtr& task) {
    const std::string_view function = GameDefine::taskFunction(task->parentType);
    return !function.empty() && !isFunctionOpen(function);
}

}  // namespace

TaskData::TaskData() {
    net().on<wire::MissionNowStepRspMsg>(scope_, [this](const wire::MissionNowStepRspMsg& push) {
        // Progress that comes before the first load is dropped: there are no tasks to apply it to
        // yet, and the answer to the load carries each task's current step.
        if (loaded_) steps_.add(push);
    });
    net().on<wire::MissionOpenRspMsg>(scope_, [this](const wire::MissionOpenRspMsg& push) { setOpen(push); });
}

const std::vector<TaskPtr>& TaskData::tasks(TaskInfo::Type type) const {
    // Lets a type without a list return a reference, without adding an entry to the map as list()
    // would.
    static const std::vector<TaskPtr> none;
    const auto at = lists_.find(type);
    return at == lists_.end() ? none : at->second;
}

TaskPtr TaskData::findTask(TaskInfo::Type type, std::int32_t id) const {
    const auto& list = tasks(type);
    const auto at = std::ranges::find(list, id, &TaskInfo::id);
    return at == list.end() ? nullptr : *at;
}

std::int32_t TaskData::score() {
    return std::int32_t(BagData::instance().propBag.getItemNum(goods::TaskScore));
}

TaskScoreRewardInfo::Status TaskData::statusOf(const TaskScoreRewardInfo& gift) {
    // Taken is tested first, as the score still reaches the step after the gift was taken.
    if (gift.isTake == TaskScoreRewardInfo::Taken) return TaskScoreRewardInfo::Taken;
    return score() >= gift.scoreStep ? TaskScoreRewardInfo::CanTake : TaskScoreRewardInfo::NotReached;
}

bool TaskData::hasReward(TaskInfo::Type type) const {
    return std::ranges::any_of(tasks(type), &TaskInfo::isComplete) ||
           (type == TaskInfo::TYPE_DAILY &&
            std::ranges::any_of(gifts_, [](auto& gift) { return statusOf(gift) == TaskScoreRewardInfo::CanTake; }));
}

void TaskData::load(Done done) {
    // Refusals are only logged, since the error box is turned off for this request. The caller's
    // `done` is optional and gets the outcome in either case.
    const auto ended = [done = std::move(done)](Outcome outcome) {
        if (outcome.isRefusal()) rt::logWarning("任务列表拉取失败 errCode:{}", outcome.errCode());
        if (done) done(outcome);
    };
    ask(wire::MissionReqMsg(), [this](const wire::MissionRspMsg& answer) { setTasks(answer); }, ended,
        {.errorBox = false});
}

void TaskData::setTasks(const wire::MissionRspMsg& answer) {
    lists_ = {{TaskInfo::TYPE_DAILY, readTasks(answer.day_mission(), TaskInfo::TYPE_DAILY)},
              {TaskInfo::TYPE_ACHIEVE, readTasks(answer.achieve_mission(), TaskInfo::TYPE_ACHIEVE)},
              {TaskInfo::TYPE_UNION, readTasks(answer.club_mission(), TaskInfo::TYPE_UNION)},
              {TaskInfo::TYPE_MAIN, readTasks(answer.main_mission(), TaskInfo::TYPE_MAIN)}};
    // Moves daily tasks of closed functions to the end, keeping the server's order within both
    // groups: open A, closed B, open C becomes A, C, B.
    std::ranges::stable_partition(list(TaskInfo::TYPE_DAILY), std::not_fn(isClosed));
    gifts_ = readAll<TaskScoreRewardInfo>(answer.day_mission_exchange());
    loaded_ = true;
    // The lower bound of 0 must come before the cast, which would turn -1 into 4294967295 points.
    BagData::instance().propBag.setItemNum(goods::TaskScore, std::uint32_t(std::max(answer.day_mission_score(), 0)));
    announce(TaskNotifier::e().onGetTaskInitData);
}

void TaskData::setStep(const wire::MissionNowStepRspMsg& step) {
    // An unknown type or id finds no task, and the push is ignored.
    const TaskPtr task = findTask(TaskInfo::Type(step.type()), step.id());
    if (!task) return;
    // Remembers the state before the change, so that completion is announced only when the task
    // crosses its maximum. With maxStep 3, a step from 2 to 3 announces it, while a further one
    // from 3 to 4 only updates the progress.
    const bool before = task->isComplete();
    task->currStep = step.now_step();
    const bool completed = !before && task->isComplete();
    announce(TaskNotifier::e().onUpdateTaskStep, task);
    if (completed) announce(TaskNotifier::e().onTaskComplete, task);
}

void TaskData::setOpen(const wire::MissionOpenRspMsg& push) {
    if (push.type() != TaskInfo::TYPE_MAIN) return;
    const TaskPtr task = findTask(TaskInfo::TYPE_MAIN, push.id());
    if (!task) return;
    task->isOpen = push.open();
    announce(TaskNotifier::e().onUpdateTaskStep, task);
}

void TaskData::takeReward(const TaskPtr& task, Done done) {
    UsageNotifier::e().onTaskComplete.emit(task->name);
    wire::MissionFinishReqMsg request;
    request.set_id(task->id);
    request.set_type(task->type);
    // The handler holds its own TaskPtr, which keeps the task alive for the announcement in
    // taken() after its list has dropped it.
    ask(
        request, [this, task](const wire::MissionFinishRspMsg& answer) { taken(task, answer); }, std::move(done));
}

// A main task's successor takes over its place in the list. In the other cases the finished task
// is erased, and the successor of an achievement is appended later as a new task.
void TaskData::taken(const TaskPtr& task, const wire::MissionFinishRspMsg& answer) {
    const bool hasSuccessor = answer.has_achieve_mission();
    if (hasSuccessor && task->type == TaskInfo::TYPE_MAIN)
        replaceMainTask(task->id, answer.achieve_mission());
    else
        std::erase_if(list(task->type), [&](const TaskPtr& each) { return each->id == task->id; });
    announce(TaskNotifier::e().onTakeTaskReward, task);
    // The new achievement is added only after the old one was announced as taken, so listeners see
    // the removal and the addition as two separate steps.
    if (hasSuccessor && task->type == TaskInfo::TYPE_ACHIEVE) {
        auto& achievements = list(TaskInfo::TYPE_ACHIEVE);
        achievements.push_back(std::make_shared<TaskInfo>(answer.achieve_mission(), TaskInfo::TYPE_ACHIEVE));
        announce(TaskNotifier::e().onAddTask, achievements.back());
    }
    if (hasSuccessor)
        UsageNotifier::e().onTaskBegin.emit(answer.achieve_mission().name(), task->type == TaskInfo::TYPE_MAIN
                                                                                 ? AnalyticsTaskType::TASK_MAIN
                                                                                 : AnalyticsTaskType::TASK_ACHIEVEMENT);
}

void TaskData::takeScoreReward(std::int32_t giftId, Done done) {
    wire::MissionFinishReqMsg request;
    request.set_id(giftId);
    // TYPE_TASKSCORE marks the id as that of a gift; setTasks fills no task list for this type.
    request.set_type(TaskInfo::TYPE_TASKSCORE);
    ask(
        request,
        [this, giftId](const wire::MissionFinishRspMsg&) {
            // Searches by id when the answer arrives, because a load in the meantime may have
            // replaced the gifts.
            for (TaskScoreRewardInfo& gift : gifts_)
                if (gift.id == giftId) gift.isTake = TaskScoreRewardInfo::Taken;
            announce(TaskNotifier::e().onTaskScoreReward);
        },
        std::move(done));
}

void TaskData::takeMainRewards(std::vector<std::int32_t> ids, Done done) {
    wire::OneKeyFinishReqMsg request;
    request.mutable_id()->Assign(ids.begin(), ids.end());
    ask(
        request,
        [this, ids](const wire::OneKeyFinishRspMsg& answer) {
            // The answer has one successor for each task, in the order of the ids.
            const auto successors = std::size_t(answer.missions_size());
            // Stops at the shorter of the two lists. With three ids and two successors, the first
            // two tasks are replaced, and the third stays until the load below brings the lists up
            // to date.
            for (std::size_t i = 0; i < std::min(ids.size(), successors); ++i)
                replaceMainTask(ids[i], answer.missions(int(i)));
            if (successors < ids.size()) load();
            announce(TaskNotifier::e().onTaskUpdates);
        },
        std::move(done));
}

// Puts a new TaskInfo into the slot instead of changing the old one, so whoever still holds the
// old TaskPtr keeps the finished task. Does nothing if the id is no longer in the list.
void TaskData::replaceMainTask(std::int32_t id, const wire::MissionMsg& successor) {
    auto& tasks = list(TaskInfo::TYPE_MAIN);
    const auto place = std::ranges::find(tasks, id, &TaskInfo::id);
    if (place != tasks.end()) *place = std::make_shared<TaskInfo>(successor, TaskInfo::TYPE_MAIN);
}

}  // namespace korvale
