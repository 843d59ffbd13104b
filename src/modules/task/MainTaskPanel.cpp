/*
 * Shows the foremost main tasks in the rows that the skin provides. Each notification while the
 * page is shown rebuilds the rows from a freshly sorted copy of the tasks and collects the ids
 * that the button for taking everything will send. A row remembers its task, so that its buttons
 * can take the reward or leave for the screen where the task is fulfilled. Names and descriptions
 * come from the mission table, with the task's own as a fallback.
 */
#include "modules/task/MainTaskPanel.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/tables/user/MissionConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/OpenFunctions.h"
#include "modules/task/TaskRow.h"
#include "runtime/text/TextField.h"
#include "ui/control/TextFieldTool.h"
#include "ui/module/ModuleManager.h"
#include "ui/util/SystemOpenUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// The screen to open for each kind of task.
constexpr std::pair<std::int32_t, std::string_view> screens[] = {
    {TaskInfo::Career, ModuleIds::CopyModule},    {TaskInfo::Sponsor, ModuleIds::PVPModule},
    {TaskInfo::Recruit, ModuleIds::ScoutModule},  {TaskInfo::Train, ModuleIds::LineupModule},
    {TaskInfo::ClubWork, ModuleIds::UnionModule}, {TaskInfo::Befriend, ModuleIds::FriendModule}};

// The tab of the copies or of the matches against managers on which a task is fulfilled.
std::int32_t tabFor(std::int32_t condition) {
    // Conditions without a case of their own open the first tab, 0.
    switch (condition) {
        case TaskInfo::EliteWins:
        case TaskInfo::LadderWins:
            return 1;
        case TaskInfo::KingWins:
            return 2;
        case TaskInfo::PeakWins:
            return 3;
        default:
            return 0;
    }
}

// A task without a table row counts as place 0, which puts it behind those with a positive place,
// as refresh() sorts downwards.
std::int32_t placeOf(const TaskPtr& task) {
    const MissionVo* row = MissionConfig::instance().getMission(task->id);
    return row ? row->place : 0;
}

}  // namespace

MainTaskItemView::MainTaskItemView(Skin skin)
    : BaseView(std::move(skin)),
      rewards_{GoodsStrip(clip("rewardList0"), 0.89f, GoodsStrip::Align::Centre),
               GoodsStrip(clip("rewardList1"), 0.89f, GoodsStrip::Align::Centre)} {
    // Both buttons do the same and differ in looks alone. The handler reads task_ at the tap, so
    // it takes the task shown last.
    for (HButton* get : {&mcGet_, &mcGetFirst_})
        get->clicked.connect(scope_, [this] { TaskData::instance().takeReward(task_); });
    mcGoto_.clicked.connect(scope_, [this] { go(); });
}

void MainTaskItemView::show(const TaskPtr& task, bool isFirst) {
    task_ = task;
    const MissionVo* row = MissionConfig::instance().getMission(task->id);
    const bool complete = task->isComplete();
    // An open JourneyWins task also shows the lock until it is complete, so it has no button that
    // leads to a screen.
    const bool locked = !complete && (!task->isOpen || (row && row->childType == TaskInfo::JourneyWins));
    for (const char* mark : {"mcFinish", "mcTick"}) part(mark).setVisible(complete);
    // Of the two take buttons, the lock and the go button, exactly one is visible: a complete task
    // has a take button, and any other has the lock or the go button.
    mcGetFirst_.setVisible(complete && isFirst);
    mcGet_.setVisible(complete && !isFirst);
    part("mcLock").setVisible(locked);
    part("mcGoto").setVisible(!complete && !locked);
    text("txtTitle").setMarkup(row ? row->name : task->name);
    text("txtYaoqiu").setMarkup(row ? row->desc : task->desc);
    text("mcLock/txtContent").setMarkup(row ? row->conditionDesc : "");
    const int sign = row ? row->childType : 0;
    // JourneyWins has its picture on the last frame; for other kinds the child type is itself the
    // frame number.
    clip("sign").gotoAndStop(sign == TaskInfo::JourneyWins ? clip("sign").totalFrames() : sign);
    showStep(complete);
    // The first strip holds up to two rewards and the second the rest: five split into 2 and 3,
    // one into 1 and 0. The minimum keeps the iterator from passing the end.
    const auto half = task->rewards.begin() + std::min<std::ptrdiff_t>(2, std::ssize(task->rewards));
    rewards_[0].show({task->rewards.begin(), half});
    rewards_[1].show({half, task->rewards.end()});
}

// Shows the progress as a ring and a number. The number is centred together with the description.
void MainTaskItemView::showStep(bool isComplete) {
    constexpr float radius = 40, oneLine = 27, room = 60;
    rt::Shape& ring = shape("ring");
    drawTaskRing(ring, *task_, radius);
    rt::TextField &about = text("txtYaoqiu"), &step = text("stepTxt");
    step.setText(task_->progress());
    step.setTextColour(isComplete ? themeColour("hi") : themeColour("text"));
    TextFieldTool::fitLetters(about, oneLine, {{20, 26}, {18, 23}});
    // A description that is still taller than one line after the first fitting gets more height
    // and a third, smaller size to choose from.
    if (about.textHeight() > oneLine) TextFieldTool::fitLetters(about, room, {{20, 26}, {18, 23}, {16, 20}});
    // The ring is drawn around its own origin, so its y is the centre. With the ring at 50, a
    // description 26 high and a number 20 high, the description starts at 27 and the number at 53,
    // and the block ends at 73.
    about.setY(ring.y() - (about.textHeight() + step.height()) / 2);
    step.setY(about.y() + about.textHeight());
}

void MainTaskItemView::go() {
    const MissionVo* row = MissionConfig::instance().getMission(task_->id);
    // A task without a table row is searched as kind 0. The code after the check uses the row, so
    // the list of screens must not get an entry for 0.
    const auto screen = std::ranges::find(screens, row ? row->parentType : 0, [](const auto& s) { return s.first; });
    if (screen == std::end(screens)) return;
    const bool hasTabs = row->parentType == TaskInfo::Career || row->parentType == TaskInfo::Sponsor;
    ModuleManager::instance().leaveWith(ModuleIds::TaskModule, screen->second,
                                        hasTabs ? std::any(SystemOpenData{tabFor(row->childType), {}}) : std::any());
}

MainTaskPanel::MainTaskPanel(Skin skin) : BaseView(std::move(skin)) {
    setVisible(false);
    // The rows are numbered from 0 and the search stops at the first gap. They are held by pointer
    // because their click handlers capture their address, which must not change as the vector
    // grows.
    while (rt::Clip* item = find(fmt::format("mcItem{}", items_.size())))
        items_.push_back(std::make_unique<MainTaskItemView>(Skin(*item)));
    mcAllGet_.clicked.connect(scope_, [this] { takeAll(); });
}

void MainTaskPanel::show() {
    setVisible(true);
    TaskNotifier& notifier = TaskNotifier::e();
    // Connected before the loading below starts, so that no news from it is missed.
    for (auto* changed : {&notifier.onTaskUpdates, &notifier.onGetTaskInitData})
        changed->connect(shown_, [this] { refresh(); });
    for (auto* changed : {&notifier.onTakeTaskReward, &notifier.onUpdateTaskStep, &notifier.onAddTask})
        changed->connect(shown_, [this](const TaskPtr&) { refresh(); });
    refresh();
    if (!TaskData::instance().isInitialized()) TaskData::instance().load();
}

void MainTaskPanel::hide() {
    shown_.end();
    setVisible(false);
}

void MainTaskPanel::refresh() {
    std::vector<TaskPtr> tasks = TaskData::instance().tasks(TaskInfo::TYPE_MAIN);
    // The highest place comes first, and tasks with equal places keep the order in which TaskData
    // lists them.
    std::ranges::stable_sort(tasks, std::greater{}, placeOf);
    // Until the data has arrived, an empty list doesn't mean that there are no tasks, so the
    // notice waits.
    part("empty").setVisible(tasks.empty() && TaskData::instance().isInitialized());
    takeable_.clear();
    const bool offered = isFunctionOpen(functions::takeAllMainTasks);
    for (std::size_t i = 0; i < items_.size(); ++i) {
        items_[i]->setVisible(i < tasks.size());
        if (i >= tasks.size()) continue;
        // takeable_ is still empty at the first complete task, so this test must come before the
        // push below. If tasks 1 and 3 are complete, row 1 gets the special button and row 3 the
        // plain one. Where everything can be taken at once, no row gets the special one.
        items_[i]->show(tasks[i], !offered && tasks[i]->isComplete() && takeable_.empty());
        if (tasks[i]->isComplete()) takeable_.push_back(tasks[i]->id);
    }
    // While the function is open, one of these two is visible; otherwise both are hidden.
    part("mcAllGet").setVisible(offered && !takeable_.empty());
    part("mcUnAllGet").setVisible(offered && takeable_.empty());
}

void MainTaskPanel::takeAll() {
    // Sends the ids gathered by the last refresh(), so tasks beyond the visible rows are left out.
    // The rows are rebuilt whatever the outcome.
    TaskData::instance().takeMainRewards(takeable_, rt::bound(shown_, [this](Outcome) { refresh(); }));
}

}  // namespace korvale
