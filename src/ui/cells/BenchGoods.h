#pragma once

#include "ui/cells/ItemCell.h"

namespace korvale {

// Goods on the component `lamps.bench`. Items are shown as a picture (`thing`), footballers and their pieces in a cell
// (`goods`), because it contains their position and title.
class BenchGoods {
public:
    explicit BenchGoods(BaseView& view);

    // Returns whether it shows a cell, which includes the count.
    bool show(const GoodsInfo& goods);

private:
    PictureSlot thing_;
    ItemCell cell_;
};

}  // namespace korvale
