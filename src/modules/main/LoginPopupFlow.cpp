/*
 * Runs two requests in turn, first for the seven-day gifts and then for the sign-in list, and
 * reports the end through a callback. Each request races against Net::answerTimeout inside
 * requesting_; whichever comes first ends that scope and so drops the other. scope_ holds the
 * listener for the sign-in screen, whose closing finishes the flow at either stage.
 */
#include "modules/main/LoginPopupFlow.h"

#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/device/GameLog.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/msgbox/MsgBox.h"

#include <utility>

namespace korvale {

void LoginPopupFlow::start(std::function<void()> callback) {
    started_ = true;
    scope_.end();
    callback_ = std::move(callback);
    ModuleNotifier::e().onHideModule.connect(scope_, [this](const std::string& id) {
        if (id == ModuleIds::DailySignModule) finish();
    });
    const ProtocolManager::BackgroundRequests inBackground;
    const auto goOn = [this] {
        requesting_.end();
        if (ActivityData::instance().hasTakeableSevenDay()) GameLog::OutPut("可领取7天登录礼包，自动弹出领取界面");
        askForSignIn();
    };
    // The outcome is ignored here: a failed answer leads on to the sign-in as well.
    ActivityData::instance().requestSevenDay(rt::bound(requesting_, [goOn](Outcome) { goOn(); }));
    rt::frames().after(requesting_, Net::answerTimeout, goOn);
}

void LoginPopupFlow::askForSignIn() {
    rt::frames().after(requesting_, Net::answerTimeout, [this] { finish(); });
    SignData::instance().requestSignList(rt::bound(requesting_, [this](Outcome outcome) {
        requesting_.end();
        MsgBox::showRefusal(outcome);
        if (!outcome.succeeded()) return;
        // If the player can still sign in, the callback waits until DailySignModule is hidden.
        if (!SignData::instance().canSign()) return finish();
        GameLog::OutPut("今日未签到，自动弹出签到界面");
    }));
}

void LoginPopupFlow::finish() {
    // The callback is taken out first, so a second finish calls nothing, and is run last, so it
    // may start the flow again.
    const auto callback = std::exchange(callback_, nullptr);
    scope_.end();
    requesting_.end();
    if (callback) callback();
}

}  // namespace korvale
