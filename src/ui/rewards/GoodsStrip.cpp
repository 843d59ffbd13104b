#include "ui/rewards/GoodsStrip.h"

#include "ui/control/ClickSound.h"
#include "ui/tips/ItemTips.h"

#include <algorithm>

namespace korvale {

void GoodsStrip::show(const std::vector<GoodsInfo>& goods, float freeLeft) {
    constexpr float cellWidth = 133, cellHeight = 128, maxGap = 8, minGap = 2;
    goods_ = goods;
    while (cells_.size() < goods.size()) {
        ItemCell& cell = *cells_.emplace_back(std::make_unique<ItemCell>());
        cell.content().clicked.connect(scope_, [this, i = cells_.size() - 1](rt::PointerEvent&) {
            if (i >= goods_.size()) return;
            playClickSound();
            ItemTips::show(goods_[i].srcID, std::int32_t(goods_[i].num));
        });
        holder_.add(cell.content().shared_from_this());
    }
    const float count = std::max(1.f, float(goods.size()));
    const float missing = ((cellWidth + minGap) * count - minGap) * scale_ - holderSize_.x;
    const float extra = std::clamp(missing, 0.f, std::max(0.f, freeLeft)), room = holderSize_.x + extra;
    const float free = room / scale_ - cellWidth * count;
    const float gap = std::clamp(free / std::max(1.f, count - 1), minGap, maxGap);
    const float width = (cellWidth + gap) * count - gap;
    const float scale = std::min(scale_, room / width);
    const float spare = room - width * scale;
    const float left = (align_ == Align::Centre ? spare / 2 : align_ == Align::Right ? spare : 0) - extra;
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        cells_[i]->setVisible(i < goods.size());
        if (i >= goods.size()) continue;
        cells_[i]->content().setScale(scale);
        cells_[i]->setPosition(left + (cellWidth + gap) * scale * float(i), (holderSize_.y - cellHeight * scale) / 2);
        cells_[i]->show(awardLook(goods[i]));
    }
}

}  // namespace korvale
