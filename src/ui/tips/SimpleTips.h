#pragma once

#include "ui/view/BaseView.h"

#include <deque>
#include <list>
#include <string>
#include <string_view>

namespace korvale {

// Short messages that appear in the middle of the screen and fade out: "次数不足".
class SimpleTips : public rt::Current<SimpleTips> {
public:
    static constexpr std::size_t maxAtOnce = 11;  // others are queued

    static SimpleTips& instance() { return current(); }

    static void showTips(std::string_view markup) { instance().show(markup); }

private:
    void show(std::string_view markup);
    void end(const BaseView& tip);

    std::shared_ptr<rt::Container> holder_ = rt::make<rt::Container>();
    std::list<BaseView> shown_;
    std::deque<std::string> waiting_;
    float nextY_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
