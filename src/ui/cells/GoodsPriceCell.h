#pragma once

#include "ui/cells/ItemCell.h"

#include <string>

namespace korvale {

struct ShopGoodsInfo;

// The cell of a shop's offer: the thing, its price, and how many may still be bought.
class GoodsPriceCell : public ItemCell {
public:
    GoodsPriceCell() : GoodsPriceCell("assets.GoodsPriceItem") {}

    void show(const ShopGoodsInfo& goods);

protected:
    explicit GoodsPriceCell(Skin price);
    static CellLook offerLook(const ShopGoodsInfo& goods);
    void show(const ShopGoodsInfo& goods, const CellLook& look);

    BaseView price_;

private:
    rt::Clip& mark_ = price_.clip("mcMark");
    rt::DisplayObject& soldOut_ = price_.part("mcSoldOut");
    PictureSlot money_{price_.picture("mcMoney")};
};

std::string purchaseLimit(const ShopGoodsInfo& goods);  // "今日可买3件", as markup

}  // namespace korvale
