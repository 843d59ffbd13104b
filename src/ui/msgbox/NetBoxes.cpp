/*
 * Forwards what the network code reports: dialogs and waiting to MsgBox, short messages to
 * SimpleTips, and texts to the logs. Its only state of its own suppresses repeated timeout
 * messages.
 */
#include "ui/msgbox/NetBoxes.h"

#include "data/device/GameLog.h"
#include "engine/LogManager.h"
#include "runtime/Frames.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/AppUtil.h"

#include <utility>

namespace korvale {

void NetBoxes::showWaiting() {
    MsgBox::showWaiting();
}

void NetBoxes::hideWaiting() {
    if (MsgBox::exists()) MsgBox::hideWaiting();  // on exit, a request may outlive the MsgBox
}

void NetBoxes::showErrorMsgBox(int errCode) {
    MsgBox::showErrorMsgBox(errCode);
}

void NetBoxes::showTimeoutMessage() {
    // Timeouts at 0, 1 and 2.9 seconds show one message; the next can appear once 3 seconds have
    // passed since the first.
    if (std::exchange(timeoutShown_, true)) return;
    rt::frames().after(scope_, rt::Millis{3000}, [this] { timeoutShown_ = false; });
    SimpleTips::showTips("连接超时");
}

void NetBoxes::showSocketMsgBox(std::string_view text) {
    AppUtil::showSocketMsg(text, true);
}

void NetBoxes::trace(Level level, std::string_view tag, std::string_view text) {
    // Levels other than Warning are logged as Socket.
    LogManager::instance().writeLog(level == Level::Warning ? LogManager::Level::Warning : LogManager::Level::Socket,
                                    tag, text);
}

void NetBoxes::gameLog(std::string_view category, std::string_view text) {
    // A text with an unknown category is dropped.
    for (const GameLog::Category* known : {&GameLog::Data, &GameLog::OutPut, &GameLog::Oss, &GameLog::Error})
        if (known->name == category) return (*known)(text);
}

}  // namespace korvale
