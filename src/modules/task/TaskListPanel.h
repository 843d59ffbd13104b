#pragma once

#include "modules/task/TaskRow.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/rewards/GoodsStrip.h"

#include <string>
#include <string_view>

namespace korvale {

// A list of tasks with the details of the selected one, and a button that takes its reward or opens the screen for it.
class TaskListPanel : public BaseView {
public:
    // `returnModule`: the screen that the player returns to from there.
    TaskListPanel(Skin skin, TaskInfo::Type type, std::string_view returnModule,
                  const char* rowSkin = "assets.task.TaskListItemSkin");

    virtual void show();
    void hide();

protected:
    void refresh() override;
    virtual void showTask(const TaskInfo* task);  // the details; null: none
    rt::Scope shown_;

private:
    void showFirstComplete();
    void showDetail();
    void act();

    TaskInfo::Type type_;
    std::string returnModule_;
    ScrollList<TaskRow, TaskPtr, &TaskInfo::id> tasks_;
    BaseView detail_{clip("detailHolder")};
    HButton btn_{clip("detailHolder/btn")};
    GoodsStrip rewards_;
};

}  // namespace korvale
