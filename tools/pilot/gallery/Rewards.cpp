#include "data/Notifiers.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/rewards/GiftItemBox.h"
#include "ui/rewards/RewardPanels.h"

namespace korvale::pilot {

void showRewards(Sheet& sheet) {
    float x = 40;
    for (const GoodsInfo& goods : {GoodsInfo(9000001, 200), GoodsInfo(39900105, 30), GoodsInfo(5001)}) {
        sheet.add<GiftItemBox>(x, 520).show(goods);
        x += 150;
    }
    sheet.keep(std::make_shared<PopPanelQueue>());
    sheet.keep(std::make_shared<RewardPanels>());
    Obtained many, few;
    for (int i = 1; i < 8; ++i) many.goods.emplace_back(2000000 + i, i);
    few.goods = {GoodsInfo(9000002, 12000), GoodsInfo(2000057, 3)};
    ObtainNotifier::e().onObtain.emit(few);
    ObtainNotifier::e().onObtain.emit(many);
}

}  // namespace korvale::pilot
