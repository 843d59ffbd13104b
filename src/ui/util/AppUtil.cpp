#include "ui/util/AppUtil.h"

#include "runtime/system/Application.h"
#include "ui/msgbox/MsgBox.h"

namespace korvale {

void AppUtil::exit() {
    e().leaving.emit();
    rt::application().exit();
}

void AppUtil::showSocketMsg(std::string_view text, bool exitAfterwards, std::string_view title) {
    // Errors that result from the lost connection don't replace the first message, which names the reason.
    static std::weak_ptr<ButtonMsgBox> last;
    if (const auto open = last.lock(); open && open->isShown()) return;
    const auto box = MsgBox::showMsgBox({.title = std::string(title), .message = std::string(text)});
    if (exitAfterwards) box->answered.connect([](int) { exit(); });
    last = box;
}

}  // namespace korvale
