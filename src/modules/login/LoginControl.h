#pragma once

#include "modules/login/AccountLoginPanel.h"
#include "modules/login/GameEntry.h"
#include "modules/login/GameNoticePanel.h"
#include "modules/login/LoginView.h"
#include "modules/login/ServerLogin.h"
#include "modules/login/ServerSelectPanel.h"
#include "ui/module/ModuleControl.h"

#include <optional>

namespace korvale {

struct SdkResultEvent;

// The login screen. It gets an account from the platform or the game's own panel, takes it to the chosen server and,
// once that has let it in, hands over to the main screen and goes.
class LoginControl final : public FullScreenModuleControl {
public:
    LoginControl();

    void setSkin(std::shared_ptr<rt::Clip> skin) override;
    void setData(const std::any&) override { setLoggedIn(false); }

private:
    enum class LoginType { First = 0, WeChat = 1 };  // as the platforms number them

    void addEvents() override;
    void onShow() override;
    void showCopyright();

    // An account.
    void startLogin(LoginType type = LoginType::First);
    void initSdk();
    void openAccountPanel();
    void onLoginResult(const SdkResultEvent& event);
    void onOwnAccount(const std::string& account, const std::string& password);
    void setLoggedIn(bool loggedIn);

    // The way into the game.
    void enterGame();
    void onServerLogin(const wire::LoginRspMsg& answer);
    void backToScreen();
    void selectServer();

    LoginView* view_ = nullptr;
    std::optional<GameNoticePanel> noticePanel_;
    std::optional<ServerSelectPanel> serverPanel_;
    std::optional<AccountLoginPanel> accountPanel_;
    ServerLogin server_;
    GameEntry entry_;
    bool loggedIn_ = false;
    bool awaitsPlatform_ = false;  // it starts, or asks the player for his account
};

}  // namespace korvale
