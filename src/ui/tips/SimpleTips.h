#pragma once

#include "ui/view/BaseView.h"

#include <deque>
#include <list>
#include <string>
#include <string_view>

namespace korvale {

// The lines of text that come up in the middle of the screen, stay a moment and fade: "次数不足".
class SimpleTips : public rt::Current<SimpleTips> {
public:
    static constexpr std::size_t maxAtOnce = 11;  // others wait their turn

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
