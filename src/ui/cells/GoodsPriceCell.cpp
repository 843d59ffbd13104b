/*
 * Shows a shop offer as a goods cell with a price tag. offerLook() turns the offer into a
 * CellLook, ItemCell draws it, and PriceTag fills the price skin. A subclass can pass an adapted
 * look, which changes the goods but not the tag.
 */
#include "ui/cells/GoodsPriceCell.h"

#include "data/Markup.h"
#include "data/bags/ShopInfo.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "runtime/text/TextField.h"

namespace korvale {

std::string purchaseLimit(const ShopGoodsInfo& goods) {
    // Zero or less means that there is no limit to tell.
    if (goods.buyMaxTimes <= 0) return "";
    if (goods.isLimited) return "限购" + highlight("1") + "次";
    return "今日可买" + highlight(goods.left()) + "件";
}

PriceTag::PriceTag(BaseView& skin)
    : cost_(skin.text("costValueTxt")),
      limit_(skin.text("limitedTxt")),
      mark_(skin.clip("mcMark")),
      soldOut_(skin.part("mcSoldOut")),
      money_(skin.picture("mcMoney")) {}

void PriceTag::show(const ShopGoodsInfo& goods) {
    money_.show(PropConfigUtil::getIconUrl(goods.payType));
    cost_.setText(std::to_string(goods.payValue()));
    limit_.setMarkup(purchaseLimit(goods));
    soldOut_.setVisible(goods.isSoldOut());
    mark_.setVisible(goods.isLimited || goods.isRecommend);
    // Limited wins if an offer is both. The frame is also set when neither applies, but then the
    // clip is hidden.
    mark_.gotoAndStop(goods.isLimited ? "limited" : "recommended");
    mark_.setAlpha(goods.isSoldOut() ? 0.38f : 1);
}

// The class declares price_ before tag_, so the skin exists when the tag looks up its parts in it.
GoodsPriceCell::GoodsPriceCell(Skin price) : price_(std::move(price)) {
    addChild(price_);
    setSize();
}

CellLook offerLook(const ShopGoodsInfo& goods) {
    CellLook look = awardLook(GoodsInfo(goods.propID, std::uint32_t(goods.propNum)));
    if (PropConfigUtil::isPlayer(goods.propID) || PropConfigUtil::isEquip(goods.propID)) look.level = 1;
    // A sold-out offer is dimmed in the same way as goods that the user lacks.
    look.owned = !goods.isSoldOut();
    return look;
}

void GoodsPriceCell::show(const ShopGoodsInfo& goods) {
    show(goods, offerLook(goods));
}

void GoodsPriceCell::show(const ShopGoodsInfo& goods, const CellLook& look) {
    ItemCell::show(look);
    tag_.show(goods);
}

}  // namespace korvale
