/*
 * Keeps a list of the tasks of one type next to the details of the selected one. Updates pass from
 * refresh() to showDetail() and on to showTask(), which derived panels extend with their own
 * details. The button's look is worked out from the task, the player's level and the open
 * functions, while act() decides at the tap what it does. The notifier connections live in shown_,
 * from show() to hide().
 */
#include "modules/task/TaskListPanel.h"

#include "data/GameDefine.h"
#include "data/Notifiers.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserData.h"
#include "ui/util/SystemOpenUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// The state of the button below a task. An unusable button explains why when it is tapped.
struct Action {
    std::string label;
    bool enabled, usable;
};
Action actionOf(const TaskInfo* task) {
    if (!task) return {"去完成", false, false};
    // Completion is tested before the level and the function, so a reward stays within reach even
    // if the screen for its task is locked.
    if (task->isComplete()) return {"领取奖励", true, true};
    if (task->type == TaskInfo::TYPE_ACHIEVE) return {"未完成", false, false};
    const std::string_view function = GameDefine::taskFunction(task->parentType);
    const std::int32_t level = ModuleOpenConfig::instance().getOpenLevel(function);
    // With a required level of 30, a player at 28 reads "30级解锁" on a button that still reacts to
    // taps; from 30 on the function alone decides.
    if (UserData::instance().userInfo.lv() < level) return {fmt::format("{}级解锁", level), true, false};
    return {"去完成", true, isFunctionOpen(function)};
}

}  // namespace

TaskListPanel::TaskListPanel(Skin skin, TaskInfo::Type type, std::string_view returnModule, const char* rowSkin)
    : BaseView(std::move(skin)),
      type_(type),
      returnModule_(returnModule),
      tasks_(clip("listHolder"), {.padding = 4, .align = ListOptions::Align::Left}, rowSkin,
             [](TaskRow& row, const TaskPtr& task, ListRowState place) { row.show(*task, place); }),
      rewards_(clip("detailHolder/rewardList"), 1,
               type == TaskInfo::TYPE_UNION ? GoodsStrip::Align::Centre : GoodsStrip::Align::Left) {
    setVisible(false);
    tasks_.clicked.connect(scope_, [this](int) { showDetail(); });
    btn_.clicked.connect(scope_, [this] { act(); });
}

void TaskListPanel::show() {
    setVisible(true);
    // The notifiers report tasks of every type, and those of other lists must not cause a redraw
    // here.
    const auto changed = [this](const TaskPtr& task) {
        if (task->type == type_) refresh();
    };
    TaskNotifier& notifier = TaskNotifier::e();
    notifier.onTakeTaskReward.connect(shown_, changed);
    notifier.onUpdateTaskStep.connect(shown_, changed);
    notifier.onAddTask.connect(shown_, changed);
    notifier.onGetTaskInitData.connect(shown_, [this] { refresh(); });
    // A new level can unlock the button, while the list itself stays the same, so redrawing the
    // details is enough.
    UserNotifier::e().onUserLvUpgrade.connect(shown_, [this](std::int32_t) { showDetail(); });
    refresh();
    // Comes after refresh(), which fills the list that is searched here. A complete task thus
    // replaces the earlier selection at each opening.
    showFirstComplete();
    if (!TaskData::instance().isInitialized()) TaskData::instance().load();
}

void TaskListPanel::hide() {
    shown_.end();
    setVisible(false);
}

void TaskListPanel::refresh() {
    // Until the data is loaded, the list is left untouched.
    if (TaskData::instance().isInitialized()) tasks_.update(TaskData::instance().tasks(type_));
    // An existing selection is kept; the first task is chosen when there is none.
    if (tasks_.selectedIndex() < 0 && tasks_.count() > 0) tasks_.selectIndex(0);
    showDetail();
}

// Selects the first complete task and scrolls to it.
void TaskListPanel::showFirstComplete() {
    const auto complete = std::ranges::find_if(tasks_.data(), &TaskInfo::isComplete,
                                               [](const TaskPtr& task) -> const TaskInfo& { return *task; });
    if (complete == tasks_.data().end()) return;
    tasks_.select((*complete)->id);
    showDetail();
}

void TaskListPanel::showDetail() {
    const TaskPtr* chosen = tasks_.selected();
    showTask(chosen ? chosen->get() : nullptr);
}

void TaskListPanel::showTask(const TaskInfo* task) {
    // The skin may lack either field, so each is looked up and skipped if it is missing.
    for (const auto& [field, words] :
         {std::pair{"titleTxt", task ? task->name : "-"}, {"descTxt", task ? task->desc : "-"}})
        if (auto* line = detail_.find<rt::TextField>(field)) line->setText(words);
    const Action action = actionOf(task);
    btn_.setLabel(action.label);
    btn_.setEnabled(action.enabled);
    btn_.setUsable(action.usable);
    rewards_.show(task ? task->rewards : std::vector<GoodsInfo>());
}

void TaskListPanel::act() {
    const TaskPtr* chosen = tasks_.selected();
    if (!chosen) return;
    // `chosen` points into the list, whose entries an update may replace, so the task is held by a
    // copy of its pointer.
    const TaskPtr task = *chosen;
    if (task->isComplete())
        return TaskData::instance().takeReward(task, rt::bound(shown_, [this](Outcome outcome) {
                                                   // Moves on to the next reward that can be taken.
                                                   // After a failure the selection stays, so the player
                                                   // can try again.
                                                   if (outcome.succeeded()) showFirstComplete();
                                               }));
    // Kinds of task without a function have no screen to open, and the tap does nothing.
    if (const std::string_view function = GameDefine::taskFunction(task->parentType); !function.empty())
        SystemOpenUtil::openModule(function, returnModule_);
}

}  // namespace korvale
