#pragma once

#include "modules/userbar/UserFightDetailPanel.h"
#include "ui/control/NumberRoll.h"
#include "ui/module/ModuleControl.h"

#include <optional>

namespace korvale {

// The info bar along the top of the screen: the player's currencies, and the power of his line-up.
class UserInfoBar : public ModuleControl {
public:
    explicit UserInfoBar(ModuleSetup setup);

protected:
    void onOpen() override;
    void onCloseClick() override {}
    virtual void showUser();

private:
    void opens(HButton& button, std::string_view moduleId);
    void showMessageMark();
    void showFightPower(bool rolling);

    HButton addGold_{clip("addGoldBtn")}, addEuro_{clip("addEuroBtn")}, addEnergy_{clip("addEnergyBtn")},
        addStamina_{clip("addStaminaBtn")}, message_{clip("messageBtn")};
    std::optional<HButton> fight_;
    std::optional<UserFightDetailPanel> fightDetail_;
    NumberRoll fightRoll_{text("fightTxt")};
};

}  // namespace korvale
