#pragma once

#include "ui/cells/ItemCell.h"

#include <string>

namespace korvale {

struct ShopGoodsInfo;

// The parts of a skin that tell an offer's price, its marks, and how many may still be bought.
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

// The cell of a shop's offer: the thing, its price, and how many may still be bought.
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
std::string purchaseLimit(const ShopGoodsInfo& goods);  // "今日可买3件", as markup

}  // namespace korvale
