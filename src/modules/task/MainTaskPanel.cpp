#include "modules/task/MainTaskPanel.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/tables/user/MissionConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/OpenFunctions.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/ItemTips.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {

namespace {

// The screens on which a kind of task is done.
constexpr std::pair<std::int32_t, std::string_view> screens[] = {
    {TaskInfo::Career, ModuleIds::CopyModule},    {TaskInfo::Sponsor, ModuleIds::PVPModule},
    {TaskInfo::Recruit, ModuleIds::ScoutModule},  {TaskInfo::Train, ModuleIds::LineupModule},
    {TaskInfo::ClubWork, ModuleIds::UnionModule}, {TaskInfo::Befriend, ModuleIds::FriendModule}};

std::int32_t placeOf(const TaskPtr& task) {
    const MissionVo* row = MissionConfig::instance().getMission(task->id);
    return row ? row->place : 0;
}

}  // namespace

MainTaskItemView::MainTaskItemView(Skin skin)
    : BaseView(std::move(skin)),
      rewards_(
          clip("rewardList"), {.colNum = 2, .padding = 4, .selectable = false, .showScrollBar = false},
          [] {
              auto cell = std::make_unique<ItemCell>();
              cell->content().setScale(0.9f);
              cell->setSize();
              return cell;
          },
          showAward) {
    mcGet_.clicked.connect(scope_, [this] { TaskData::instance().takeReward(task_); });
    mcGoto_.clicked.connect(scope_, [this] { go(); });
    rewards_.clicked.connect(
        scope_, [this](int i) { ItemTips::show(rewards_[i].srcID, {.count = std::int32_t(rewards_[i].num)}); });
}

void MainTaskItemView::show(const TaskPtr& task) {
    task_ = task;
    const MissionVo* row = MissionConfig::instance().getMission(task->id);
    const bool complete = task->isComplete();
    const bool locked = !complete && (!task->isOpen || (row && row->childType == TaskInfo::JourneyWins));
    for (const char* mark : {"mcGet", "mcTipsMark", "mcFinish"}) part(mark).setVisible(complete);
    part("mcLock").setVisible(locked);
    part("mcGoto").setVisible(!complete && !locked);
    text("txtTitle").setMarkup(row ? row->name : task->name);
    text("txtYaoqiu").setMarkup(row ? row->desc : task->desc);
    text("mcLock/txtContent").setMarkup(row ? row->conditionDesc : "");
    rewards_.setData(task->rewards);
}

void MainTaskItemView::go() {
    const MissionVo* row = MissionConfig::instance().getMission(task_->id);
    const auto screen = std::ranges::find(screens, row ? row->parentType : 0, [](const auto& s) { return s.first; });
    if (screen != std::end(screens)) ModuleManager::instance().leaveWith(ModuleIds::TaskModule, screen->second, {});
}

MainTaskPanel::MainTaskPanel(Skin skin) : BaseView(std::move(skin)) {
    setVisible(false);
    while (rt::Clip* item = find(fmt::format("mcItem{}", items_.size())))
        items_.push_back(std::make_unique<MainTaskItemView>(Skin(*item)));
    mcAllGet_.clicked.connect(scope_, [this] { takeAll(); });
}

void MainTaskPanel::show() {
    setVisible(true);
    TaskNotifier& news = TaskNotifier::e();
    for (auto* changed : {&news.onTaskUpdates, &news.onGetTaskInitData})
        changed->connect(shown_, [this] { refresh(); });
    for (auto* changed : {&news.onTakeTaskReward, &news.onUpdateTaskStep, &news.onAddTask})
        changed->connect(shown_, [this](const TaskPtr&) { refresh(); });
    refresh();
}

void MainTaskPanel::hide() {
    shown_.end();
    setVisible(false);
}

void MainTaskPanel::refresh() {
    std::vector<TaskPtr> tasks = TaskData::instance().tasks(TaskInfo::TYPE_MAIN);
    std::ranges::stable_sort(tasks, std::greater{}, placeOf);
    takeable_.clear();
    for (std::size_t i = 0; i < items_.size(); ++i) {
        items_[i]->setVisible(i < tasks.size());
        if (i >= tasks.size()) continue;
        items_[i]->show(tasks[i]);
        if (tasks[i]->isComplete()) takeable_.push_back(tasks[i]->id);
    }
    const bool offered = isFunctionOpen(functions::takeAllMainTasks);
    part("mcAllGet").setVisible(offered && !takeable_.empty());
    part("mcUnAllGet").setVisible(offered && takeable_.empty());
}

void MainTaskPanel::takeAll() {
    TaskData::instance().takeMainRewards(takeable_, rt::bound(shown_, [this](std::int32_t) { refresh(); }));
}

}  // namespace korvale
