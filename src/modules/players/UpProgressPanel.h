#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"

namespace korvale {

// The panel with a bar that runs again and again while the server thinks about a player.
class UpProgressPanel final : public PopUpPanel {
public:
    UpProgressPanel();

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    void leave();
    rt::Signal<> filled;

private:
    void fill();

    PlayerAvatarCard card_;
    rt::DisplayObject& bar_ = part("progressBar");
    const float full_ = bar_.width();
    rt::Scope filling_;
};

}  // namespace korvale
