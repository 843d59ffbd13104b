#pragma once

#include "data/Attributes.h"
#include "ui/view/BaseView.h"

namespace korvale {

class LineupInfo;
struct PlayerInfo;

// The list of a player's nine attributes, each in a text named after its key: "shootingTxt".
class PlayerInfoButtonTip : public BaseView {
public:
    using BaseView::BaseView;

    void show(const PlayerInfo& player, const LineupInfo& lineup);

    // The attributes that count in a line-up, including bonuses.
    static PlayerProperty attributesIn(const LineupInfo& lineup, const PlayerInfo& player);
};

}  // namespace korvale
