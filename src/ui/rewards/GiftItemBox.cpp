#include "ui/rewards/GiftItemBox.h"

#include "data/Goods.h"
#include "data/tables/goods/PropConfigUtil.h"

namespace korvale {

GiftItemBox::GiftItemBox(Skin skin) : BaseView(std::move(skin)) {
    nameTxt_.setTakesPointer(false);
    numTxt_.setTakesPointer(false);
    if (rt::Clip* holder = find("iconHolder")) {
        holder->removeAll();
        holder->add(icon_);
    } else {
        content().insert(icon_, 0);
    }
}

void GiftItemBox::show(const GoodsInfo& goods) {
    icon_->show(goods.srcID, 0, goods.num);
    nameTxt_.setText(PropConfigUtil::getName(goods.srcID));
    numTxt_.setText(fmt::format("x{}", goods.num));
}

}  // namespace korvale
