#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The bonds of one of a list of players, under his name; as high as its text.
class FetterTargetDescView final : public BaseView {
public:
    FetterTargetDescView();

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    float textEnd();
};

}  // namespace korvale
