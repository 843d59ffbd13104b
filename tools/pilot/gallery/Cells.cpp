/*
 * Fills gallery pages with cells for goods, players, shop offers and bag contents, each in several
 * states. The pages build a CellLook from made-up data or from the tables, change single fields of
 * it and hand it to a cell. Rows places such cells from left to right and adds captions, while the
 * shop page and the lower part of the records page use fixed positions.
 */
#include "data/bags/ShopInfo.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/squad/PlayerConfig.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/cells/FormationSlotCell.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/cells/ItemCell.h"
#include "ui/cells/RecoveryCheckCell.h"
#include "ui/cells/RecoverySlotCell.h"

namespace korvale::pilot {
namespace {

// Rows of cells with captions.
struct Rows {
    Sheet& sheet;
    float x = 20, y = 16;

    // Places a cell with its caption 130 below its top and moves on by 155. Eight cells fit in a
    // row: the eighth stands at 1105, and the next x of 1260 exceeds 1150, so the position returns
    // to 20 and moves down by 172. The reference stays valid because the sheet keeps the cell.
    ItemCell& add(const CellLook& look, const char* word) {
        auto& cell = sheet.add<ItemCell>(x, y);
        cell.show(look);
        sheet.say(x + 4, y + 130, word);
        x += 155;
        if (x > 1150) x = 20, y += 172;
        return cell;
    }
};

// The id must exist in the player table, because the result of the lookup is dereferenced
// directly.
const PlayerConfigInfo& player(std::int32_t id) {
    return *PlayerConfig::instance().getPlayerConfig(id);
}

ShopGoodsInfo offer(std::int32_t propId, std::int32_t price, std::int32_t bought, std::int32_t limit) {
    ShopGoodsInfo goods;
    goods.propID = propId, goods.propNum = 1;
    goods.payType = goods::Diamonds;
    goods.originPrice = goods.priceMax = price;
    goods.buyTimes = bought, goods.buyMaxTimes = limit;
    return goods;
}

}  // namespace

void showThings(Sheet& sheet) {
    Rows rows{sheet};
    rows.add(awardLook(GoodsInfo(2000001, 12)), "物品 x12");
    rows.add(awardLook(GoodsInfo(9000002, 129999)), "金币");
    rows.add(awardLook(GoodsInfo(9000001, 200)), "钻石").setSelected(true);
    rows.add(awardLook(GoodsInfo(3051111)), "装备");
    rows.add(levelledAwardLook(GoodsInfo(3051112)), "装备 等级");
    rows.add(awardLook(GoodsInfo(39900105, 30)), "碎片");
    rows.add(awardLook(GoodsInfo(39900105, 30)), "碎片 选中").setSelected(true);
    rows.add(awardLook(GoodsInfo(6001, 3)), "经验卡");
    rows.add(awardLook(GoodsInfo(3052001)), "代言卡");
    rows.add(plainAwardLook(GoodsInfo(2000057, 5)), "无名称");
    CellLook look = awardLook(GoodsInfo(2000058, 5));
    for (const auto& [mark, word] : {std::pair{CellMark::New, "新"},
                                     {CellMark::Must, "必得"},
                                     {CellMark::InUse, "使用中"},
                                     {CellMark::Ready, "可领取"},
                                     {CellMark::Taken, "已领取"}}) {
        // One look serves all five cells, and each round overwrites the mark of the round before.
        look.mark = mark;
        rows.add(look, word);
    }
    for (const auto kind : {ExclusiveKind::Place, ExclusiveKind::Club, ExclusiveKind::Player}) {
        CellLook equip = levelledAwardLook(GoodsInfo(3051113));
        equip.exclusive = kind;
        rows.add(equip, "专属");
    }
    rows.add({}, "空");
    rows.add({}, "空位").showPlace();
    rows.add({}, "未开启").showPlace(25);
}

void showPlayers(Sheet& sheet) {
    Rows rows{sheet};
    int quality = 0;
    // Takes the first player of quality 1, then the next one of quality 2 after it, and so on up
    // to 5. With the qualities 1, 1, 3, 2, 3 it takes the first, the fourth and the fifth player.
    for (const PlayerConfigInfo& p : PlayerConfig::instance().players())
        if (p.quality == quality + 1 && p.quality < 6) {
            ++quality;
            rows.add(playerLook(p), p.qualityName());
        }
    // The changes to this look add up from cell to cell: the one with evolve 3 still has five
    // stars and level 48.
    CellLook look = playerLook(player(5001));
    look.stars = 3;
    look.level = 48;
    rows.add(look, "三星");
    look.stars = 5;
    rows.add(look, "五星").setSelected(true);
    look.evolve = 3;
    rows.add(look, "进化 3");
    look.vitality = 0.6;
    rows.add(look, "体力");
    // Without the reset the next cell would still carry the vitality of 0.6.
    look.vitality.reset();
    look.owned = false;
    rows.add(look, "未拥有");
    for (const char* name :
         {"一", "一二三四五", "一二三四五六", "一二三四五六七", "弗拉基米..", "远山登山装备·签名笔"}) {
        CellLook named = playerLook(player(5002));
        named.name = name;
        rows.add(named, "名称");
    }
}

void showShops(Sheet& sheet) {
    ShopGoodsInfo goods[] = {offer(2000001, 60, 0, 0),   offer(2000006, 100, 1, 3), offer(39900105, 350, 3, 3),
                             offer(3051401, 1280, 0, 1), offer(5001, 12800, 0, 1),  offer(2000054, 50, 0, 10)};
    goods[3].isLimited = true;
    goods[4].isRecommend = true;
    goods[5].payType = goods::LadderScore;
    float x = 24;
    for (const ShopGoodsInfo& one : goods) {
        sheet.add<GoodsPriceCell>(x, 24).show(one);
        x += 170;
    }
}

void showRecords(Sheet& sheet) {
    Rows rows{sheet};
    PlayerInfo star(5001);
    star.fixedLevel = 62, star.star = 5, star.evolve = 2;
    rows.add(playerLook(star), "阵容");
    CellLook tired = playerLook(star);
    // A vit of 150 gives 0.4, and one of 75 gives 0.2.
    tired.vitality = star.vit / 150.0 * 0.4;
    rows.add(tired, "阵容 体力");
    rows.add(bagPlayerLook(star), "背包球员");
    rows.add(bagPlayerLook(PlayerInfo(6001)), "背包经验卡");
    rows.add(gearLook(PlayerEquipInfo("1", 3051401, 12, 2)), "背包装备");
    rows.add(gearLook(AdCardItemInfo("2", 3052001, 3, 1)), "代言卡");
    rows.add(itemLook(GoodsInfo(2000054, 30)), "背包物品");
    rows.add(itemLook(GoodsInfo(2010001, 1)), "球衣");

    // The eight cells above fill exactly one row. A ninth would start at y 188 and run into the
    // cells placed here at y 210.
    auto& laid = sheet.add<RecoverySlotCell>(24, 210);
    laid.show(gearLook(PlayerEquipInfo("1", 3051401, 12, 2)));
    for (const bool chosen : {false, true}) {
        auto& row = sheet.add<RecoveryCheckCell>(chosen ? 380 : 200, 210);
        const PlayerEquipInfo boots("1", 3051401, 12, 2);
        row.show(gearLook(boots), recoveryPower(boots));
        row.setSelected(chosen);
    }

    for (int position = 1; position <= 4; ++position) {
        auto& slot = sheet.add<FormationSlotCell>(24 + float(position - 1) * 170, 440);
        slot.show(player(5000 + position));
        // The first slot stays without a bonus. The others get 0.1, 0.15 and 0.2, with true for
        // the second and fourth.
        if (position > 1) slot.showBonus(TacticsBonus{0.05 * position, position % 2 == 0});
    }
}

}  // namespace korvale::pilot
