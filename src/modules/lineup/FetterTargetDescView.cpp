/*
 * Lays out a player's cell beside a column of bond rows. show() adjusts the number of rows and
 * centres both the cell and the rows on the ground, whose height comes from lengthOf().
 */
#include "modules/lineup/FetterTargetDescView.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr float rowStep = 76, rowGap = 4, edge = 8, minLength = 144;
constexpr float rowsAt = 156;
}  // namespace

FetterTargetDescView::FetterTargetDescView() : BaseView("assets.player.FetterInfoItemSkin") {
    cell_.placeIn(clip("playerHolder"));
}

// The last row has no gap below it. Two rows need 2 * 76 - 4 + 16 = 164; one would need 88 and
// gets the minimum of 144.
float FetterTargetDescView::lengthOf(std::size_t fetters) {
    return std::max(rowStep * float(fetters) - rowGap + 2 * edge, minLength);
}

void FetterTargetDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    cell_.show(playerLook(player));
    const std::vector<FetterInfo> fetters = FetterInfo::of(player.srcID, lineup.fieldAndBenchPlayerSrcID());
    // Existing rows are reused; missing ones are created here and surplus ones dropped below.
    while (rows_.size() < fetters.size())
        rows_.emplace_back(std::make_unique<FetterView>("assets.player.FetterBenchRowSkin"))->placeIn(skin());
    rows_.resize(fetters.size());
    const float length = lengthOf(fetters.size()), rows = rowStep * float(fetters.size()) - rowGap;
    part("ground").setHeight(length);
    part("playerHolder").setY((length - cell_.height()) / 2);
    for (std::size_t i = 0; i < fetters.size(); ++i) {
        FetterView& row = *rows_[i];
        row.show(fetters[i]);
        if (fetters[i].isActive()) row.text("statusTxt").setText("");  // the row shows a tick instead
        // A single row is 72 high on a ground of 144, so it starts at 36.
        row.setPosition(rowsAt, (length - rows) / 2 + rowStep * float(i));
    }
}

}  // namespace korvale
