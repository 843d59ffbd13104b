/*
 * Opens an item tip, a panel with the contents of an award box, and guide labels that point at
 * drawn plates from four sides. The first two appear without the sheet.
 */
#include "data/Goods.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/guide/GuideLabel.h"
#include "ui/tips/BoxLookPanel.h"
#include "ui/tips/ItemTips.h"

namespace korvale::pilot {

void showThingTips(Sheet&) {
    ItemTips::show(3051401);
}

void showAwardBox(Sheet&) {
    std::vector<GoodsInfo> goods;
    // The last digit of the id becomes the quantity: 1, 2, 3, 4 and 6.
    for (const int id : {2000001, 2000002, 2000003, 2000004, 2000006}) goods.emplace_back(id, id % 10);
    BoxLookPanel::showAwards(goods, "获得<font color='#FBCF00'>60</font>个任务积分可以获得");
}

void showGuideLabels(Sheet& sheet) {
    struct Label {
        rt::Rect target;
        const char* words;
        GuideLabel::Side side;
        float ratio;
    };
    const Label labels[] = {
        {{120, 120, 120, 60}, "点击这里", GuideLabel::Side::Left, 0.5f},
        {{1040, 120, 120, 60}, "点击<font color='#FFF600'>比赛</font>，带领球队走向冠军", GuideLabel::Side::Right, 1},
        {{300, 420, 160, 60},
         "这是你的第一位球星，把他放到阵容里，他会让全队的实力大幅提升",
         GuideLabel::Side::Up,
         0.2f},
        {{820, 520, 160, 60}, "领取奖励", GuideLabel::Side::Down, 0.5f}};
    for (const Label& label : labels) {
        // The plate stands in for a button. It stays at the origin with the rectangle drawn at the
        // target's coordinates, and it is added before its label, so the label lies above it.
        const auto plate = rt::make<rt::Shape>();
        plate->rect(label.target, rt::Colour{0x355672, 1}, 12);
        sheet.ground().add(plate);
        sheet.add<GuideLabel>(0, 0).pointAt(*plate, sheet.ground(), label.words, label.side, label.ratio);
    }
}

}  // namespace korvale::pilot
