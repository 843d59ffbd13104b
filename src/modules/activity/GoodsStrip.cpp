/*
 * Lays out goods in a row of item cells, which are created on demand, kept for later calls and
 * hidden when there are fewer goods.
 */
#include "modules/activity/GoodsStrip.h"

#include "ui/tips/ItemTips.h"

#include <algorithm>

namespace korvale {

void GoodsStrip::show(const std::vector<GoodsInfo>& goods) {
    constexpr float cellWidth = 133, gap = 8;
    goods_ = goods;
    while (cells_.size() < goods.size()) {
        ItemCell& cell = *cells_.emplace_back(std::make_unique<ItemCell>());
        cell.content().setScale(scale_);
        // Captures the index, not the goods, so a reused cell opens the tip of what it shows now.
        cell.content().clicked.connect(scope_, [this, i = cells_.size() - 1](rt::PointerEvent&) {
            if (i < goods_.size()) ItemTips::show(goods_[i].srcID, std::int32_t(goods_[i].num));
        });
        holder_.add(cell.content().shared_from_this());
    }
    // The last gap doesn't count: at scale 1, three goods take 3 * 141 - 8 = 415.
    const float step = (cellWidth + gap) * scale_, width = step * float(goods.size()) - gap * scale_;
    const float left = align_ == Align::Centre ? std::max(0.f, (room_ - width) / 2) : 0;
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        cells_[i]->setVisible(i < goods.size());
        if (i >= goods.size()) continue;
        cells_[i]->setPosition(left + step * float(i), 0);
        cells_[i]->show(awardLook(goods[i]));
    }
}

}  // namespace korvale
