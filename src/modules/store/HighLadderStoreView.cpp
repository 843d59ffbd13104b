/*
 * Shows one of three shops at a time and keeps the score text current: a tab change closes the
 * other shops and opens the chosen one.
 */
#include "modules/store/HighLadderStoreView.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "runtime/text/TextField.h"

namespace korvale {

HighLadderStoreView::HighLadderStoreView() : PopUpPanel("assets.highLadderStore.HighLadderMainSkin") {
    tabs_.changed.connect(scope_, [this](int tab) {
        if (!isOpen()) return;
        for (LadderExchangeGoodsPanel* store : stores_)
            if (store != stores_.at(std::size_t(tab))) store->close();
        stores_[std::size_t(tab)]->open();
    });
}

void HighLadderStoreView::onOpen() {
    BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t) { showScore(); });
    // Closing the popup also closes the shop on show, which ends its subscriptions and countdown.
    openScope_.atEnd([this] {
        for (LadderExchangeGoodsPanel* store : stores_) store->close();
    });
    showScore();
    // No shop is opened directly here; that is left to the handler of the tab change.
    tabs_.select(0);
}

void HighLadderStoreView::showScore() {
    text("scoreTxt").setText(std::to_string(BagData::instance().getItemNum(goods::LadderScore)));
}

}  // namespace korvale
