/*
 * Puts the main tasks, the daily tasks and the achievements on three pages behind tabs of one
 * full-screen module. Opening settles on a tab, and the handler of the tab bar then shows that
 * page and hides the others, which also ends their connections to the notifiers. Closing hides all
 * three. The tab numbers tie together the tab bar, the locks and the data that other screens pass
 * when they open this one.
 */
#include "data/Functions.h"
#include "data/badges/CounterManager.h"
#include "data/tasks/TaskData.h"
#include "modules/task/DailyTaskPanel.h"
#include "modules/task/MainTaskPanel.h"
#include "ui/control/LevelLockButton.h"
#include "ui/control/TabBar.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/util/UIUtil.h"

#include <array>

namespace korvale {
namespace {

// The achievements. Beside the details of the selected one is its golden card, which shines once it is complete, and
// after the last one.
class AchievementPanel final : public TaskListPanel {
public:
    explicit AchievementPanel(Skin skin)
        : TaskListPanel(std::move(skin), TaskInfo::TYPE_ACHIEVE, ModuleIds::TaskModule,
                        "assets.task.AchieveListItemSkin") {}

private:
    // The base class fills in the texts, the button and the rewards; this adds the card and the
    // progress.
    void showTask(const TaskInfo* task) override {
        TaskListPanel::showTask(task);
        // Without a selected task, the card shines once the data is loaded, as no achievement is
        // left to show. Before that it stays dull.
        const bool shines = task ? task->isComplete() : TaskData::instance().isInitialized();
        clip("detailHolder/card").gotoAndStop(shines ? 2 : 1);
        part("detailHolder/progress").setVisible(task);
        // The progress field is hidden by now, so its old text and bar can stay as they are.
        if (!task) return;
        text("detailHolder/progress/stepTxt").setText(task->progress());
        bar_.show(task->fraction());
    }

    FillBar bar_{part("detailHolder/progress/bar")};
};

constexpr int mainTab = 0, dailyTab = 1, achieveTab = 2;

// The player's tasks: main tasks, daily tasks and achievements.
class TaskControl final : public OpenedWith<SystemOpenData, FullScreenModuleControl> {
public:
    explicit TaskControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        for (const auto& [badge, mark] : {std::pair{Badge::TASK_MAIN, "mainTipsMark"},
                                          {Badge::TASK_DAILY, "dailyTipsMark"},
                                          {Badge::TASK_ACHIEVE, "achieveTipsMark"}})
            CounterManager::instance().bindBadge(badge, part(mark));
        // Locks have the same touch area as the tabs below them.
        constexpr rt::Point touched{1, 1.5f};
        tabs_.enlargeTabs(touched);
        for (LevelLockButton* lock : locks_) UIUtil::enlargeHitArea(lock->content(), touched);
        tabs_.changed.connect(scope_, [this](int tab) { showPage(tab); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        // When the player comes back from another screen, the tab bar's own selection counts and
        // the opening data is ignored.
        if (data() && !returning()) requestedTab_ = data()->tab;
        int tab = returning() ? tabs_.selected() : requestedTab_;
        // The range has to be tested first, since the tab is used as an index into the locks. A
        // request for tab 7, or for a tab whose lock is visible, ends on the achievements.
        if (tab < mainTab || tab > achieveTab || locks_[std::size_t(tab)]->visible()) tab = achieveTab;
        // Stores the tab after the correction, so a later opening without data starts on the page
        // that was really shown.
        if (!returning()) requestedTab_ = tab;
        tabs_.select(tab);
    }
    void onClose() override { showPage(-1); }

    // A number that matches no tab, such as the -1 from onClose(), hides every page.
    void showPage(int tab) {
        tab == mainTab ? main_.show() : main_.hide();
        tab == dailyTab ? daily_.show() : daily_.hide();
        tab == achieveTab ? achievements_.show() : achievements_.hide();
    }

    int requestedTab_ = mainTab;  // kept for openings without data
    TabBar tabs_{clip("tabBtns")};
    MainTaskPanel main_{clip("mainTask")};
    DailyTaskPanel daily_{clip("dailyTask")};
    AchievementPanel achievements_{clip("achieveTask")};
    static constexpr rt::Point belowTheTab{0, 118};  // offset that keeps the required level off the title
    LevelLockButton mainLock_{clip("lockBtn0"), functions::mainTasks, belowTheTab},
        dailyLock_{clip("lockBtn1"), functions::dailyTasks, belowTheTab},
        achieveLock_{clip("lockBtn2"), functions::achievements, belowTheTab};
    // Indexed by tab number, so the order must follow mainTab, dailyTab and achieveTab.
    const std::array<LevelLockButton*, 3> locks_{&mainLock_, &dailyLock_, &achieveLock_};
};

const ModuleClass<TaskControl> task("TaskControl");

}  // namespace
}  // namespace korvale
