#include "ui/util/AppUtil.h"

#include "runtime/system/Application.h"
#include "ui/msgbox/MsgBox.h"

namespace korvale {

void AppUtil::exit() {
    e().leaving.emit();
    rt::application().exit();
}

void AppUtil::showSocketMsg(std::string_view text, bool exitAfterwards) {
    // Every request that finds no connection says so.
    static std::weak_ptr<ButtonMsgBox> last;
    static std::string said;
    if (const auto open = last.lock(); open && open->isShown() && said == text) return;
    said = text;
    const auto box = MsgBox::showMsgBox({.title = "Socket", .message = said});
    if (exitAfterwards) box->answered.connect([](int) { exit(); });
    last = box;
}

}  // namespace korvale
