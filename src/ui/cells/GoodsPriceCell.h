#pragma once

#include "ui/cells/ItemCell.h"

#include <string>

namespace korvale {

struct ShopGoodsInfo;

// The parts of a skin that show an offer's price, marks and remaining purchases.
class PriceTag {
public:
    explicit PriceTag(BaseView& skin);

    void show(const ShopGoodsInfo& goods);

private:
    rt::TextField &cost_, &limit_;
    rt::Clip& mark_;
    rt::DisplayObject& soldOut_;
    PictureSlot money_;
};

// The cell of a shop offer: the goods, the price and the remaining purchases.
class GoodsPriceCell : public ItemCell {
public:
    GoodsPriceCell() : GoodsPriceCell("assets.GoodsPriceItem") {}

    void show(const ShopGoodsInfo& goods);

protected:
    explicit GoodsPriceCell(Skin price);
    void show(const ShopGoodsInfo& goods, const CellLook& look);

    BaseView price_;

private:
    PriceTag tag_{price_};
};

CellLook offerLook(const ShopGoodsInfo& goods);
std::string purchaseLimit(const ShopGoodsInfo& goods);  // "今日可买3件", with markup

}  // namespace korvale
