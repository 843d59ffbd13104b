#pragma once

#include "data/tasks/TaskInfo.h"
#include "ui/control/HButton.h"
#include "ui/rewards/GoodsStrip.h"

#include <array>
#include <memory>
#include <vector>

namespace korvale {

// A row with a task of the story.
class MainTaskItemView final : public BaseView {
public:
    explicit MainTaskItemView(Skin skin);

    void show(const TaskPtr& task, bool isFirst);  // the one whose reward is fetched next

private:
    void go();
    void showStep(bool isComplete);

    TaskPtr task_;
    HButton mcGoto_{clip("mcGoto")}, mcGet_{clip("mcGet")}, mcGetFirst_{clip("mcGetFirst")};
    std::array<GoodsStrip, 2> rewards_;  // below each other
};

// The page of the story's next tasks, four at a time.
class MainTaskPanel final : public BaseView {
public:
    explicit MainTaskPanel(Skin skin);

    void show();
    void hide();

private:
    void refresh() override;
    void takeAll();

    std::vector<std::unique_ptr<MainTaskItemView>> items_;
    std::vector<std::int32_t> takeable_;  // of those shown
    HButton mcAllGet_{clip("mcAllGet")};
    rt::Scope shown_;
};

}  // namespace korvale
