#pragma once

#include "modules/login/AccountLoginPanel.h"
#include "modules/login/GameEntry.h"
#include "modules/login/GameNoticePanel.h"
#include "modules/login/ServerLogin.h"
#include "modules/login/ServerSelectPanel.h"
#include "ui/control/ButtonRow.h"
#include "ui/module/FullScreenModuleControl.h"

#include <optional>

namespace korvale {

struct SdkResultEvent;

// The buttons that the login screen shows.
struct LoginButtons {
    bool enterGame = false, changeAccount = false;  // only with an account
    bool ownAccount = false, qq = false, weChat = false;

    static LoginButtons of(bool loggedIn, bool insideLogin, const ChannelConfig& channel);
    friend bool operator==(const LoginButtons&, const LoginButtons&) = default;
};

// The login screen. It gets an account from the platform or the game's own login panel, logs in to the chosen server
// and opens the main screen.
class LoginControl final : public FullScreenModuleControl {
public:
    explicit LoginControl(ModuleSetup setup);

private:
    enum class LoginType { First = 0, WeChat = 1 };  // values defined by the platforms

    void connectButtons();
    void onOpen() override;
    void showCopyright();
    void showButtons(const LoginButtons& buttons);
    void hideControls();  // leaves only the background, until showControls()
    void showControls();
    void showServerName();

    // Account:
    void startLogin(LoginType type = LoginType::First);
    void initSdk();
    void openAccountPanel();
    void onLoginResult(const SdkResultEvent& event);
    void onOwnAccount(const std::string& account, const std::string& password);
    void setLoggedIn(bool loggedIn);

    // Entering the game:
    void enterGame();
    void onServerLogin(const wire::LoginRspMsg& answer);
    void backToScreen();
    void selectServer();

    HButton btnLogin_{clip("mcEnterGame/btnLogin")}, btnChangeAccount_{clip("mcEnterGame/btnChangedACC")};
    HButton btnSelect_{clip("btn_select")};
    HButton btnReg_{clip("mcLogin/selfLogin")};
    HButton btnQQLogin_{clip("mcLogin/qqLogin")}, btnWeChatLogin_{clip("mcLogin/WeChatLogin")};
    ButtonRow platforms_;
    rt::TextField &server_ = text("server"), &txtCopyright_ = text("txtCopyright");

    std::optional<GameNoticePanel> noticePanel_;
    std::optional<ServerSelectPanel> serverPanel_;
    std::optional<AccountLoginPanel> accountPanel_;
    ServerLogin serverLogin_;
    GameEntry entry_;
    bool loggedIn_ = false;
    bool isEntering_ = false;      // the game server has accepted the login
    bool awaitsPlatform_ = false;  // its SDK is initialising or logging in
};

}  // namespace korvale
