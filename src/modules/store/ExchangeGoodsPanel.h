#pragma once

#include "data/bags/Gains.h"
#include "modules/store/StoreGoodsPanel.h"
#include "modules/store/VendingScene.h"
#include "ui/control/HNumberStepper.h"
#include "ui/list/PageArrows.h"

namespace korvale {

// A shop that is a vending machine: of the goods in its glass one is chosen, exchanged for points, and falls into the
// tray.
class ExchangeGoodsPanel : public StoreGoodsPanel {
public:
    ExchangeGoodsPanel(Skin skin, ShopType type);

protected:
    void onClose() override;
    void onGoods() override;
    void choose(const ShopGoodsInfo& goods) override;
    virtual void showChosen(const ShopGoodsInfo& goods);
    void showPrice(std::int64_t price);
    virtual std::int32_t count() const { return 1; }

private:
    void exchange(const ShopGoodsInfo& goods);
    void giveOut(const ShopGoodsInfo& goods, std::int32_t count, const Gains::Hold& gains);

    HButton okBtn_{clip("okBtn")};
    PageArrows arrows_{goods_, clip("btnLeft"), clip("btnRight")};
    PictureSlot money_{picture("mcMoney")};
    std::optional<PictureSlot> man_, thing_;  // on a display with room for them
    VendingScene scene_{*this};
    std::int32_t away_ = 0;  // the goods whose thing is on its way to the tray
};

// A shop of this kind that also asks how many.
class LadderExchangeGoodsPanel final : public ExchangeGoodsPanel {
public:
    LadderExchangeGoodsPanel(Skin skin, ShopType type);

private:
    void showChosen(const ShopGoodsInfo& goods) override;
    std::int32_t count() const override { return stepper_.num(); }
    void updatePriceAndLimit();

    HNumberStepper stepper_{skin()};
    std::int32_t chosen_ = 0;  // whose bounds the stepper has
};

}  // namespace korvale
