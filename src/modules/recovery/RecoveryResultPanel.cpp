#include "modules/recovery/RecoveryResultPanel.h"

#include "ui/tips/ItemTips.h"

#include <utility>

namespace korvale {

RecoveryResultPanel::RecoveryResultPanel()
    : PopUpPanel("assets.recovery.RecoveryResultSkin"),
      goods_(clip("mcContent"), {.colNum = 4, .padding = 10, .selectable = false}, showAward) {
    goods_.clicked.connect(scope_, [this](int index) { ItemTips::show(goods_[index].srcID); });
    btnOk_.clicked.connect(scope_, [this] {
        isConfirmed_ = true;
        close();
    });
    btnCancel_.clicked.connect(scope_, [this] { close(); });
}

void RecoveryResultPanel::ask(RecoveryWork work, std::vector<GoodsInfo> yield, std::function<void()> confirmed) {
    confirmed_ = std::move(confirmed);
    isConfirmed_ = false;
    text("txtLabel").setText(RecoveryRules::takesPlayers(work) ? "球员回收后获得以下物品" : "装备回收后获得以下物品");
    goods_.setData(std::move(yield));
    open();
}

void RecoveryResultPanel::onClose() {
    const std::function<void()> confirmed = std::exchange(confirmed_, {});
    if (isConfirmed_) confirmed();
}

}  // namespace korvale
