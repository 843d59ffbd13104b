/*
 * Shows the player's scout points beside the goods they can be exchanged for, and keeps the number
 * current while the window is open.
 */
#include "modules/store/ExchangeGoodsPanel.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

// The shop for scout points.
class ScoutStoreControl final : public PopUpModuleControl {
public:
    explicit ScoutStoreControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        cancel_.clicked.connect(scope_, [this] { onCloseClick(); });
    }

private:
    void onOpen() override {
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showScore(); });
        // The goods panel is a member that outlives an opening, so it's closed explicitly whenever
        // the window closes, to match the open call below.
        openScope_.atEnd([this] { goods_.close(); });
        showScore();
        goods_.open();
    }
    void showScore() {
        text("selfScoreTxt").setText(std::to_string(BagData::instance().getItemNum(goods::ScoutScore)));
    }

    HButton cancel_{clip("cancelBtn")};
    ExchangeGoodsPanel goods_{clip("storeHolder"), ShopType::SCOUT};
};

const ModuleClass<ScoutStoreControl> scoutStore("ScoutStoreControl");

}  // namespace
}  // namespace korvale
