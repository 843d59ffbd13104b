#pragma once

#include "data/tasks/TaskInfo.h"
#include "runtime/display/Shape.h"
#include "ui/control/FillBar.h"
#include "ui/list/ScrollListBase.h"
#include "ui/view/BaseView.h"

#include <optional>

namespace korvale {

// Draws a task's progress as a sector; it is yellow once the task is complete.
void drawTaskRing(rt::Shape& ring, const TaskInfo& task, float radius);

// A task in a list. Its skin may have a sign "deed" with a ring, and a progress bar "bar".
class TaskRow final : public BaseView {
public:
    explicit TaskRow(const char* skin);

    void show(const TaskInfo& task, ListRowState place);

private:
    std::optional<FillBar> bar_;
};

}  // namespace korvale
