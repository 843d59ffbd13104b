/*
 * Wraps the skin of the login screen: the owner connects to the public buttons, passes a
 * LoginButtons value to show(), and sets the texts through the setters. The flags are computed
 * apart from the view, so they can be compared before anything is drawn.
 */
#pragma once

#include "data/tables/ChannelConfig.h"
#include "ui/module/ModuleView.h"

namespace korvale {

// Which ways on the login screen offers.
struct LoginButtons {
    bool enterGame = false, changeAccount = false;  // once an account is there
    bool ownAccount = false, qq = false, weChat = false;

    static LoginButtons of(bool loggedIn, bool insideLogin, const ChannelConfig& channel);
    friend bool operator==(const LoginButtons&, const LoginButtons&) = default;
};

class LoginView final : public ModuleView {
public:
    explicit LoginView(Skin skin);

    HButton btnLogin{clip("mcEnterGame/btnLogin")}, btnChangeAccount{clip("mcEnterGame/btnChangedACC")};
    HButton btnSelect{clip("btn_select")};
    HButton btnReg{clip("mcLogin/selfLogin")};
    HButton btnQQLogin{clip("mcLogin/qqLogin")}, btnWeChatLogin{clip("mcLogin/WeChatLogin")};

    void show(const LoginButtons& buttons);
    // Only the scene stays: the player is on his way.
    void hideControls();
    void setServerName(std::string_view name) { server_.setText(name); }
    void setCopyright(std::string_view markup) { txtCopyright_.setMarkup(markup); }

private:
    // These references are looked up in the skin during construction, after the base class has
    // received it, and can't be bound to another part later.
    rt::TextField &server_ = text("server"), &txtCopyright_ = text("txtCopyright");
    rt::DisplayObject& serverField_ = part("serverField");
    rt::DisplayObject &enterGamePanel_ = part("mcEnterGame"), &loginView_ = part("mcLogin");
};

}  // namespace korvale
