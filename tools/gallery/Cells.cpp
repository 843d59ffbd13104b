/*
 * Draws item and player cells in their various states, each with a caption. The pages register
 * themselves while the program starts, but their functions run only when a page is drawn; they
 * read the configuration tables, which must be loaded by then. Rows places the cells one after
 * another, and a look is often changed step by step between them, so the order of the lines
 * matters.
 */
#include "data/tables/ChipConfig.h"
#include "data/tables/PlayerConfig.h"
#include "tools/gallery/Gallery.h"
#include "ui/cells/ItemCell.h"

namespace korvale::gallery {

namespace {

// Cells in rows, each with a word about it.
struct Rows {
    // Holds the place of the next cell, so one Rows object serves one sheet from its top left
    // corner.
    Sheet& sheet;
    float x = 20, y = 16;

    ItemCell& add(const CellLook& look, const char* word) {
        auto& cell = sheet.add<ItemCell>(x, y);
        cell.show(look);
        sheet.say(x + 4, y + 130, word);
        x += 155;
        // Eight cells fit in a row, at x = 20, 175 and so on to 1105; the next x, 1260, is past
        // the limit and starts a new row 172 lower.
        if (x > 1150) x = 20, y += 172;
        return cell;
    }
};

// The id must exist in the table, because the pointer is dereferenced without a check.
const PlayerConfigInfo& player(std::int32_t id) {
    return *PlayerConfig::instance().getPlayerConfig(id);
}

const Page things("cells-things", [](Sheet& sheet) {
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
    // One look serves all the marks, each replacing the one before.
    CellLook look = awardLook(GoodsInfo(2000058, 5));
    for (const auto& [mark, word] : {std::pair{CellMark::New, "新"},
                                     {CellMark::Must, "必得"},
                                     {CellMark::InUse, "使用中"},
                                     {CellMark::Ready, "可领取"},
                                     {CellMark::Taken, "已领取"}}) {
        look.mark = mark;
        rows.add(look, word);
    }
    for (const auto kind : {ExclusiveKind::Place, ExclusiveKind::Club, ExclusiveKind::Player}) {
        // Starts from a fresh look for each kind, so nothing carries over from the last.
        CellLook equip = levelledAwardLook(GoodsInfo(3051113));
        equip.exclusive = kind;
        rows.add(equip, "专属");
    }
    rows.add({}, "空");
    rows.add({}, "空位").showPlace();
    rows.add({}, "未开启").showPlace(25);
});

const Page players("cells-players", [](Sheet& sheet) {
    Rows rows{sheet};
    // Shows one player for each quality from 1 to 5, in a single pass: the first of quality 1,
    // then the next of quality 2 after it. A quality missing from the table ends the series.
    int quality = 0;
    for (const PlayerConfigInfo& p : PlayerConfig::instance().players())
        if (p.quality == quality + 1 && p.quality < 6) {
            ++quality;
            rows.add(playerLook(p), p.qualityName());
        }
    // The changes add up from here: the cell with evolve 3 still has five stars and level 48. Only
    // the vitality is taken back before the cell of a player who isn't owned.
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
    look.vitality.reset();
    look.owned = false;
    rows.add(look, "未拥有");
    // Names of one, five, six and seven characters, and one already shortened with dots, show how
    // the cell fits its text.
    for (const char* name : {"一", "一二三四五", "一二三四五六", "一二三四五六七", "弗拉基米.."}) {
        CellLook named = playerLook(player(5002));
        named.name = name;
        rows.add(named, "名称");
    }
});

}  // namespace

}  // namespace korvale::gallery
