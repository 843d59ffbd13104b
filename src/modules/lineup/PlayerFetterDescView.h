#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/list/ScrollView.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The bonds that a player gains by, over a skin with the text "fetterDescTxt"; they scroll in its place.
class PlayerFetterDescView final : public BaseView {
public:
    explicit PlayerFetterDescView(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);

private:
    rt::TextField& lines_ = text("fetterDescTxt");
    ScrollView scroll_;
};

}  // namespace korvale
