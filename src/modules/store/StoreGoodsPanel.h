#pragma once

#include "data/shop/ShopData.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/util/Countdown.h"

#include <memory>
#include <optional>
#include <string>

namespace korvale {

// An offer as a shop's list shows it.
class GoodsRow : public BaseView {
public:
    using BaseView::BaseView;

    virtual void show(const ShopGoodsInfo& goods, bool selected) = 0;
};

template <std::derived_from<GoodsPriceCell> Cell>
class CellRow final : public GoodsRow {
public:
    // The cell stands in "cell" of the skin. What reaches beyond `size` lies over the next row.
    CellRow(const char* skin, float scale, rt::Point size) : GoodsRow(skin) {
        setSize(size.x, size.y);
        cell_.content().setScale(scale);
        clip("cell").add(cell_.content().shared_from_this());
        clip("cell").setInteractiveChildren(false);  // all of the row is tapped
    }

    void show(const ShopGoodsInfo& goods, bool selected) override {
        cell_.show(goods);
        cell_.setSelected(selected);
    }

private:
    Cell cell_;
};

// A shop's goods, as long as it is open: they change when their time has come, and before that on demand. A tap on
// some asks how many are bought.
class StoreGoodsPanel : public BaseView {
public:
    using MakeRow = std::function<std::unique_ptr<GoodsRow>()>;
    StoreGoodsPanel(Skin skin, ShopType type, ListOptions look, MakeRow makeRow);

    const ShopType type;
    rt::Signal<> renewed;  // it has other goods

    void open();
    void close();

protected:
    virtual void onOpen() {}
    virtual void onClose() {}
    virtual void onGoods() {}  // what is shown of them may have changed
    virtual void choose(const ShopGoodsInfo& goods);
    void buy(const ShopGoodsInfo& goods, std::int32_t count, std::function<void()> bought);
    void showRefreshCost();

    rt::Scope open_;  // the player sees it
    ScrollList<GoodsRow, ShopGoodsInfo, &ShopGoodsInfo::id> goods_;

private:
    void load();
    void loadIn(int seconds);
    void showShop();
    void askToRefresh();
    void requestNewGoods();

    std::optional<HButton> freshBtn_;
    Countdown untilRenewed_;
};

// The cost of new goods on demand; nothing as long as the player market has free ones left.
std::int32_t refreshCost(const ShopInfo& shop, std::int32_t freeRefreshes);
std::string refreshTimeText(std::int64_t moment, std::int64_t now);  // "明日 05:00"

}  // namespace korvale
