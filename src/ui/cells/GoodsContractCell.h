#pragma once

#include "ui/cells/GoodsPriceCell.h"

namespace korvale {

// The cell of an offer of the transfer market: whom it is about, and how far the club is with him.
class GoodsContractCell : public GoodsPriceCell {
public:
    GoodsContractCell() : GoodsPriceCell("assets.GoodsPriceItemContract") {}

    void show(const ShopGoodsInfo& goods);
};

}  // namespace korvale
