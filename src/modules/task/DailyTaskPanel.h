#pragma once

#include "modules/task/TaskListPanel.h"

namespace korvale {

// The daily tasks. A mower on a lawn shows the day's score, and gifts mark the scores that unlock them.
class DailyTaskPanel final : public TaskListPanel {
public:
    explicit DailyTaskPanel(Skin skin);

    void show() override;

    static constexpr std::int32_t fullScore = 120;

private:
    static constexpr std::size_t giftCount = 4;
    void showScore(bool animated);
    void touch(std::size_t gift);

    rt::DisplayObject &progressBar_ = part("lawn/progressBar"), &mower_ = part("lawn/mower");
    const float fullWidth_ = progressBar_.width(), start_ = progressBar_.x();
    std::int32_t score_ = 0;
    rt::Scope mowing_;
};

}  // namespace korvale
