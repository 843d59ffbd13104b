#pragma once

#include "modules/login/AccountCheck.h"
#include "modules/login/RememberedAccounts.h"
#include "ui/control/SelectButton.h"
#include "ui/list/ScrollList.h"
#include "ui/list/ScrollView.h"
#include "ui/module/PopUpPanel.h"

#include <string>

namespace korvale {

// The login panel for the game's own accounts, used on platforms without accounts. Name and password are typed, or
// picked from earlier logins, and checked at once by the chosen server. A new account is created by its first login.
class AccountLoginPanel final : public PopUpPanel {
public:
    AccountLoginPanel();

    // Account and password; neither is ever logged.
    rt::Signal<const std::string&, const std::string&> loggedIn;
    // Discards a password that the server has refused.
    void forget(const std::string& account, const std::string& password) { accounts_.refuse(account, password); }

private:
    // A page of the panel. Login and registration have the same fields.
    struct Page {
        Page(AccountLoginPanel& panel, std::string name);

        bool registers;
        rt::DisplayObject& all;
        rt::TextInput &account, &password;
        HButton register_, close;
    };

    void onOpen() override;
    void showPage(bool registering);
    void showAccounts(bool shown);
    void fill(const AccountInfo& info);
    void findPassword();
    void logIn(const Page& page);
    void onChecked(const AccountInfo& info, bool registers, const AccountCheck& check);

    RememberedAccounts accounts_;
    bool renamed_ = false;  // the account name has been edited; its password is looked up next
    rt::Scope checking_;
    rt::TextField& txtTitle_ = text("txtTitle");
    SelectButton agree_{clip("mcAagree")};
    Page login_{*this, "mcLogin"}, reg_{*this, "mcReg"};
    HButton btnLogin_{clip("mcLogin/btnLogin")}, btnSelect_{clip("mcLogin/btnSelect")};
    rt::DisplayObject& accountListView_ = part("mcLogin/accountListView");
    ScrollList<BaseView, AccountInfo> accountList_;
    BaseView agreement_{clip("mcAgreement")};
    rt::TextField& agreementText_ = text("mcAgreement/Agreement");
    ScrollView agreementScroll_{agreementText_, {742, 368}};
    HButton closeAgreement_{clip("mcAgreement/btnCloses")};
};

}  // namespace korvale
