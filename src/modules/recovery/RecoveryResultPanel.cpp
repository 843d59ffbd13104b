/*
 * Shows the goods that the chosen entries would bring and asks for confirmation. ask() stores the
 * callback, computes the goods through RecoveryRules and centres them; the OK button only sets a
 * flag and closes, and onClose() then runs the callback.
 */
#include "modules/recovery/RecoveryResultPanel.h"

#include "ui/tips/ItemTips.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr int columns = 4;
constexpr float gap = 10;

}  // namespace

RecoveryResultPanel::RecoveryResultPanel()
    : PopUpPanel("assets.recovery.RecoveryResultSkin"),
      goods_(clip("mcContent"), {.colNum = columns, .padding = gap, .selectable = false}, showAward) {
    goods_.clicked.connect(scope_, [this](int index) { ItemTips::show(goods_[index].srcID); });
    btnOk_.clicked.connect(scope_, [this] {
        isConfirmed_ = true;
        close();
    });
    btnCancel_.clicked.connect(scope_, [this] { close(); });
}

void RecoveryResultPanel::ask(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen,
                              std::function<void()> confirmed) {
    confirmed_ = std::move(confirmed);
    isConfirmed_ = false;
    text("txtLabel").setText(RecoveryRules::takesPlayers(mode) ? "球员回收后获得以下物品" : "装备回收后获得以下物品");
    // The note appears if at least one chosen player is the club's last copy and still missing
    // from his team photo.
    part("noteTxt").setVisible(!RecoveryRules::missedInPhotos(chosen).empty());
    goods_.setData(RecoveryRules::yield(mode, chosen));
    placeGoods();
    open();
}

// Centres a single row.
void RecoveryResultPanel::placeGoods() {
    // Two goods leave two columns free, which moves the list right by one cell and its gap. One
    // row also moves down by half a row. The offsets start from home_, so repeated calls don't add
    // up, and count() is only right after setData().
    const int missing = std::max(0, columns - goods_.count());
    const float lower = (IconBitmap::fullHeight + gap) / 2;
    part("mcContent")
        .setPosition(home_.x + float(missing) * (IconBitmap::fullWidth + gap) / 2,
                     home_.y + (goods_.count() <= columns ? lower : 0));
}

void RecoveryResultPanel::onClose() {
    const std::function<void()> confirmed = std::exchange(confirmed_, {});
    if (isConfirmed_) confirmed();
}

}  // namespace korvale
