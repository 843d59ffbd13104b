/*
 * Looks up an error code in a small table of currencies and, on a match, opens a dialog whose
 * second button leads to the module that sells the currency. The return value tells the caller
 * whether the error has been dealt with or still needs a message.
 */
#include "ui/msgbox/CurrencyShortPrompt.h"

#include "data/tables/texts/ErrorCodeConfig.h"
#include "ui/module/ModuleManager.h"
#include "ui/msgbox/MsgBox.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr struct Offer {
    int errCode;
    const char* currency;
    std::string_view module;  // where it can be bought
} offers[] = {{errors::NoDiamonds, "钻石", ModuleIds::RechargeModule},
              {errors::NoEuro, "金币", ModuleIds::QuickBuyEuroModule},
              {errors::NoEnergy, "体力", ModuleIds::QuickBuyEnergyModule},
              {errors::NoStamina, "耐力", ModuleIds::QuickBuyStaminaModule}};

}  // namespace

bool CurrencyShortPrompt::showShortPrompt(int errCode) {
    const Offer* offer = std::ranges::find(offers, errCode, &Offer::errCode);
    if (offer == std::end(offers)) return false;
    // If there is no text for the code, the message is made from the currency's name.
    const std::string* text = ErrorCodeConfig::instance().dic().find(errCode);
    MsgBox::showMsgBox({.message = text ? *text : std::string(offer->currency) + "不足",
                        .buttonLabels = {"取 消", std::string("购买") + offer->currency}})
        ->answered.connect([offer](int button) {
            // Button 0 and the close button's -1 do nothing. The offer points into a static table,
            // so it outlives the dialog.
            if (button == 1) ModuleManager::instance().open(offer->module);
        });
    return true;
}

}  // namespace korvale
