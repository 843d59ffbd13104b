#pragma once

#include "data/tables/squad/PlayerConfig.h"
#include "ui/cells/ItemCell.h"
#include "ui/control/TabBar.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <vector>

namespace korvale {

class LineupInfo;

// The players that scouts can find, by position: first those with a star title, then by power.
using ScoutPreview = std::array<std::vector<const PlayerConfigInfo*>, 4>;
ScoutPreview scoutPreview(const LineupInfo& lineup);

// Lists the players that scouts can find.
class ScoutLookPlayersPanel final : public PopUpPanel {
public:
    ScoutLookPlayersPanel();

private:
    void onOpen() override { tabs_.select(0); }

    const ScoutPreview players_;
    TabBar tabs_{clip("mcTab")};
    HButton exit_{clip("btnExit")};
    ScrollList<ItemCell, const PlayerConfigInfo*, &PlayerConfigInfo::configId> list_;
};

}  // namespace korvale
