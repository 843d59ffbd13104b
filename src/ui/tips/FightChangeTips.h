#pragma once

#include "data/PausableQueue.h"
#include "ui/control/NumberRoll.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

namespace korvale {

// The tip that shows how the power of a line-up has changed.
class FightChangeTips : public rt::Current<FightChangeTips> {
public:
    enum class Lineup { Main, League };

    static FightChangeTips& instance() { return current(); }

    // The first value is only kept. With `show` off the next tip counts from the power before this one.
    static void showTips(std::int32_t power, Lineup lineup = Lineup::Main, bool show = true);

    static void showChange(std::int32_t from, std::int32_t to) { instance().changes_.add({from, to}); }

    // A screen that celebrates what has changed lets the tip wait until it has done so.
    using Hold = PausableQueue<std::pair<std::int32_t, std::int32_t>>::Hold;
    [[nodiscard]] Hold hold() { return changes_.hold(); }

private:
    struct Tip : BaseView {
        Tip() : BaseView("assets.FightChange") {}
        rt::TextField &power = text("txtFight"), &change = text("txtFightChange");
        rt::DisplayObject &up = part("fightUp"), &down = part("fightDown");
        NumberRoll roll{power};
    };
    void show(std::int32_t from, std::int32_t to);

    PausableQueue<std::pair<std::int32_t, std::int32_t>> changes_{
        [this](const auto& change) { show(change.first, change.second); }};
    std::int32_t last_[2]{};
    std::optional<std::pair<std::int32_t, std::int32_t>> stroke_;  // what changes within a frame is one change
    std::unique_ptr<Tip> tip_;
    rt::Scope scope_, shown_;
};

}  // namespace korvale
