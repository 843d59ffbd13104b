#include "modules/store/ContractStorePanel.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/SmallTables.h"
#include "runtime/Frames.h"
#include "runtime/text/TextField.h"
#include "ui/cells/GoodsContractCell.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

namespace korvale {

ContractStorePanel::ContractStorePanel(Skin skin)
    : StoreGoodsPanel(std::move(skin), ShopType::C_CONTRACT, {.colNum = 3, .selectable = false}, [] {
          return std::make_unique<CellRow<GoodsContractCell>>("assets.store.ShelfItemContract", 1.05f,
                                                              rt::Point{376, 224});
      }) {
    btnGo_.clicked.connect(scope_, [this] { toRecovery.emit(); });
}

void ContractStorePanel::onOpen() {
    BagNotifier::e().onUpdatePropBag.connect(open_, [this](std::int32_t) { showContracts(); });
    rt::frames().repeat(open_, std::chrono::seconds(1), [this] { showAllowance(); });
    showContracts();
    showAllowance();
}

void ContractStorePanel::showContracts() {
    text("txtContract").setText(std::to_string(BagData::instance().getItemNum(goods::ContractGold)));
}

void ContractStorePanel::showAllowance() {
    ShopData& shops = ShopData::instance();
    shops.regain();
    const std::int32_t most = AutoMaxCountConfig::instance().maxContract(), left = shops.freeRefreshTimes();
    text("txtCount").setText(fmt::format("{}/{}", left, most));
    text("txtDiamondCount").setText(std::to_string(shops.goldRefreshTimes()));
    const auto next = shops.nextFreeRefresh();
    text("txtFull").setText(
        left >= most ? "已满!"
        : next       ? DateUtil::formatRemaining(*next + AutoMaxCountConfig::contractTime * (most - left - 1))
                     : "");
    showRefreshCost();
}

}  // namespace korvale
