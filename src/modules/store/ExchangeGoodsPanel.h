#pragma once

#include "modules/store/StoreGoodsPanel.h"
#include "ui/control/HNumberStepper.h"

namespace korvale {

// A shop with its goods in one row, of which one is chosen and exchanged for points.
class ExchangeGoodsPanel : public StoreGoodsPanel {
public:
    ExchangeGoodsPanel(Skin skin, ShopType type);

protected:
    void onGoods() override;
    void choose(const ShopGoodsInfo& goods) override;
    virtual void showChosen(const ShopGoodsInfo& goods);
    virtual std::int32_t count() const { return 1; }

private:
    HButton okBtn_{clip("okBtn")};
};

// A shop of this kind that also asks how many, and can turn to the goods that have no room in the row.
class LadderExchangeGoodsPanel final : public ExchangeGoodsPanel {
public:
    LadderExchangeGoodsPanel(Skin skin, ShopType type);

private:
    void showChosen(const ShopGoodsInfo& goods) override;
    std::int32_t count() const override { return stepper_.num(); }
    void updatePriceAndLimit();

    HNumberStepper stepper_{skin()};
    HButton left_{clip("btnLeft")}, right_{clip("btnRight")};
    std::int32_t chosen_ = 0;  // whose bounds the stepper has
};

}  // namespace korvale
