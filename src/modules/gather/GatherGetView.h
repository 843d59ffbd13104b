#pragma once

#include "data/tables/SmallTables.h"
#include "modules/gather/GetherCollectCell.h"
#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <functional>
#include <vector>

namespace korvale {

struct PlayerConfigInfo;

// The panel with up to three ways to get a footballer, each with a link to its screen.
class GatherGetView : public PopUpPanel {
public:
    // `go` opens the screen of the selected way.
    explicit GatherGetView(std::function<void(const PlayerWayVo::Place&)> go);

    void show(const PlayerConfigInfo& player, bool activated);

private:
    std::function<void(const PlayerWayVo::Place&)> go_;
    std::vector<PlayerWayVo::Place> places_;
    GetherCollectCell cell_{clip("player")};
    std::array<HButton, 3> ways_{HButton(clip("way1")), HButton(clip("way2")), HButton(clip("way3"))};
};

}  // namespace korvale
