#pragma once

#include "data/squad/LineupInfo.h"
#include "modules/lineup/FetterView.h"
#include "ui/cells/ItemCell.h"

#include <memory>
#include <vector>

namespace korvale {

// A player who gains by bonds, and a row for each of them beside him.
class FetterTargetDescView final : public BaseView {
public:
    FetterTargetDescView();

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    float length() const { return length_; }

private:
    ItemCell cell_;
    std::vector<std::unique_ptr<FetterView>> rows_;
    float length_ = 0;
};

}  // namespace korvale
