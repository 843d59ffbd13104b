/*
 * Draws tips, award boxes and guide labels with sample contents. Each page of a panel creates it
 * first, hands it to the sheet and only then calls the static function that fills it. The sheet's
 * ownership keeps the panel alive after the page function returns, while the frames are still
 * being stepped and the picture is taken.
 */
#include "data/Goods.h"
#include "tools/gallery/Gallery.h"
#include "ui/guide/GuideLabel.h"
#include "ui/tips/BoxLookPanel.h"
#include "ui/tips/ItemTips.h"

namespace korvale::gallery {

namespace {

const Page thing("tips-thing", [](Sheet& sheet) {
    sheet.keep(std::make_shared<ItemTips>());
    ItemTips::show(3051401, 1);
});

const Page box("tips-box", [](Sheet& sheet) {
    sheet.keep(std::make_shared<BoxLookPanel>());
    const std::vector<GoodsInfo> goods{GoodsInfo(9000001, 200), GoodsInfo(2000006, 3)};
    BoxLookPanel::showAwards(goods, "获得<font color='#FBCF00'>12</font>个星可以获得");
});

const Page boxOfFive("tips-box-of-five", [](Sheet& sheet) {
    sheet.keep(std::make_shared<BoxLookPanel>());
    std::vector<GoodsInfo> goods;
    // Gives five goods, with ids 2000001 to 2000005 and amounts 3, 6, 9, 12 and 15.
    for (int i = 1; i < 6; ++i) goods.emplace_back(2000000 + i, i * 3);
    BoxLookPanel::showAwards(goods, "获得<font color='#FBCF00'>60</font>个任务积分可以获得");
});

const Page guide("guide-labels", [](Sheet& sheet) {
    // The four arrays run in parallel: entry i of each describes one label, so they must keep the
    // same length and order.
    const rt::Rect targets[] = {{120, 120, 120, 60}, {1040, 120, 120, 60}, {300, 420, 160, 60}, {820, 520, 160, 60}};
    const char* words[] = {"点击这里", "点击<font color='#FFF600'>比赛</font>，带领球队走向冠军",
                           "这是你的第一位球星，把他放到阵容里，他会让全队的实力大幅提升", "领取奖励"};
    const GuideLabel::Side sides[] = {GuideLabel::Side::Left, GuideLabel::Side::Right, GuideLabel::Side::Up,
                                      GuideLabel::Side::Down};
    const float ratios[] = {0.5f, 1, 0.2f, 0.5f};
    for (int i = 0; i < 4; ++i) {
        // Draws a plate as the target, because a label points at an object rather than at a
        // rectangle. The plate is on the ground before the label is asked to point at it.
        const auto plate = rt::make<rt::Shape>();
        plate->rect(targets[i], rt::Colour{0x355672, 1}, 12);
        sheet.ground().add(plate);
        sheet.add<GuideLabel>(0, 0).pointAt(*plate, sheet.ground(), words[i], sides[i], ratios[i]);
    }
});

}  // namespace

}  // namespace korvale::gallery
