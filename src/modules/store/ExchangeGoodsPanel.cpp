#include "modules/store/ExchangeGoodsPanel.h"

#include "runtime/text/TextField.h"
#include "ui/tips/ItemTips.h"

#include <fmt/format.h>

namespace korvale {

ExchangeGoodsPanel::ExchangeGoodsPanel(Skin skin, ShopType type)
    : StoreGoodsPanel(std::move(skin), type, {.way = ListLook::Way::Across, .padding = 26, .showPageDots = false}, [] {
          return std::make_unique<CellRow<GoodsPriceCell>>("assets.ExchangeItem", 1.f, rt::Point{133, 200});
      }) {
    okBtn_.setLabel("兑 换");
    okBtn_.clicked.connect(scope_, [this] {
        const ShopGoodsInfo* goods = goods_.selected();
        if (goods && !goods->isSoldOut()) buy(*goods, count());
    });
}

void ExchangeGoodsPanel::onGoods() {
    if (const ShopGoodsInfo* goods = goods_.selected()) showChosen(*goods);
}

void ExchangeGoodsPanel::choose(const ShopGoodsInfo& goods) {
    showChosen(goods);
}

void ExchangeGoodsPanel::showChosen(const ShopGoodsInfo& goods) {
    std::string about = ItemTips::describeProp(goods.propID);
    about.erase(0, about.find_first_not_of('\n'));
    text("descTxt").setMarkup(about);
    okBtn_.setUsable(!goods.isSoldOut());
}

LadderExchangeGoodsPanel::LadderExchangeGoodsPanel(Skin skin, ShopType type)
    : ExchangeGoodsPanel(std::move(skin), type) {
    stepper_.changed.connect(scope_, [this](int) { updatePriceAndLimit(); });
    left_.clicked.connect(scope_, [this] { goods_.scrollPrev(); });
    right_.clicked.connect(scope_, [this] { goods_.scrollNext(); });
}

void LadderExchangeGoodsPanel::showChosen(const ShopGoodsInfo& goods) {
    ExchangeGoodsPanel::showChosen(goods);
    const int most = goods.left();
    const bool isOther = std::exchange(chosen_, goods.id) != goods.id;
    stepper_.setRange(std::min(1, most), most);
    stepper_.setNum(isOther ? 1 : stepper_.num());
    updatePriceAndLimit();
}

void LadderExchangeGoodsPanel::updatePriceAndLimit() {
    const ShopGoodsInfo* goods = goods_.selected();
    if (!goods) return;
    text("priceTxt").setText(std::to_string(goods->getTotalPrice(stepper_.num())));
    text("txtXianlbl").setVisible(goods->isLimited);
    text("txtXian").setVisible(goods->isLimited);
    text("txtXian").setText(fmt::format("{} / {}", stepper_.num(), goods->buyMaxTimes));
}

}  // namespace korvale
