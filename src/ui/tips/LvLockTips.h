#pragma once

#include "runtime/base/Current.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <optional>

namespace korvale {

// The one small tip over a locked button: the level that opens it.
class LvLockTips : public rt::Current<LvLockTips> {
public:
    static LvLockTips& instance() { return current(); }

    void showTip(int level, rt::DisplayObject& anchor, rt::Point offset = {});

    // An object rises a little, stays a second, fades and leaves its container.
    static void floatUp(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> gone = {});

private:
    std::optional<BaseView> tip_;
    rt::Scope scope_;
};

}  // namespace korvale
