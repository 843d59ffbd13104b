/*
 * Runs the club shop as a pop-up around a goods panel for ShopType::UNION. While it is open, bag
 * updates redraw the balance, and leaving the club hides the shop.
 */
#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "modules/store/ExchangeGoodsPanel.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

// The club's shop, where members spend their contribution points.
class UnionStoreControl final : public PopUpModuleControl {
public:
    using PopUpModuleControl::PopUpModuleControl;

private:
    void onOpen() override {
        // The contribution points are counted as an item in the bag, so a bag update is the signal
        // for a changed balance. The id passed along is ignored: any item triggers the redraw.
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showScore(); });
        UnionNotifier::e().onSelfExitUnionSuccess.connect(openScope_, [this] { hide(); });
        showScore();
        store_.open();
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::UNION_SHOP_PANEL, "");
    }
    void onClose() override { store_.close(); }

    void showScore() {
        text("scoreTxt").setText(std::to_string(BagData::instance().getItemNum(goods::UnionContribution)));
    }

    LadderExchangeGoodsPanel store_{clip("store"), ShopType::UNION};
};

const ModuleClass<UnionStoreControl> unionStore("UnionStoreControl");

}  // namespace
}  // namespace korvale
