#include "modules/task/TaskListPanel.h"

#include "data/GameDefine.h"
#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/tasks/TaskData.h"
#include "ui/util/SystemOpenUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

void fillRow(BaseView& row, const TaskPtr& task, ListRowState place) {
    row.text("nameTxt").setText(task->name);
    row.text("stepTxt").setText("进度:" + task->progress());
    const std::uint32_t score = task->scoreReward();
    const char* label = task->type == TaskInfo::TYPE_UNION ? "联盟经验" : "积分";
    row.text("scoreTxt").setText(score > 0 ? fmt::format("{}:{}", label, score) : "");
    row.part("completeMark").setVisible(task->isComplete());
    row.part("selectMark").setVisible(place.selected);
    row.part("bg").setVisible(place.index % 2 == 1 && !place.selected);
    const bool onPaper = place.selected || task->type == TaskInfo::TYPE_UNION;
    for (const char* field : {"nameTxt", "stepTxt", "scoreTxt"})
        row.text(field).setTextColour(onPaper ? themeColour("night") : themeColour("text2"));
}

// The state of the button below a task.
struct Action {
    const char* label;
    bool enabled;
};
Action actionOf(const TaskInfo* task) {
    if (!task) return {"去完成", false};
    if (task->isComplete()) return {"领取奖励", true};
    return task->type == TaskInfo::TYPE_ACHIEVE ? Action{"未完成", false} : Action{"去完成", true};
}

}  // namespace

TaskListPanel::TaskListPanel(Skin skin, TaskInfo::Type type, std::string_view returnModule, const char* rowSkin)
    : BaseView(std::move(skin)),
      type_(type),
      returnModule_(returnModule),
      tasks_(clip("listHolder"), {.padding = 4, .align = ListOptions::Align::Left}, rowSkin, fillRow),
      rewards_(clip("detailHolder/rewardList"), 1,
               type == TaskInfo::TYPE_UNION ? GoodsStrip::Align::Centre : GoodsStrip::Align::Left) {
    setVisible(false);
    tasks_.clicked.connect(scope_, [this](int) { showDetail(); });
    btn_.clicked.connect(scope_, [this] { act(); });
}

void TaskListPanel::show() {
    setVisible(true);
    const auto changed = [this](const TaskPtr& task) {
        if (task->type == type_) refresh();
    };
    TaskNotifier& notifier = TaskNotifier::e();
    notifier.onTakeTaskReward.connect(shown_, changed);
    notifier.onUpdateTaskStep.connect(shown_, changed);
    notifier.onAddTask.connect(shown_, changed);
    notifier.onGetTaskInitData.connect(shown_, [this] { refresh(); });
    refresh();
    showFirstComplete();
    if (!TaskData::instance().isInitialized()) TaskData::instance().load();
}

void TaskListPanel::hide() {
    shown_.end();
    setVisible(false);
}

void TaskListPanel::refresh() {
    if (TaskData::instance().isInitialized()) tasks_.update(TaskData::instance().tasks(type_));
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
    const TaskInfo* task = chosen ? chosen->get() : nullptr;
    for (const auto& [field, words] :
         {std::pair{"titleTxt", task ? task->name : "-"}, {"descTxt", task ? task->desc : "-"}})
        if (auto* line = detail_.find<rt::TextField>(field)) line->setText(words);
    const Action action = actionOf(task);
    btn_.setLabel(action.label);
    btn_.setEnabled(action.enabled);
    rewards_.show(task ? task->rewards : std::vector<GoodsInfo>());
}

void TaskListPanel::act() {
    const TaskPtr* chosen = tasks_.selected();
    if (!chosen) return;
    const TaskPtr task = *chosen;
    if (task->isComplete())
        return TaskData::instance().takeReward(task, rt::bound(shown_, [this](Outcome outcome) {
                                                   if (outcome.succeeded()) showFirstComplete();
                                               }));
    if (const std::string_view function = GameDefine::taskFunction(task->parentType); !function.empty())
        SystemOpenUtil::openModule(function, returnModule_);
}

}  // namespace korvale
