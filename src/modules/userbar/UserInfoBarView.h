#pragma once

#include "modules/userbar/UserFightDetailPanel.h"
#include "ui/control/NumberRoll.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/ModuleView.h"

#include <optional>

namespace korvale {

// The strip along the top of the screen: what the player can spend, and how strong his line-up is.
class UserInfoBarView : public ModuleView {
public:
    explicit UserInfoBarView(Skin skin);

    void refresh() override;
    void showFightPower();
    void rollFightPower();  // from what is shown to what the line-up has now
    void refreshMessageMark();

private:
    void opens(HButton& button, std::string_view moduleId);

    HButton addGold_{clip("addGoldBtn")}, addEuro_{clip("addEuroBtn")}, addEnergy_{clip("addEnergyBtn")},
        addStamina_{clip("addStaminaBtn")}, message_{clip("messageBtn")};
    std::optional<HButton> fight_;
    std::optional<UserFightDetailPanel> fightDetail_;
    NumberRoll fightRoll_{text("fightTxt")};
};

// That of the main screen shows the user too.
class HomeUserInfoBarView : public UserInfoBarView {
public:
    explicit HomeUserInfoBarView(Skin skin);

    void refresh() override;
    void showMailMark(bool unread) { part("mailTipsMark").setVisible(unread); }

private:
    void tap(rt::Point at);

    HButton mail_{clip("mailBtn")}, set_{clip("setBtn")};
    rt::Picture &portrait_ = picture("portrait"), &vip_ = picture("vip");
    PictureSlot portraitSlot_{portrait_};
};

}  // namespace korvale
