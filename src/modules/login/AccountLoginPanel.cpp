/*
 * Collects a name and password on a login or a registration page, has them checked, and emits
 * loggedIn when they are accepted. Both pages lead to logIn(), which ties the request, its timeout
 * and the waiting message to `checking_`; onChecked() ends that scope and handles the outcome. The
 * remembered accounts fill the login page, gain an entry after a success and lose a password that
 * the server refuses. Showing a page also closes the account list, which lies on the login page.
 */
#include "modules/login/AccountLoginPanel.h"

#include "data/ErrorCodes.h"
#include "data/tables/GameConfigManager.h"
#include "modules/login/ServerLogin.h"
#include "sdk/GameSDK.h"
#include "ui/control/ClickSound.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/UIUtil.h"

#include <utility>

namespace korvale {
namespace {

void enter(rt::TextInput& field) {
    field.focus();
    field.selectAll();
}

void moveOn(rt::KeyEvent& event, rt::TextInput& next) {
    // A Tab that was handled elsewhere is left alone, and marking it here keeps a later handler
    // from moving the focus again.
    if (event.code != rt::key::Tab || event.handled) return;
    event.handled = true;
    enter(next);
}

}  // namespace

// The handlers capture `this`, so a Page has to stay where it was constructed. The panel holds
// both pages as members and builds them in place. Submitting the account field only moves on to
// the password; submitting the password logs in.
AccountLoginPanel::Page::Page(AccountLoginPanel& panel, std::string name)
    : registers(name == "mcReg"),
      all(panel.part(name)),
      account(panel.input(name + "/txtAccount")),
      password(panel.input(name + "/txtPassWord")),
      register_(panel.clip(name + "/btnReg")),
      close(panel.clip(name + "/btnCloses")) {
    account.keyDown.connect(panel.scope_, [this](rt::KeyEvent& event) { moveOn(event, password); });
    password.keyDown.connect(panel.scope_, [this](rt::KeyEvent& event) { moveOn(event, account); });
    account.submitted.connect(panel.scope_, [this] { enter(password); });
    password.submitted.connect(panel.scope_, [this, &panel] { panel.logIn(*this); });
}

AccountLoginPanel::AccountLoginPanel()
    : PopUpPanel("com.app.loginReg"),
      accountList_(clip("mcLogin/accountListView/accountList"), {.padding = 10, .selectable = false},
                   "com.app.accountItem",
                   [](BaseView& row, const AccountInfo& info) { row.text("accItem").setText(info.account); }) {
    // The agreement belongs to the panel's skin, so it is taken out until the player taps its
    // link, which adds it back on top.
    agreement_.removeFromParent();
    agreementText_.setAutoSize(rt::AutoSize::Left);
    UIUtil::enlargeButton(btnSelect_, {1.3f, 1.3f}, Anchor::LeftCentre);

    login_.account.focusIn.connect(scope_, [this] { showAccounts(false); });
    login_.account.edited.connect(scope_, [this] { renamed_ = true; });
    // The password is looked up only after an edit. Merely passing through the field would
    // otherwise replace a password that was just typed.
    login_.account.focusOut.connect(scope_, [this] {
        if (std::exchange(renamed_, false)) findPassword();
    });
    btnLogin_.clicked.connect(scope_, [this] { logIn(login_); });
    accountList_.clicked.connect(scope_, [this](int index) {
        fill(accountList_[index]);
        showAccounts(false);
    });
    btnSelect_.clicked.connect(scope_, [this] { showAccounts(!accountListView_.visible()); });
    login_.close.clicked.connect(scope_, [this] { close(); });
    login_.register_.clicked.connect(scope_, [this] {
        if (!agree_.selected()) return;
        // Copies what was typed on the login page before the player switched.
        if (reg_.account.text().empty() && !accounts_.find(login_.account.text())) {
            // A remembered name already has an account and isn't offered for registration. A name
            // already typed on that page isn't overwritten.
            reg_.account.setText(login_.account.text());
            reg_.password.setText(login_.password.text());
        }
        showPage(true);
    });
    reg_.register_.clicked.connect(scope_, [this] { logIn(reg_); });
    reg_.close.clicked.connect(scope_, [this] { showPage(false); });

    agree_.selectChanged.connect(scope_, [this](bool agreed) {
        login_.register_.setUsable(agreed);
        reg_.register_.setUsable(agreed);
    });
    onTap(scope_, text("txtAgreement"), [this] { addChild(agreement_); });
    closeAgreement_.clicked.connect(scope_, [this] { agreement_.removeFromParent(); });
}

void AccountLoginPanel::onOpen() {
    showPage(false);
    agree_.setSelected(true);
    // Set directly, so the buttons are right even if the selection was already true and nothing
    // changed.
    login_.register_.setUsable(true);
    reg_.register_.setUsable(true);
    accountList_.setData(accounts_.list());
    btnSelect_.setVisible(!accounts_.list().empty());
    if (!accounts_.list().empty()) fill(accounts_.list().front());
}

void AccountLoginPanel::showPage(bool registering) {
    showAccounts(false);
    login_.all.setVisible(!registering);
    reg_.all.setVisible(registering);
    txtTitle_.setText(registering ? "注册账号" : "账号登录");
}

void AccountLoginPanel::showAccounts(bool shown) {
    accountListView_.setVisible(shown);
}

void AccountLoginPanel::fill(const AccountInfo& info) {
    login_.account.setText(info.account);
    login_.password.setText(info.password);
}

void AccountLoginPanel::findPassword() {
    const AccountInfo* known = accounts_.find(login_.account.text());
    // An unknown name clears the field, so the password of the previous account isn't sent with
    // the new name.
    login_.password.setText(known ? known->password : "");
}

void AccountLoginPanel::logIn(const Page& page) {
    const std::string account = page.account.text(), password = page.password.text();
    if (account.empty() || password.empty()) return SimpleTips::showTips("账号或是密码不为空");
    if (page.registers && !agree_.selected()) return;
    // Ends an earlier attempt with its request and timeout. This has to come before showWaiting(),
    // because the end of that attempt hides the waiting message.
    checking_.end();
    MsgBox::showWaiting();
    checking_.atEnd([outside = rt::frames().beginExternalWork()] { MsgBox::hideWaiting(); });
    // Holds copies of the input, so what gets remembered is what was sent, even if the fields are
    // edited meanwhile.
    const auto checked = [this, info = AccountInfo{account, password}, registers = page.registers](const auto& check) {
        onChecked(info, registers, check);
    };
    const ServerZoneVo& zone = GameConfigManager::instance().currentZone();
    // A zone without an authentication URL has no check at this point, so the input counts as
    // accepted. A later refusal can still discard the password through forget().
    if (zone.authURL.empty()) return checked(AccountCheck{0, ""});
    // The timeout passes a default AccountCheck, which means unreadable. Answer and timeout both
    // lead to onChecked(), and the first to arrive ends `checking_` and thereby drops the other.
    rt::frames().after(checking_, ServerLogin::connectTimeout, [checked] { checked(AccountCheck{}); });
    AccountCheck::request(checking_, zone, SdkLoginResult(account, GameSDK::instance().PlatformName(), password),
                          checked);
}

void AccountLoginPanel::onChecked(const AccountInfo& info, bool registers, const AccountCheck& check) {
    const AccountInfo own = info;  // a copy, because `checking_` owns the original
    checking_.end();
    if (check.errCode == 0) {
        accounts_.remember(own.account, own.password);
        loggedIn.emit(own.account, own.password);
        return close();
    }
    // Unreadable (-1) and notSent (-2) say nothing about the password, so a remembered one
    // survives a lost connection. A positive code discards it.
    if (check.errCode > 0) accounts_.refuse(own.account, own.password);
    // A first login creates the account, so a wrong password during registration means that the
    // name already exists. The same code on the login page is shown unchanged.
    const bool taken = registers && check.errCode == errors::WrongPassword;
    (taken ? AccountCheck{errors::AccountTaken, ""} : check).showError();
}

}  // namespace korvale
