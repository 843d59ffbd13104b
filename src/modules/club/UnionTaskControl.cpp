/*
 * Shows the club's tasks on a full-screen page, by narrowing the general task list to TYPE_UNION.
 * The control shows the list when it opens and hides it when it closes, and it closes itself when
 * the player leaves the club.
 */
#include "data/Notifiers.h"
#include "data/tasks/TaskData.h"
#include "modules/task/TaskListPanel.h"
#include "ui/module/FullScreenModuleControl.h"

namespace korvale {
namespace {

class UnionTaskListPanel final : public TaskListPanel {
public:
    explicit UnionTaskListPanel(Skin skin)
        : TaskListPanel(std::move(skin), TaskInfo::TYPE_UNION, ModuleIds::UnionTaskModule,
                        "assets.union.TaskListItemSkin") {}

private:
    // Runs after the base class has redrawn the list, and hides the detail area when there are no
    // club tasks, as there is then nothing to detail.
    void refresh() override {
        TaskListPanel::refresh();
        part("detailHolder").setVisible(!TaskData::instance().tasks(TaskInfo::TYPE_UNION).empty());
    }
};

// The club's tasks on a notice board.
class UnionTaskControl final : public FullScreenModuleControl {
public:
    using FullScreenModuleControl::FullScreenModuleControl;

private:
    std::string_view background() const override { return "union"; }
    void onOpen() override {
        UnionNotifier::e().onSelfExitUnionSuccess.connect(openScope_,
                                                          [this] { FullScreenModuleControl::onCloseClick(); });
        tasks_.show();
    }
    void onClose() override { tasks_.hide(); }

    UnionTaskListPanel tasks_{clip("list")};
};

const ModuleClass<UnionTaskControl> unionTask("UnionTaskControl");

}  // namespace
}  // namespace korvale
