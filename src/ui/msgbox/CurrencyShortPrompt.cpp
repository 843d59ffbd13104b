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
    const char* module;  // sells it
} offers[] = {{ErrorCodeConfig::ErrCode_Gold_Not_Enough, "钻石", "RechargeModule"},
              {ErrorCodeConfig::ErrCode_Euro_Not_Enough, "金币", "QuickBuyEuroModule"},
              {ErrorCodeConfig::ErrCode_Energy_Not_Enough, "体力", "QuickBuyEnergyModule"},
              {ErrorCodeConfig::ErrCode_Stamina_Not_Enough, "耐力", "QuickBuyStaminaModule"}};

}  // namespace

bool CurrencyShortPrompt::showShortPrompt(int errCode) {
    const Offer* offer = std::ranges::find(offers, errCode, &Offer::errCode);
    if (offer == std::end(offers)) return false;
    const std::string* text = ErrorCodeConfig::instance().dic().find(errCode);
    MsgBox::showMsgBox({.message = text ? *text : std::string(offer->currency) + "不足",
                        .buttonLabels = {"取 消", std::string("购买") + offer->currency}})
        ->answered.connect([offer](int button) {
            if (button == 1) ModuleManager::instance().open(offer->module);
        });
    return true;
}

}  // namespace korvale
