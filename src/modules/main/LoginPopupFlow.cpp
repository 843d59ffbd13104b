#include "modules/main/LoginPopupFlow.h"

#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/device/GameLog.h"
#include "protocol/ProtocolManager.h"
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
    ActivityData::instance().requestSevenDay(rt::bound(scope_, [this](Outcome) {
        if (ActivityData::instance().hasTakeableSevenDay()) GameLog::OutPut("可领取7天登录礼包，自动弹出领取界面");
        askForSignIn();
    }));
}

void LoginPopupFlow::askForSignIn() {
    SignData::instance().requestSignList(rt::bound(scope_, [this](Outcome outcome) {
        if (outcome.isRefusal()) MsgBox::showErrorMsgBox(outcome.errCode());
        if (!outcome.succeeded()) return;
        if (!SignData::instance().canSign()) return finish();
        GameLog::OutPut("今日未签到，自动弹出签到界面");
    }));
}

void LoginPopupFlow::finish() {
    const auto callback = std::exchange(callback_, nullptr);
    scope_.end();
    if (callback) callback();
}

}  // namespace korvale
