#pragma once

#include "data/squad/LineupInfo.h"
#include "modules/lineup/FetterView.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <vector>

namespace korvale {

// A player with a row for each of his bonds.
class FetterTargetDescView final : public BaseView {
public:
    FetterTargetDescView();

    static float lengthOf(std::size_t fetters);
    void show(const PlayerInfo& player, const LineupInfo& lineup);

private:
    ItemCell cell_;
    std::vector<std::unique_ptr<FetterView>> rows_;
};

}  // namespace korvale
