#pragma once

#include "data/bags/Gains.h"
#include "modules/store/StoreGoodsPanel.h"
#include "modules/store/VendingScene.h"
#include "ui/control/HNumberStepper.h"
#include "ui/list/PageArrows.h"

namespace korvale {

// A shop for points in the form of a vending machine: the selected item falls into the tray.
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
    std::optional<PictureSlot> playerPicture_, thing_;  // only in skins that have space for them
    VendingScene scene_{*this};
    std::int32_t fallingGoods_ = 0;  // id of the goods whose item is falling; 0: none
};

// A vending machine that also lets the player choose the quantity.
class LadderExchangeGoodsPanel final : public ExchangeGoodsPanel {
public:
    LadderExchangeGoodsPanel(Skin skin, ShopType type);

private:
    void onOpen() override { isNewChoice_ = true; }
    void choose(const ShopGoodsInfo& goods) override;
    void showChosen(const ShopGoodsInfo& goods) override;
    std::int32_t count() const override { return stepper_.num(); }
    void updatePriceAndLimit();

    HNumberStepper stepper_{skin()};
    bool isNewChoice_ = true;  // no quantity has been entered for the selected item yet
};

}  // namespace korvale
