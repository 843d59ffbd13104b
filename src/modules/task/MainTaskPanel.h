#pragma once

#include "data/tasks/TaskInfo.h"
#include "ui/control/HButton.h"
#include "ui/rewards/GoodsStrip.h"

#include <array>
#include <memory>
#include <vector>

namespace korvale {

// A row with a main task.
class MainTaskItemView final : public BaseView {
public:
    explicit MainTaskItemView(Skin skin);

    void show(const TaskPtr& task, bool isFirst);  // isFirst: the first complete task, whose button is green

private:
    void go();
    void showStep(bool isComplete);

    TaskPtr task_;
    HButton mcGoto_{clip("mcGoto")}, mcGet_{clip("mcGet")}, mcGetFirst_{clip("mcGetFirst")};
    std::array<GoodsStrip, 2> rewards_;  // two rows
};

// The page of the main tasks, which shows the next four.
class MainTaskPanel final : public BaseView {
public:
    explicit MainTaskPanel(Skin skin);

    void show();
    void hide();

private:
    void refresh() override;
    void takeAll();

    std::vector<std::unique_ptr<MainTaskItemView>> items_;
    std::vector<std::int32_t> takeable_;  // ids of the visible tasks whose reward can be taken
    HButton mcAllGet_{clip("mcAllGet")};
    rt::Scope shown_;
};

}  // namespace korvale
