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

// A row or cell of a shop's list.
class GoodsRow : public BaseView {
public:
    using BaseView::BaseView;

    virtual void show(const ShopGoodsInfo& goods, bool selected) = 0;
};

// The goods of a shop. The list is renewed when it expires or when the player pays for new goods.
class StoreGoodsPanel : public BaseView {
public:
    using MakeRow = std::function<std::unique_ptr<GoodsRow>()>;
    StoreGoodsPanel(Skin skin, ShopType type, ListOptions look, MakeRow makeRow);

    const ShopType type;
    rt::Signal<> renewed;  // the shop has other goods

    void open();
    void close();

protected:
    virtual void onOpen() {}
    virtual void onClose() {}
    virtual void onGoods() {}  // the goods or the refresh cost may have changed
    virtual void choose(const ShopGoodsInfo& goods);
    void buy(const ShopGoodsInfo& goods, std::int32_t count, std::function<void()> bought);
    void showRefreshCost();

    rt::Scope open_;  // from open() to close()
    ScrollList<GoodsRow, ShopGoodsInfo, &ShopGoodsInfo::id> goods_;

private:
    void load();
    void loadIn(int seconds);
    void showShop();
    void askToRefresh();
    void requestNewGoods();

    rt::Scope asking_;  // the question whether to pay for new goods
    std::optional<HButton> freshBtn_;
    Countdown untilRenewed_;
};

// Returns the price in diamonds of new goods; 0 while the player market has free refreshes.
std::int32_t refreshCost(const ShopInfo& shop, std::int32_t freeRefreshes);
std::string refreshTimeText(std::int64_t moment, std::int64_t now);  // "明日 05:00"

}  // namespace korvale
