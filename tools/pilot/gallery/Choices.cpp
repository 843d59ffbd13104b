/*
 * Shows three interactive widgets on one page: a bar of award boxes, a paged bag of goods and a
 * list of gifts that shrinks as they are taken. Each view fills itself in its constructor and ties
 * its handlers to its own scope. All goods come from goodsFrom, and all changes stay in the views,
 * which update their own data and show it again.
 */
#include "tools/pilot/gallery/Gallery.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/PageArrows.h"
#include "ui/list/ScrollList.h"
#include "ui/rewards/AwardBar.h"
#include "ui/tips/CountPanel.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

#include <array>

namespace korvale::pilot {
namespace {

constexpr std::array ids{2000001, 2000002, 2000003, 2000004, 2000006};

// Walks through ids from first and starts over at the end, with quantities that count up from 1.
// goodsFrom(2, 7) takes the indices 2, 3, 4, 0, 1, 2, 3 in the quantities 1 to 7.
std::vector<GoodsInfo> goodsFrom(int first, int count) {
    std::vector<GoodsInfo> goods;
    for (int i = 0; i < count; ++i) goods.emplace_back(ids[std::size_t(first + i) % ids.size()], i + 1);
    return goods;
}

void showGoods(ItemCell& cell, const GoodsInfo& goods) {
    cell.show(awardLook(goods));
}

class Stars final : public AwardBar {
public:
    Stars() : AwardBar("sheet.awardBar", "个星可以获得") {
        // With 15 reached, the boxes at 7 and 14 are within reach and those at 22 and 30 aren't.
        // The last box has no goods.
        show(15, {{7, true, goodsFrom(0, 2)}, {14, false, goodsFrom(1, 3)}, {22, false, goodsFrom(2, 7)}, {30}});
        // Marks the box in a copy of the list and passes that to show(), so the bar is set up
        // again with the same number reached.
        take.connect(scope_, [this](int index) {
            std::vector<AwardBox> after = boxes();
            after[std::size_t(index)].taken = true;
            show(reached(), std::move(after));
        });
    }
};

// A tap on an item asks for the number to sell.
class Bag final : public BaseView {
public:
    Bag() : BaseView("sheet.pages") {
        goods_.setData(goodsFrom(0, 19));
        goods_.clicked.connect(scope_, [this](int i) {
            const GoodsInfo& goods = goods_[i];
            CountPanel::ask(scope_,
                            {.action = "出售",
                             .goods = goods.srcID,
                             .most = int(goods.num),
                             .note = fmt::format("拥有 {}", goods.num),
                             .currency = goods::Euro,
                             .price = [](int count) { return count * 250; }},
                            [](int count) {
                                // The answer is false for a count of 2 and true for any other, so
                                // both answers can be tried by hand.
                                SimpleTips::showTips(fmt::format("出售 {}", count));
                                return count != 2;
                            });
        });
    }

private:
    ScrollList<ItemCell, GoodsInfo> goods_{
        clip("goods"),
        {.orientation = ListOptions::Orientation::Horizontal, .padding = 2, .selectable = false, .pages = true},
        showGoods};
    // Must be declared after goods_, because members are built in this order and the arrows
    // receive the list.
    PageArrows arrows_{goods_, clip("btnLeft"), clip("btnRight")};
};

// Rows with goods and a button; taking the goods removes the row.
class Gifts final : public BaseView {
public:
    Gifts() : BaseView("sheet.gifts") {
        for (int i = 1; i <= 12; ++i) gifts_.push_back(i);
        rows_.update(gifts_);
        rows_.clicked.connect(scope_, [this](int i) { SimpleTips::showTips(fmt::format("礼包{}", rows_[i])); });
    }

private:
    struct Row final : BaseView {
        explicit Row(Gifts& gifts) : BaseView("sheet.gift") {
            take.clicked.connect(scope_, [this, &gifts] { gifts.take(*this); });
        }
        ScrollList<ItemCell, GoodsInfo> goods{
            clip("goods"), {.orientation = ListOptions::Orientation::Horizontal, .padding = 10}, showGoods};
        HButton take{clip("take")};
    };
    void take(const Row& row) {
        // The row's gift number is looked up while the list still matches gifts_. Erasing by value
        // removes one gift, as the numbers 1 to 12 are all different.
        std::erase(gifts_, rows_[rows_.indexOf(row)]);
        rows_.update(gifts_);
    }

    std::vector<int> gifts_;
    ScrollList<Row, int> rows_{clip("rows"),
                               {.padding = 8},
                               [this] { return std::make_unique<Row>(*this); },
                               [](Row& row, int gift, ListRowState place) {
                                   row.text("name").setText(fmt::format("礼包{}", gift));
                                   row.part("badge").setVisible(place.selected);
                                   // Gift 7 gets 1 + 7 % 5 = 3 goods, starting at index 7 % 5 = 2
                                   // of ids.
                                   row.goods.setData(goodsFrom(gift, 1 + gift % 5));
                               }};
};

}  // namespace

void showChoices(Sheet& sheet) {
    sheet.add<Stars>(40, 40);
    sheet.add<Bag>(40, 190);
    sheet.add<Gifts>(40, 390);
}

}  // namespace korvale::pilot
