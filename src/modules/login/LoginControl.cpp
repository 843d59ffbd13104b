#include "modules/login/LoginControl.h"

#include "data/NewbieStep.h"
#include "engine/TimerManager.h"
#include "modules/main/MainScene.h"
#include "runtime/base/Log.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkRecords.h"
#include "sdk/SdkResultEvent.h"
#include "startup/GameConfigManager.h"
#include "startup/HttpRequest.h"
#include "startup/LoadPanel.h"
#include "startup/ModuleIds.h"
#include "startup/ZaruvUruv.h"
#include "ui/image/ImageCache.h"

#include "account.pb.h"

#include <algorithm>
#include <array>

namespace korvale {

namespace {

const ChannelConfig& channel() {
    return GameConfigManager::instance().channelConfig;
}

// The loading panel gives the way in its rhythm. A new account sees all of it before its story begins.
void whenLoaded(std::int32_t newbieStep, std::function<void()> call) {
    using Step = NewbieStepEnum;
    LoadPanel& panel = LoadPanel::instance();
    if (newbieStep == Step::Plot) return panel.setFun2(std::move(call));
    constexpr std::array staysUp{Step::FirstHalf, Step::HalfReplace, Step::SecondHalf, Step::Done};
    panel.setFun(std::move(call), std::ranges::find(staysUp, newbieStep) == staysUp.end());
}

}  // namespace

LoginControl::LoginControl() : FullScreenModuleControl(ModuleIds::LoginModule) {
    server_.loggedIn.connect(scope_, [this](const auto& answer) { onServerLogin(answer); });
    server_.accountRefused.connect(scope_, [this](std::int32_t) {
        const SdkLoginResult& login = GameSDK::instance().loginInfo;
        if (accountPanel_) accountPanel_->forget(login.uid, login.session);
        setLoggedIn(false);
    });
    entry_.entered.connect(scope_, [this] { noticePanel_.reset(); });
    entry_.refused.connect(scope_, [this] { backToScreen(); });
}

void LoginControl::setSkin(std::shared_ptr<rt::Clip> skin) {
    view_ = &use<LoginView>(std::move(skin));
}

void LoginControl::addEvents() {
    view_->btnLogin.clicked.connect(onStage_, [this] { enterGame(); });
    view_->btnSelect.clicked.connect(onStage_, [this] { selectServer(); });
    view_->btnReg.clicked.connect(onStage_, [this] { openAccountPanel(); });
    view_->btnQQLogin.clicked.connect(onStage_, [this] { startLogin(); });
    view_->btnWeChatLogin.clicked.connect(onStage_, [this] { startLogin(LoginType::WeChat); });
    view_->btnChangeAccount.clicked.connect(onStage_, [this] {
        setLoggedIn(false);
        GameSDK::instance().logout();
    });
    GameSDK& sdk = GameSDK::instance();
    sdk.on(SdkResultEvent::LOGIN_RESULT).connect(onStage_, [this](const auto& event) { onLoginResult(event); });
    sdk.on(SdkResultEvent::LOGOUT_RESULT).connect(onStage_, [this](const auto&) { setLoggedIn(false); });
}

void LoginControl::onShow() {
    FullScreenModuleControl::onShow();
    view_->setServerName(GameConfigManager::instance().currentZone().zoneName);
    noticePanel_.emplace().open();
    noticePanel_->closed.connect(scope_, [this] {
        if (GameSDK::instance().isInsideLogin()) openAccountPanel();
    });
    ZaruvUruv::instance().markInitStep();
    showCopyright();
    if (GameSDK::instance().isExecAndroid() && !channel().isManualLogin) startLogin();
}

// A line of the law, where the channel has one.
void LoginControl::showCopyright() {
    if (channel().copyrightUrl.empty()) return;
    HttpRequest(channel().copyrightUrl).load(onStage_, [this](bool failed, const std::string& text) {
        view_->setCopyright(failed ? "" : text);
    });
}

void LoginControl::startLogin(LoginType type) {
    GameSDK& sdk = GameSDK::instance();
    if (awaitsPlatform_) return rt::logInfo("the platform is still at work");
    if (!sdk.isInitSuccess) return initSdk();
    if (sdk.isInsideLogin()) return openAccountPanel();
    if (!sdk.isExecAndroid()) return;
    awaitsPlatform_ = true;
    SdkLoginInfo info;
    info.type = int(type);
    info.variableParam = channel().toJson();
    sdk.login(info);
}

void LoginControl::initSdk() {
    awaitsPlatform_ = true;
    GameSDK::instance().on(SdkResultEvent::INIT_RESULT).once(scope_, [this](const SdkResultEvent& event) {
        awaitsPlatform_ = false;
        GameSDK::instance().isInitSuccess = event.success;
        if (!event.success) return rt::logWarning("初始化失败");
        if (!channel().isManualLogin) startLogin();
    });
    SdkHelper::initSDK();
}

void LoginControl::onLoginResult(const SdkResultEvent& event) {
    GameSDK& sdk = GameSDK::instance();
    awaitsPlatform_ = false;
    if (event.login) sdk.loginInfo = *event.login;
    setLoggedIn(event.success);
    if (!event.success) return;
    sdk.customEvents("账号登录成功");
    sdk.createFloatButton();
    sdk.showFloatButton(5, 5, true);
}

void LoginControl::openAccountPanel() {
    if (!accountPanel_) {
        accountPanel_.emplace().loggedIn.connect(
            scope_, [this](const auto& account, const auto& password) { onOwnAccount(account, password); });
    }
    accountPanel_->open();
}

void LoginControl::onOwnAccount(const std::string& account, const std::string& password) {
    GameSDK& sdk = GameSDK::instance();
    sdk.loginInfo = SdkLoginResult(account, sdk.PlatformName(), password);
    sdk.loginInfo.accountID = account;
    setLoggedIn(true);
}

void LoginControl::setLoggedIn(bool loggedIn) {
    loggedIn_ = loggedIn;
    view_->show(LoginButtons::of(loggedIn, GameSDK::instance().isInsideLogin(), channel()));
}

void LoginControl::selectServer() {
    GameConfigManager& config = GameConfigManager::instance();
    if (!serverPanel_)
        serverPanel_.emplace().chosen.connect(scope_, [this, &config](const ServerZoneVo& zone) {
            config.selectZone(zone);
            view_->setServerName(zone.zoneName);
        });
    serverPanel_->open(config.zoneList(), config.currentZone());
}

void LoginControl::enterGame() {
    if (!loggedIn_) return startLogin();
    server_.begin(GameConfigManager::instance().currentZone());
}

void LoginControl::onServerLogin(const wire::LoginRspMsg& answer) {
    GameSDK::instance().armLogoutRestart();
    TimerManager::instance().setServerTimestamp(answer.sys_time());
    view_->hideControls();
    // The first picture of the game has time to come.
    ImageCache::instance().loadImage(scope_, MainScene::backgroundPath(false), [](const rt::ImagePtr&) {});
    whenLoaded(answer.newbie_step(), [this, step = answer.newbie_step()] { entry_.begin(step, server_.leagues()); });
}

void LoginControl::backToScreen() {
    server_.giveUp();
    LoadPanel::instance().hide();
    setLoggedIn(true);
}

std::unique_ptr<IModule> makeLogin() {
    return std::make_unique<LoginControl>();
}

}  // namespace korvale
