#pragma once

#include "data/tasks/TaskInfo.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <string>
#include <string_view>

namespace korvale {

// A list of tasks beside what the chosen one asks for and brings, with the button that takes its reward or leads to
// where it is done.
class TaskListPanel : public BaseView {
public:
    // Over a page of a screen, to which the player returns from there.
    TaskListPanel(Skin skin, TaskInfo::Type type, std::string_view returnModule,
                  const char* rowSkin = "assets.task.TaskListItemSkin");

    virtual void show();
    void hide();

protected:
    void refresh() override;
    rt::Scope shown_;

private:
    void showFirstComplete();
    void showDetail();
    void act();

    TaskInfo::Type type_;
    std::string returnModule_;
    ScrollList<BaseView, TaskPtr, &TaskInfo::id> tasks_;
    BaseView detail_{clip("detailHolder")};
    HButton btn_{clip("detailHolder/btn")};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> rewards_;
};

}  // namespace korvale
