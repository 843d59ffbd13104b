/*
 * Offers the next purchase of one kind and closes after it has succeeded. The price, amount and
 * remaining count come from the QuickBuy, and the view is written anew whenever the counts or the
 * VIP level change. A click passes the daily limit and then the means of payment before the
 * request goes out. The same panel serves three kinds, each registered as a module of its own.
 */
#include "data/GameDefine.h"
#include "data/Markup.h"
#include "data/shop/QuickBuys.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "modules/store/Purchase.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

// Sells a fixed amount of one currency. Each further purchase of the day costs more.
class QuickBuyControl : public PopUpModuleControl {
public:
    QuickBuyControl(ModuleSetup setup, const QuickBuy& kind) : PopUpModuleControl(std::move(setup)), kind_(kind) {
        buy_.clicked.connect(scope_, [this] { tryToBuy(); });
    }

private:
    void onOpen() override {
        // The answer is bound to openScope_ and doesn't arrive after the panel has closed, so a
        // purchase cut off that way would otherwise block the button for good.
        buying_ = false;
        UserNotifier::e().onVIPUpgrade.connect(openScope_, [this](std::int32_t) { updateView(); });
        QuickBuys::instance().counted.connect(openScope_, [this] { updateView(); });
        updateView();
    }

    void updateView() {
        const BuyAttributeVo* next = kind_.next();
        if (!next) return;
        // Can be negative: with a maximum of 3 and 4 bought, the text shows 0 and the button isn't
        // usable.
        const std::int32_t left = kind_.maxToday() - kind_.boughtToday();
        text("titleTxt").setText(fmt::format("购买{}", GameDefine::currencyName(next->obtainId())));
        text("timesTxt").setText(std::to_string(std::max(0, left)));
        text("priceTxt").setText(std::to_string(next->price));
        text("txtNum").setText(fmt::format("x{}", next->itemCount()));
        goods_.show(PropConfigUtil::getIconUrl(next->obtainId()));
        buy_.setUsable(left > 0);
    }

    void tryToBuy() {
        // The purchase is read afresh at the click, as price and goods can differ from those at
        // opening. buying_ swallows further clicks until the answer is there.
        const BuyAttributeVo* next = kind_.next();
        if (!next || buying_) return;
        // Tested before the payment, so a player at the limit learns about the limit and not about
        // missing money.
        if (kind_.boughtToday() >= kind_.maxToday()) return explainLimit(next->obtainId());
        if (!canPay(next->sellType, next->price)) return;
        buying_ = true;
        QuickBuys::instance().buy(kind_, rt::bound(openScope_, [this](Outcome outcome) {
                                      buying_ = false;
                                      // After a refusal the panel stays open with current numbers;
                                      // anything else closes it.
                                      outcome.isRefusal() ? updateView() : hide();
                                  }));
    }

    // Below the highest VIP level the message offers the way to a higher one; at the highest there
    // is nothing to gain, so it just states the limit.
    void explainLimit(std::int32_t goods) {
        const std::string_view name = GameDefine::currencyName(goods);
        if (UserData::instance().userInfo.vipLv() >= VipConfig::instance().maxVipLevel()) {
            MsgBox::showMsgBox(
                {.message = fmt::format("您今天{}购买次数已达到上限。", PropConfigUtil::getName(goods))});
            return;
        }
        const std::string bought = colorText(std::to_string(kind_.boughtToday()), themeColour("hot"));
        MsgBox::showMsgBox(
            openScope_,
            {.message = fmt::format("今日已购买{} {} 次。\n购买{}次数不足，提升vip等级可获得更多的购买次数。", name,
                                    bought, name),
             .buttonLabels = {"取 消", "提升VIP"}},
            [](int button) {
                // Buttons count from 0, so 1 is the second label, which leads to the recharge
                // panel.
                if (button == 1) ModuleManager::instance().open(ModuleIds::RechargeModule);
            });
    }

    // A reference, so the kind must outlive the panel; the three used below are template arguments
    // and have static storage.
    const QuickBuy& kind_;
    HButton buy_{clip("btn0")};
    PictureSlot goods_{picture("goods")};
    bool buying_ = false;
};

// Binds the kind at compile time, which leaves a constructor that takes just the setup, as
// ModuleClass<MessageControl> also uses.
template <const QuickBuy& kind>
struct Sells final : QuickBuyControl {
    explicit Sells(ModuleSetup setup) : QuickBuyControl(std::move(setup), kind) {}
};
const ModuleClass<Sells<buysEnergy>> energy("QuickBuyControl");
const ModuleClass<Sells<buysEuro>> euro("QuickBuyEuroControl");
const ModuleClass<Sells<buysStamina>> stamina("QuickBuyStaminaControl");

}  // namespace
}  // namespace korvale
