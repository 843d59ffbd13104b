#pragma once

#include "data/Goods.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <vector>

namespace korvale {

// A row of a few goods, closer together and at last smaller where there are too many for the holder; a tap tells what
// each is.
class GoodsStrip {
public:
    enum class Align { Left, Centre };
    GoodsStrip(rt::Clip& holder, float scale, Align align = Align::Left)
        : holder_(holder), scale_(scale), align_(align), room_{holder.width(), holder.height()} {}

    void show(const std::vector<GoodsInfo>& goods);

private:
    rt::Clip& holder_;
    const float scale_;
    const Align align_;
    const rt::Point room_;
    std::vector<std::unique_ptr<ItemCell>> cells_;
    std::vector<GoodsInfo> goods_;
    rt::Scope scope_;
};

}  // namespace korvale
