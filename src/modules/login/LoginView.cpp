/*
 * Works out which login buttons to offer and switches the matching parts of the skin on or off.
 * LoginButtons::of() turns the login state and the channel settings into flags; show() applies the
 * flags to the buttons and their two panels, so a new call replaces the result of the last one.
 */
#include "modules/login/LoginView.h"

#include "startup/GameConfigManager.h"
#include "ui/util/UIUtil.h"

namespace korvale {

LoginButtons LoginButtons::of(bool loggedIn, bool insideLogin, const ChannelConfig& channel) {
    // The flags left out stay false, so a logged-in player gets no login buttons.
    if (loggedIn) return {.enterGame = true, .changeAccount = channel.enableSwitchAccount};
    LoginButtons buttons{.ownAccount = insideLogin, .qq = channel.isQQLogin, .weChat = channel.isWXLogin};
    // The platform asks for the account itself when the player wants to enter.
    buttons.enterGame = !buttons.ownAccount && !buttons.qq && !buttons.weChat;
    return buttons;
}

LoginView::LoginView(Skin skin) : ModuleView(std::move(skin)) {
    txtCopyright_.setText("");
    text("txtVersions").setText("当前版本:" + GameConfigManager::instance().version());
    UIUtil::enlargeButton(btnLogin, {1.2f, 1.2f}, Anchor::LeftCentre);
    UIUtil::enlargeButton(btnSelect, {1.2f, 1.2f}, Anchor::LeftCentre);
    server_.setTakesPointer(false);
}

void LoginView::hideControls() {
    // Has to come first: show() makes the server field, name and selection button visible again.
    show({});
    serverField_.setVisible(false);
    server_.setVisible(false);
    btnSelect.setVisible(false);
}

void LoginView::show(const LoginButtons& buttons) {
    serverField_.setVisible(true);
    server_.setVisible(true);
    btnSelect.setVisible(true);
    enterGamePanel_.setVisible(buttons.enterGame);
    btnLogin.setVisible(buttons.enterGame);
    btnChangeAccount.setVisible(buttons.changeAccount);
    loginView_.setVisible(buttons.ownAccount || buttons.qq || buttons.weChat);
    btnReg.setVisible(buttons.ownAccount);
    btnQQLogin.setVisible(buttons.qq);
    btnWeChatLogin.setVisible(buttons.weChat);
}

}  // namespace korvale
