#pragma once

#include "data/PausableQueue.h"
#include "ui/control/NumberRoll.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>

namespace korvale {

// Shows how the power of a line-up has changed.
class FightChangeTips : public rt::Current<FightChangeTips> {
public:
    enum class Lineup { Main, League };

    static FightChangeTips& instance() { return current(); }

    // The first call only stores the value. With `show` false, a change is neither shown nor stored, so that the next
    // tip includes it.
    static void showTips(std::int32_t power, Lineup lineup = Lineup::Main, bool show = true);

    static void showChange(std::int32_t from, std::int32_t to) { instance().changes_.add({from, to}); }

    // Delays the tips while a screen celebrates the change.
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
    std::optional<std::pair<std::int32_t, std::int32_t>> frameChange_;  // changes within one frame are merged
    std::unique_ptr<Tip> tip_;
    rt::Scope scope_, shown_;
};

}  // namespace korvale
