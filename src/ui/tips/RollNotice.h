#pragma once

#include "runtime/base/Current.h"
#include "runtime/text/TextField.h"
#include "ui/tips/NoticeQueue.h"

#include <memory>
#include <string>

namespace korvale {

// The notice line of the main screen, where texts move from right to left. It is hidden if there are none.
class RollNotice : public rt::Current<RollNotice> {
public:
    static RollNotice& instance() { return current(); }

    // Sets the object that shows the notices in its text "txt". Discards all notices.
    void init(rt::Container& holder);
    // Does nothing before init().
    void showNotice(const std::string& markup, int times, int priority = -1);
    void clear();

private:
    void play();

    std::shared_ptr<rt::Container> holder_;
    std::shared_ptr<rt::TextField> text_;
    float width_ = 0;
    NoticeQueue queue_;
    rt::Scope passing_;
};

}  // namespace korvale
