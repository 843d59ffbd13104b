/*
 * Holds two pop-ups, one to pick entries and one to confirm the goods they bring. The first fills
 * its list in choose(), keeps the selection within the limit in tap(), and hands it to the
 * callback when the button is clicked. The second stores a callback in ask() and runs it from
 * onClose(), provided that the OK button closed it.
 */
#include "modules/recovery/RecoveryPanels.h"

#include "ui/tips/ItemTips.h"

#include <utility>

namespace korvale {

RecoverySelectPanel::RecoverySelectPanel()
    : PopUpPanel("assets.recovery.RecoverySelectSkin"),
      list_(clip("mcContent"), {.colNum = 4, .padding = 15, .multiSelect = true},
            [](RecoveryCheckCell& cell, const RecoveryEntry& entry, ListPlace place) {
                cell.show(entry.look(), entry.power());
                cell.setSelected(place.selected);
            }) {
    list_.clicked.connect(scope_, [this](int index) { tap(index); });
    btnSelect_.clicked.connect(scope_, [this] {
        told_(list_.selectedData());
        close();
    });
}

// The data is set before the selection, since indexOf() has to search the new list. Earlier
// choices that are no longer candidates give a negative index and are skipped.
void RecoverySelectPanel::choose(RecoveryWork work, const std::vector<RecoveryEntry>& chosen, Chosen told) {
    work_ = work;
    told_ = std::move(told);
    const bool players = RecoveryRules::takesPlayers(work);
    clip("mcTitle").gotoAndStop(players ? 1 : 2);
    text("txtLabel").setText(players ? "选中球员数量:" : "选中装备数量:");
    list_.setData(RecoveryRules::candidates(work));
    list_.clearSelection();
    for (const RecoveryEntry& entry : chosen)
        if (const int index = list_.indexOf(entry.id()); index >= 0) list_.selectIndex(index);
    part("txtEmpty").setVisible(list_.count() == 0);
    count();
    open();
}

void RecoverySelectPanel::tap(int index) {
    const std::size_t most = RecoveryRules::most(work_);
    // The list has already selected the tapped cell at this point. With a limit of 4, a fifth tap
    // makes the size 5, so just that cell is deselected and the first four stay.
    if (list_.selection().size() > most) {
        list_.deselectIndex(index);
        SimpleTips::showTips(
            fmt::format("每次最多只能选{}{}", most, RecoveryRules::takesPlayers(work_) ? "个球员" : "个装备"));
    }
    count();
}

void RecoverySelectPanel::count() {
    text("txtCount").setText(std::to_string(list_.selection().size()));
}

RecoveryResultPanel::RecoveryResultPanel()
    : PopUpPanel("assets.recovery.RecoveryResultSkin"),
      goods_(clip("mcContent"), {.colNum = 4, .padding = 10, .selectable = false},
             [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods)); }) {
    goods_.clicked.connect(scope_, [this](int index) { ItemTips::show(goods_[index].srcID); });
    btnOk_.clicked.connect(scope_, [this] {
        isConfirmed_ = true;
        close();
    });
    btnCancel_.clicked.connect(scope_, [this] { close(); });
}

void RecoveryResultPanel::ask(RecoveryWork work, std::vector<GoodsInfo> yield, std::function<void()> confirmed) {
    confirmed_ = std::move(confirmed);
    // The panel is reused, so a confirmation from the last time must not carry over to a cancelled
    // one.
    isConfirmed_ = false;
    text("txtLabel").setText(RecoveryRules::takesPlayers(work) ? "球员回收后获得以下物品" : "装备回收后获得以下物品");
    goods_.setData(std::move(yield));
    open();
}

void RecoveryResultPanel::onClose() {
    // The callback is moved out before it runs, so it can call ask() again without its successor
    // being cleared here.
    const std::function<void()> confirmed = std::exchange(confirmed_, {});
    if (isConfirmed_) confirmed();
}

}  // namespace korvale
