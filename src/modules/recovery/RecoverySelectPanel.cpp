/*
 * Lets the user pick entries for one recovery mode, up to the limit of that mode. choose()
 * prepares the panel for the mode, restores an earlier selection and opens it; tap() then enforces
 * the limit, and the select button passes the selection to the callback before closing.
 */
#include "modules/recovery/RecoverySelectPanel.h"

#include <utility>

namespace korvale {
namespace {

// Texts for an empty list, and which entries would qualify, by RecoveryMode.
constexpr struct {
    // The rows are indexed by the value of RecoveryMode, so their order and number must follow the
    // enum.
    const char *text, *note;
} emptyLists[] = {{"没有可以回收的球员", "阵容里的、升过星或阶的都留在队里"},
                  {"没有可以重训的球员", "不在阵容里、升过星或阶的A级和S级才行"},
                  {"没有可以回收的装备", "没人穿、没精炼过的才行"},
                  {"没有可以重生的装备", "精炼过、没人穿的才行"}};

}  // namespace

RecoverySelectPanel::RecoverySelectPanel()
    : PopUpPanel("assets.recovery.RecoverySelectSkin"),
      list_(clip("mcContent"), {.colNum = 4, .padding = 15, .multiSelect = true},
            [](RecoveryCheckCell& cell, const RecoveryEntry& entry, ListRowState place) {
                cell.show(entry.look(), entry.power());
                cell.setSelected(place.selected);
            }) {
    list_.clicked.connect(scope_, [this](int index) { tap(index); });
    btnSelect_.clicked.connect(scope_, [this] {
        done_(list_.selectedData());
        close();
    });
}

void RecoverySelectPanel::choose(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen, Chosen done) {
    mode_ = mode;
    done_ = std::move(done);
    const bool players = RecoveryRules::takesPlayers(mode);
    clip("mcTitle").gotoAndStop(players ? 1 : 2);
    text("txtLabel").setText(players ? "选中球员数量:" : "选中装备数量:");
    text("mcContent/empty/txt").setText(emptyLists[std::size_t(mode)].text);
    text("mcContent/empty/noteTxt").setText(emptyLists[std::size_t(mode)].note);
    list_.setData(RecoveryRules::candidates(mode));
    // This depends on the candidates and not on the selection, so the callback has to cope with an
    // empty vector.
    btnSelect_.setUsable(list_.count() > 0);
    list_.clearSelection();
    // Entries are found again by id, because the candidates are built anew on each call. One that
    // has left the list is skipped.
    for (const RecoveryEntry& entry : chosen)
        if (const int index = list_.indexOf(entry.id()); index >= 0) list_.selectIndex(index);
    count();
    open();
}

void RecoverySelectPanel::tap(int index) {
    const std::size_t maxSelected = RecoveryRules::maxSelected(mode_);
    // The click arrives after the list has changed its selection. With a limit of 1, tapping a
    // second cell gives a size of 2, so the new cell is deselected and the old one stays.
    if (list_.selection().size() > maxSelected) {
        list_.deselectIndex(index);
        SimpleTips::showTips(
            fmt::format("每次最多只能选{}{}", maxSelected, RecoveryRules::takesPlayers(mode_) ? "个球员" : "个装备"));
    }
    count();
}

void RecoverySelectPanel::count() {
    text("txtCount").setText(std::to_string(list_.selection().size()));
}

}  // namespace korvale
