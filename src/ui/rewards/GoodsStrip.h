#pragma once

#include "data/Goods.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <vector>

namespace korvale {

// A row of goods. If the holder is too narrow for them, they move closer together, then get smaller. A tap on goods
// shows their tips.
class GoodsStrip {
public:
    enum class Align { Left, Centre, Right };
    GoodsStrip(rt::Clip& holder, float scale, Align align = Align::Left)
        : holder_(holder), scale_(scale), align_(align), holderSize_{holder.width(), holder.height()} {}

    // Goods that don't fit also use `freeLeft`, the free space to the left of the holder.
    void show(const std::vector<GoodsInfo>& goods, float freeLeft = 0);

private:
    rt::Clip& holder_;
    const float scale_;
    const Align align_;
    const rt::Point holderSize_;
    std::vector<std::unique_ptr<ItemCell>> cells_;
    std::vector<GoodsInfo> goods_;
    rt::Scope scope_;
};

}  // namespace korvale
