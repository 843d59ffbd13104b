/*
 * Wires the events of the device, the stage and the publisher's SDK together for as long as this
 * object lives. The constructor makes the connections, which end with scope_; the exception
 * handler isn't bound to scope_ and is taken back by the destructor. The back key leads to the
 * SDK's exit or to the game's own dialog, and the SDK's result events lead on to AppUtil::exit()
 * or to that same dialog.
 */
#include "startup/ApplicationEvents.h"

#include "data/session/Session.h"
#include "engine/DriverType.h"
#include "runtime/base/Log.h"
#include "runtime/system/Application.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkResultEvent.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/util/AppUtil.h"
#include "ui/util/UIUtil.h"

namespace korvale {

ApplicationEvents::ApplicationEvents() {
    GameSDK& sdk = GameSDK::instance();
    const std::string driver = rt::application().driver();
    rt::logInfo("Display Driver: {} [{}]", driver, DriverType::getDriverType(driver));
    rt::application().keepAwake(true);
    rt::application().invoked.connect(scope_, [&sdk](auto&) { sdk.invoke(); });
    rt::application().activated.connect(scope_, [&sdk] { sdk.onResume(); });
    rt::application().deactivated.connect(scope_, [&sdk] { sdk.onPause(); });
    // The handler captures this, so it mustn't outlive the object. For the place, only the part
    // after the last slash is kept: "src/a/B.cpp" becomes "B.cpp". Without a slash, rfind gives
    // npos, npos + 1 wraps to 0, and the whole name stays.
    rt::setExceptionHandler([this](const std::string& what, const std::source_location& where) {
        const std::string_view file = where.file_name();
        errors_.showError(what, fmt::format("{}:{}", file.substr(file.rfind('/') + 1), where.line()));
    });

    rt::stage().clicked.connect(scope_, [&sdk](rt::PointerEvent& event) {
        // Searches of logs rely on this spelling.
        sdk.logTrace("Click Dsiplay Object:" + UIUtil::displayPath(event.target));
    });
    rt::stage().keyDown.connect(scope_, [this, &sdk](rt::KeyEvent& key) {
        // Before the startup has finished, the key stays unhandled and no dialog appears.
        if (key.code != rt::key::Back || !asksBeforeExit) return;
        key.handled = true;
        sdk.isExecExit() ? sdk.exitSDK() : showExitDialog();
    });
    sdk.on(SdkResultEvent::EXIT_RESULT).connect(scope_, [&sdk](const SdkResultEvent& event) {
        sdk.logTrace("received callback event: " + event.toString());
        event.success ? AppUtil::exit() : sdk.logTrace("继续游戏");
    });
    sdk.on(SdkResultEvent::EXIT_INSIDE_RESULT).connect(scope_, [this, &sdk](const SdkResultEvent& event) {
        sdk.logTrace("received callback event: " + event.toString());
        if (event.success) showExitDialog();
    });
    // Separate listeners, so that an exception in one doesn't prevent the others.
    AppUtil::e().leaving.connect(scope_, [] {
        // The player may leave before logging in, when there is no session to report on.
        if (Session::exists()) SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_EXIT);
    });
    AppUtil::e().leaving.connect(scope_, [&sdk] { sdk.dealloc(); });
    AppUtil::e().leaving.connect(scope_, [&sdk] { sdk.exitWindow(); });
}

ApplicationEvents::~ApplicationEvents() {
    rt::setExceptionHandler({});
}

void ApplicationEvents::showExitDialog() {
    // Pressing the back key repeatedly mustn't stack dialogs. The pointer is weak, so a box that
    // is already destroyed counts as not open.
    if (const auto open = exitDialog_.lock(); open && open->isShown()) return;
    const auto box = MsgBox::showMsgBox({.message = "是否退出游戏?", .buttonLabels = {"取 消", "确 定"}});
    box->answered.connect(scope_, [](int button) {
        // The buttons count from 0 in the order of their labels, so 1 confirms and 0 cancels.
        if (button == 1) AppUtil::exit();
    });
    exitDialog_ = box;
}

}  // namespace korvale
