#pragma once

#include "data/squad/LineupInfo.h"
#include "modules/lineup/FetterView.h"
#include "ui/list/ScrollList.h"

namespace korvale {

// The list of a player's bonds, in the skin's "fettersHolder".
class PlayerFetterDescView final : public BaseView {
public:
    explicit PlayerFetterDescView(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);

private:
    ScrollList<FetterView, FetterInfo, &FetterInfo::id> fetters_;
    std::int32_t player_ = 0;
};

}  // namespace korvale
