#pragma once

#include "data/squad/LineupInfo.h"
#include "modules/lineup/FetterView.h"
#include "ui/list/ScrollList.h"

namespace korvale {

// The bonds that a player gains by, over a skin with a place for their list, "fettersHolder".
class PlayerFetterDescView final : public BaseView {
public:
    explicit PlayerFetterDescView(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);

private:
    ScrollList<FetterView, FetterInfo, &FetterInfo::id> fetters_;
    std::int32_t player_ = 0;
};

}  // namespace korvale
