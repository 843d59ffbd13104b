/*
 * Checks and sends purchases, with or without a question first. askToBuy() asks for a quantity and
 * passes it to buyOffer(), which tests the funds, then the offer, and only then sends the request.
 * askToPay() is the counterpart for spending diamonds on other things; it shares canPay() with
 * buyOffer().
 */
#include "modules/store/Purchase.h"

#include "data/bags/BagData.h"
#include "data/tables/texts/ErrorCodeConfig.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/CountPanel.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// Compares item and price as well as the id, so an offer that was replaced under the same id while
// the player was deciding isn't bought by mistake.
bool isStillOffered(ShopType type, const ShopGoodsInfo& offer) {
    const ShopInfo* shop = ShopData::instance().getShop(type);
    return shop && std::ranges::any_of(shop->goods, [&](const ShopGoodsInfo& now) {
               return now.id == offer.id && now.propID == offer.propID && now.payValue() == offer.payValue();
           });
}

}  // namespace

bool canPay(std::int32_t currency, std::int64_t price) {
    if (std::int64_t(BagData::instance().getItemNum(currency)) >= price) return true;
    MsgBox::showErrorMsgBox(ErrorCodeConfig::errorCodeOfCurrency(currency));
    return false;
}

void askToPay(rt::Scope& scope, std::int32_t diamonds, std::string_view purpose, std::function<void()> agreed,
              std::int32_t maxUnasked) {
    // The funds are tested when the player agrees, not when the question appears, since the
    // balance may change in between.
    const auto pay = [diamonds, agreed = std::move(agreed)] {
        if (canPay(goods::Diamonds, diamonds)) agreed();
    };
    if (diamonds <= maxUnasked) return pay();
    MsgBox::showMsgBox(scope,
                       {.title = "支付确认",
                        .message = fmt::format("是否花费 {} 钻石{}", diamonds, purpose),
                        .buttonLabels = {"取 消", "确 认"}},
                       [pay](int button) {
                           // The number is the position in buttonLabels: 0 cancels, 1 confirms.
                           if (button == 1) pay();
                       });
}

bool buyOffer(ShopType shop, const ShopGoodsInfo& offer, std::int32_t count, Bought bought) {
    if (count <= 0 || !canPay(offer.payType, offer.getTotalPrice(count))) return false;
    if (!isStillOffered(shop, offer)) {
        SimpleTips::showTips("货架刚刚换新，请重新选择");
        return false;
    }
    // The true returned below means that the request was sent; whether it succeeded is known only
    // in this callback.
    ShopData::instance().buy(shop, offer.id, count, [bought = std::move(bought)](Outcome outcome) {
        if (outcome.succeeded() && bought) bought();
    });
    return true;
}

void askToBuy(rt::Scope& scope, ShopType shop, const ShopGoodsInfo& offer, Bought bought) {
    if (offer.isSoldOut()) return;
    // Both lambdas copy the offer, because the question can outlast the list entry it came from.
    CountPanel::ask(scope,
                    {.action = offer.payType == goods::ScoutScore ? "兑换" : "购买",
                     .goods = offer.propID,
                     .portion = offer.propNum,
                     .most = offer.left(),
                     .note = purchaseLimit(offer),
                     .currency = offer.payType,
                     .price = [offer](int count) { return std::int64_t(offer.getTotalPrice(count)); },
                     .isPaid = true},
                    [=](int count) { return buyOffer(shop, offer, count, bought); });
}

}  // namespace korvale
