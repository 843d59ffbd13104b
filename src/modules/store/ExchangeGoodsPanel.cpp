/*
 * Shows the selected item with its price and plays its fall when it is bought. A click on a row
 * only selects; the button starts exchange(), which buys through the base class and hands
 * giveOut() over as the success callback. giveOut() plays the fall and then lets the next item
 * move up in the row. Rows read fallingGoods_ by reference and hide the item with that id. The
 * ladder variant adds a stepper that supplies count() and the total price.
 */
#include "modules/store/ExchangeGoodsPanel.h"

#include "data/tables/goods/PropConfigUtil.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/tips/ItemTips.h"

#include <fmt/format.h>

#include <cmath>

namespace korvale {
namespace {

// An item on its coil in the vending machine, with its price.
class CoilRow final : public GoodsRow {
public:
    // `fallingGoods`: id of the goods whose item is falling at the moment.
    explicit CoilRow(const std::int32_t& fallingGoods) : GoodsRow("assets.ExchangeItem"), fallingGoods_(fallingGoods) {
        setSize(151, 318);
        cell_.placeIn(clip("thing/cell"));
        content().setInteractiveChildren(false);
    }

    void show(const ShopGoodsInfo& goods, bool selected) override {
        cell_.show(offerLook(goods));
        cell_.setSelected(selected);
        price_.show(goods);
        for (const char* name : {"mcMoney", "costValueTxt", "limitedTxt"}) part(name).setVisible(!goods.isSoldOut());
        if (goods.isSoldOut()) part("mcMark").setVisible(false);
        part("light").setVisible(selected);
        thing_.setVisible(!goods.isSoldOut() && goods.id != fallingGoods_);
    }

    rt::Clip& thing() { return thing_; }

    void turnCoil() {
        constexpr double turning = 0.3;
        constexpr float turns = 3, curl = 13;
        // fmod drops the whole turns, so the curls jump back after each one and seem to wind on:
        // at turned_ 0.5 x is -6.5, and at 3 it is -13, the same as at 0.
        rt::tweens().to(
            scope_, &turned_, turning, {{turned_, turns}},
            {.ease = rt::Ease::Linear, .onStep = [this] { coil_.setX(curl * (std::fmod(turned_, 1.f) - 1)); }});
        turned_ = 0;
    }

    void moveUp() {
        constexpr double moving = 0.2;
        rt::tweens().from(scope_, thing_, moving, {{rt::Property::Scale, 0.8}, {rt::Property::Alpha, 0}});
    }

private:
    const std::int32_t& fallingGoods_;
    rt::Clip& thing_ = clip("thing");
    rt::DisplayObject& coil_ = part("coil/curls");
    ItemCell cell_;
    PriceTag price_{*this};
    float turned_ = 0;
};

}  // namespace

ExchangeGoodsPanel::ExchangeGoodsPanel(Skin skin, ShopType type)
    : StoreGoodsPanel(std::move(skin), type,
                      {.orientation = ListOptions::Orientation::Horizontal, .showScrollBar = false},
                      [this] { return std::make_unique<CoilRow>(fallingGoods_); }) {
    // Both slots are filled together, so showChosen() needs to test just one of them.
    if (auto* man = find<rt::Picture>("man")) playerPicture_.emplace(*man), thing_.emplace(picture("thing"));
    okBtn_.setLabel("兑 换");
    okBtn_.clicked.connect(scope_, [this] {
        const ShopGoodsInfo* goods = goods_.selected();
        if (goods && !goods->isSoldOut()) exchange(*goods);
    });
}

// Holds the purchased item back until it has fallen into the tray.
void ExchangeGoodsPanel::exchange(const ShopGoodsInfo& goods) {
    // Read once, so that the amount bought and the amount shown falling agree even if the stepper
    // changes before the reply.
    const std::int32_t bought = count();
    buy(goods, bought,
        rt::bound(open_, [this, goods, bought, gains = Gains::instance().hold()] { giveOut(goods, bought, gains); }));
}

void ExchangeGoodsPanel::giveOut(const ShopGoodsInfo& goods, std::int32_t count, const Gains::Hold& gains) {
    auto* row = static_cast<CoilRow*>(goods_.rowAt(goods_.indexOf(goods.id)));
    if (!row) return;
    // Must come before the new id is stored: the callback of a fall still in progress resets
    // fallingGoods_, and play() would otherwise trigger it too late and wipe the new id.
    scene_.finish();
    const rt::Point from = content().toLocal(row->thing().toStage({}));
    fallingGoods_ = goods.id;
    row->thing().setVisible(false);
    row->turnCoil();
    scene_.play(awardLook(GoodsInfo(goods.propID, std::uint32_t(goods.propNum * count))), from, [this, gains] {
        // The id is cleared before the refresh, or show() would keep the item hidden. The index is
        // looked up again because the list may have changed during the fall; it is negative if the
        // goods are gone.
        const int index = goods_.indexOf(std::exchange(fallingGoods_, 0));
        if (index < 0) return;
        goods_.refreshIndex(index);
        if (auto* next = static_cast<CoilRow*>(goods_.rowAt(index))) next->moveUp();
    });
}

// Runs the callback of a fall in progress, so fallingGoods_ doesn't keep an item hidden after the
// panel is reopened.
void ExchangeGoodsPanel::onClose() {
    scene_.finish();
}

void ExchangeGoodsPanel::onGoods() {
    if (const ShopGoodsInfo* goods = goods_.selected()) showChosen(*goods);
}

void ExchangeGoodsPanel::choose(const ShopGoodsInfo& goods) {
    showChosen(goods);
}

void ExchangeGoodsPanel::showChosen(const ShopGoodsInfo& goods) {
    text("nameTxt").setText(goods.propName());
    text("descTxt").setMarkup(ItemTips::about(goods.propID));
    okBtn_.setUsable(!goods.isSoldOut());
    money_.show(PropConfigUtil::getIconUrl(goods.payType));
    showPrice(goods.payValue());
    if (!playerPicture_) return;
    const bool isPlayer = PropConfigUtil::isPlayer(goods.propID);
    const std::string path = PropConfigUtil::getIconUrl(goods.propID);
    playerPicture_->show(isPlayer ? path : "");
    thing_->show(isPlayer ? "" : path);
}

void ExchangeGoodsPanel::showPrice(std::int64_t price) {
    constexpr float gap = 10;
    rt::TextField& sum = text("priceTxt");
    sum.setText(std::to_string(price));
    rt::Picture& money = picture("mcMoney");
    money.setVisible(true);
    // Places the icon left of a right-aligned text. For a field at 100 that is 200 wide, a text of
    // 50 and an icon of 30, the icon goes to 210 and the text starts at 250.
    money.setX(sum.x() + sum.width() - sum.textWidth() - gap - money.width());
}

LadderExchangeGoodsPanel::LadderExchangeGoodsPanel(Skin skin, ShopType type)
    : ExchangeGoodsPanel(std::move(skin), type) {
    stepper_.changed.connect(scope_, [this](int) { updatePriceAndLimit(); });
    renewed.connect(scope_, [this] { isNewChoice_ = true; });
}

void LadderExchangeGoodsPanel::choose(const ShopGoodsInfo& goods) {
    isNewChoice_ = true;
    showChosen(goods);
}

void LadderExchangeGoodsPanel::showChosen(const ShopGoodsInfo& goods) {
    ExchangeGoodsPanel::showChosen(goods);
    const int most = goods.left();
    // With 5 left the range is 1 to 5; with none left it is 0 to 0, so the lower bound can't
    // exceed the upper one.
    stepper_.setRange(std::min(1, most), most);
    // A new choice starts at 1, but an update of the same goods keeps the quantity the player has
    // entered.
    stepper_.setNum(std::exchange(isNewChoice_, false) ? 1 : stepper_.num());
    // Replaces the price of a single purchase, which the base class has just shown, by the total.
    updatePriceAndLimit();
}

void LadderExchangeGoodsPanel::updatePriceAndLimit() {
    const ShopGoodsInfo* goods = goods_.selected();
    if (!goods) return;
    showPrice(goods->getTotalPrice(stepper_.num()));
    text("txtXianlbl").setVisible(goods->isLimited);
    text("txtXian").setVisible(goods->isLimited);
    text("txtXian").setText(fmt::format("{} / {}", stepper_.num(), goods->buyMaxTimes));
}

}  // namespace korvale
