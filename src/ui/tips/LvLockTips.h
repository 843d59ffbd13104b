#pragma once

#include "runtime/base/Current.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <optional>

namespace korvale {

// The tip over a locked button, with the level that unlocks it.
class LvLockTips : public rt::Current<LvLockTips> {
public:
    static LvLockTips& instance() { return current(); }

    void showTip(int level, rt::DisplayObject& anchor, rt::Point offset = {});

    // Lets an object rise, stay for a second, fade out and leave its container.
    static void floatUp(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd = {});

private:
    std::optional<BaseView> tip_;
    rt::Scope scope_;
};

}  // namespace korvale
