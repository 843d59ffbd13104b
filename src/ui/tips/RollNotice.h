#pragma once

#include "runtime/base/Current.h"
#include "runtime/text/TextField.h"
#include "ui/tips/NoticeQueue.h"

#include <memory>
#include <string>

namespace korvale {

// The notice line of the main screen: texts pass from right to left. It is hidden while there are none.
class RollNotice : public rt::Current<RollNotice> {
public:
    static RollNotice& instance() { return current(); }

    // Takes the screen's line, with a text "txt" in it; notices of another one are forgotten.
    void init(rt::Container& holder);
    // Nothing before init().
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
