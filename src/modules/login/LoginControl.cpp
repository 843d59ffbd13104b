/*
 * Runs the login screen, from choosing a server and an account to handing over to GameEntry. A
 * login comes either from the platform's SDK or from the game's own account panel; both store
 * their state through setLoggedIn(), which derives the visible buttons from it. enterGame() then
 * starts the server login, whose answer hides the controls and begins the entry once loading has
 * come far enough. A refusal during entry leads back here through backToScreen(). While
 * `isEntering_` is set, changes of the login state are stored but not shown.
 */
#include "modules/login/LoginControl.h"

#include "data/AnalyticsEventId.h"
#include "data/device/HttpRequest.h"
#include "data/device/ResPathUtil.h"
#include "data/tables/GameConfigManager.h"
#include "data/user/NewbieStep.h"
#include "engine/TimerManager.h"
#include "modules/main/MainScene.h"
#include "runtime/base/Contains.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkRecords.h"
#include "sdk/SdkResultEvent.h"
#include "startup/LoadPanel.h"
#include "startup/ZaruvUruv.h"
#include "ui/image/ImageCache.h"
#include "ui/util/UIUtil.h"

#include "account.pb.h"

#include <array>

namespace korvale {
namespace {

const ChannelConfig& channel() {
    return GameConfigManager::instance().channelConfig;
}

// Calls back when the loading bar has come far enough. A new account sees the whole bar before its story begins.
void whenLoaded(std::int32_t newbieStep, std::function<void()> call) {
    using Step = NewbieStepEnum;
    LoadPanel& panel = LoadPanel::instance();
    if (newbieStep == Step::Plot) return panel.setFun2(std::move(call));
    // For these steps the panel is passed false, for the others true. Step::Plot never gets here,
    // because it has returned above.
    constexpr std::array staysUp{Step::FirstHalf, Step::HalfReplace, Step::SecondHalf, Step::Done};
    panel.setFun(std::move(call), !rt::contains(staysUp, newbieStep));
}

}  // namespace

// Chooses the buttons from the login state and the channel. With own accounts and QQ enabled, a
// player who isn't logged in sees those two and no enter button; with none of the three kinds
// enabled, only the enter button is left, and it starts the platform login.
LoginButtons LoginButtons::of(bool loggedIn, bool insideLogin, const ChannelConfig& channel) {
    if (loggedIn) return {.enterGame = true, .changeAccount = channel.enableSwitchAccount};
    LoginButtons buttons{.ownAccount = insideLogin, .qq = channel.isQQLogin, .weChat = channel.isWXLogin};
    // Without login buttons, the platform asks for the account when the player enters the game.
    buttons.enterGame = !buttons.ownAccount && !buttons.qq && !buttons.weChat;
    return buttons;
}

LoginControl::LoginControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
    txtCopyright_.setText("");
    text("txtVersions").setText("当前版本:" + GameConfigManager::instance().version());
    UIUtil::enlargeButton(btnLogin_, {1.2f, 1.2f}, Anchor::LeftCentre);
    UIUtil::enlargeButton(btnSelect_, {1.2f, 1.2f}, Anchor::LeftCentre);
    server_.setInteractive(false);
    platforms_.add(btnQQLogin_);
    platforms_.add(btnWeChatLogin_);
    connectButtons();

    serverLogin_.loggedIn.connect(scope_, [this](const auto& answer) { onServerLogin(answer); });
    serverLogin_.accountRefused.connect(scope_, [this](std::int32_t) {
        const SdkLoginResult& login = GameSDK::instance().loginInfo;
        // For own accounts, uid and session hold the name and password given in onOwnAccount().
        // The panel exists only if it has been opened, so after a pure platform login there is
        // nothing to forget.
        if (accountPanel_) accountPanel_->forget(login.uid, login.session);
        setLoggedIn(false);
    });
    serverLogin_.accountChanged.connect(scope_, [this] { showControls(); });
    entry_.entered.connect(scope_, [this] { noticePanel_.reset(); });
    entry_.refused.connect(scope_, [this] { backToScreen(); });
}

void LoginControl::connectButtons() {
    btnLogin_.clicked.connect(scope_, [this] { enterGame(); });
    btnSelect_.clicked.connect(scope_, [this] { selectServer(); });
    btnReg_.clicked.connect(scope_, [this] { openAccountPanel(); });
    btnQQLogin_.clicked.connect(scope_, [this] { startLogin(); });
    btnWeChatLogin_.clicked.connect(scope_, [this] { startLogin(LoginType::WeChat); });
    btnChangeAccount_.clicked.connect(scope_, [this] {
        // The buttons change at once. LOGOUT_RESULT sets the same state again when it arrives.
        setLoggedIn(false);
        GameSDK::instance().logout();
    });
}

void LoginControl::onOpen() {
    GameSDK& sdk = GameSDK::instance();
    sdk.logTrace("LoginControl.setInitData: ");
    // Both results are connected before startLogin() can run below, so an early answer isn't
    // missed.
    sdk.on(SdkResultEvent::LOGIN_RESULT).connect(openScope_, [this](const auto& event) { onLoginResult(event); });
    sdk.on(SdkResultEvent::LOGOUT_RESULT).connect(openScope_, [this](const auto&) { setLoggedIn(false); });
    setLoggedIn(false);
    showServerName();
    noticePanel_.emplace().open();
    // With own accounts, the account panel waits until the player has closed the notice, so the
    // two don't cover each other.
    noticePanel_->closed.connect(scope_, [this] {
        if (GameSDK::instance().isInsideLogin()) openAccountPanel();
    });
    ZaruvUruv::instance().markInitStep();
    showCopyright();
    // The login starts by itself only on Android, and only if the channel doesn't leave it to the
    // player.
    if (GameSDK::instance().isExecAndroid() && !channel().isManualLogin) startLogin();
}

void LoginControl::showServerName() {
    server_.setText(GameConfigManager::instance().currentZone().zoneName);
}

void LoginControl::hideControls() {
    isEntering_ = true;
    // Has to come first, because showButtons() makes the server field, its name and the select
    // button visible whatever the flags are. The lines below hide them again.
    showButtons({});
    part("serverField").setVisible(false);
    server_.setVisible(false);
    btnSelect_.setVisible(false);
}

void LoginControl::showControls() {
    // Cleared before setLoggedIn(), which would otherwise store the state without showing any
    // buttons.
    isEntering_ = false;
    setLoggedIn(loggedIn_);
}

void LoginControl::showButtons(const LoginButtons& buttons) {
    part("serverField").setVisible(true);
    server_.setVisible(true);
    btnSelect_.setVisible(true);
    part("mcEnterGame").setVisible(buttons.enterGame);
    btnLogin_.setVisible(buttons.enterGame);
    btnChangeAccount_.setVisible(buttons.changeAccount);
    part("mcLogin").setVisible(buttons.ownAccount || buttons.qq || buttons.weChat);
    btnReg_.setVisible(buttons.ownAccount);
    btnQQLogin_.setVisible(buttons.qq);
    btnWeChatLogin_.setVisible(buttons.weChat);
    // Follows the visibility changes, so the row is arranged for the buttons that are now shown.
    platforms_.repack();
    // Without the game's own accounts, the platform buttons move to the place of that button.
    part("mcLogin").setY(buttons.ownAccount ? 0 : btnReg_.y() - btnQQLogin_.y());
}

// Shows the legal notice, if the channel has one.
void LoginControl::showCopyright() {
    if (channel().copyrightUrl.empty()) return;
    // Bound to `openScope_`, so an answer that arrives after the screen has closed is dropped.
    HttpRequest(channel().copyrightUrl).load(openScope_, [this](bool failed, const std::string& text) {
        txtCopyright_.setMarkup(failed ? "" : text);
    });
}

void LoginControl::startLogin(LoginType type) {
    GameSDK& sdk = GameSDK::instance();
    // The flag covers initialisation and login alike, so further clicks are only logged until the
    // platform has answered.
    if (awaitsPlatform_) return sdk.logTrace(sdk.isInitSuccess ? "正在登录中..." : "正在初始化中...");
    if (!sdk.isInitSuccess) return initSdk();
    if (sdk.isInsideLogin()) return openAccountPanel();
    if (!sdk.isExecAndroid()) return;
    sdk.logTrace("开始执行登录sdk");
    // Set before the call, because onLoginResult() clears it. If the SDK answered within login(),
    // setting it afterwards would block later attempts.
    awaitsPlatform_ = true;
    SdkLoginInfo info;
    info.type = int(type);
    info.variableParam = channel().toJson();
    sdk.login(info);
}

void LoginControl::initSdk() {
    GameSDK::instance().logTrace("严重错误,sdk尚未初始化!");
    awaitsPlatform_ = true;
    GameSDK::instance().on(SdkResultEvent::INIT_RESULT).once(scope_, [this](const SdkResultEvent& event) {
        // Cleared first, or the startLogin() below would return as if a login were still running.
        // The handler is also connected before initSDK(), so it can't miss the result.
        awaitsPlatform_ = false;
        GameSDK::instance().isInitSuccess = event.success;
        if (!event.success) return GameSDK::instance().logTrace("初始化失败");
        // On a channel with manual login, the player has to click again after the initialisation.
        if (!channel().isManualLogin) startLogin();
    });
    SdkHelper::initSDK();
}

void LoginControl::onLoginResult(const SdkResultEvent& event) {
    GameSDK& sdk = GameSDK::instance();
    // Cleared for a failure too, so that the player can try again.
    awaitsPlatform_ = false;
    sdk.logTrace("sdkLogin=" + event.toString());
    sdk.logTrace(fmt::format("Login success={}", event.success));
    setLoggedIn(event.success);
    if (!event.success) return;
    sdk.customEvents(AnalyticsEventId::LOGIN_SUCC);
    sdk.createFloatButton();
    sdk.showFloatButton(5, 5, true);
}

void LoginControl::openAccountPanel() {
    // The panel is made once and kept with its remembered input. Connecting inside this branch
    // keeps repeated openings from adding further handlers.
    if (!accountPanel_) {
        accountPanel_.emplace().loggedIn.connect(
            scope_, [this](const auto& account, const auto& password) { onOwnAccount(account, password); });
    }
    accountPanel_->open();
}

void LoginControl::onOwnAccount(const std::string& account, const std::string& password) {
    GameSDK& sdk = GameSDK::instance();
    // An own account is stored in the same form as a platform login, so the steps that follow read
    // both from loginInfo.
    sdk.loginInfo = SdkLoginResult(account, sdk.PlatformName(), password);
    sdk.loginInfo.accountID = account;
    setLoggedIn(true);
}

void LoginControl::setLoggedIn(bool loggedIn) {
    // The state is kept even during entry. If the platform logs the player out meanwhile,
    // showControls() later brings up the buttons for a player who isn't logged in.
    loggedIn_ = loggedIn;
    if (!isEntering_) showButtons(LoginButtons::of(loggedIn, GameSDK::instance().isInsideLogin(), channel()));
}

void LoginControl::selectServer() {
    GameConfigManager& config = GameConfigManager::instance();
    // Also made on first use with a single connection. The zone is selected before the name is
    // shown, because showServerName() reads the current zone.
    if (!serverPanel_)
        serverPanel_.emplace().chosen.connect(scope_, [this, &config](const ServerZoneVo& zone) {
            config.selectZone(zone);
            GameSDK::instance().logTrace(config.currentZone().toString());
            showServerName();
        });
    serverPanel_->open(config.zoneList(), config.currentZone());
}

void LoginControl::enterGame() {
    // A successful login doesn't continue into the game by itself; the player clicks again once
    // logged in.
    if (!loggedIn_) return startLogin();
    serverLogin_.begin(GameConfigManager::instance().currentZone());
}

void LoginControl::onServerLogin(const wire::LoginRspMsg& answer) {
    GameSDK::instance().logTrace(fmt::format("登录成功 t_msg.registerStep{}", answer.register_step()));
    GameSDK::instance().armLogoutRestart();
    TimerManager::instance().setServerTimestamp(answer.sys_time());
    hideControls();
    // Preloads the background of the first screen.
    ImageCache::instance().loadImage(scope_, ResPathUtil::instance().background(MainScene::background(false)),
                                     [](const rt::ImagePtr&) {});
    // The step is copied, because `answer` is only a reference and the call may come later. The
    // leagues are read from `serverLogin_` at that later moment.
    whenLoaded(answer.newbie_step(),
               [this, step = answer.newbie_step()] { entry_.begin(step, serverLogin_.leagues()); });
}

// Undoes the start of an entry: drops the server login, hides the loading panel and restores the
// controls. `loggedIn_` isn't touched, so a player who is still logged in can enter again without
// a new login.
void LoginControl::backToScreen() {
    serverLogin_.giveUp();
    LoadPanel::instance().hide();
    showControls();
}

namespace {
// Nothing here reads this object; constructing it ties the class to its name.
const ModuleClass<LoginControl> login("LoginControl");
}

}  // namespace korvale
