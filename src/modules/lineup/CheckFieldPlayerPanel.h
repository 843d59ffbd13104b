#pragma once

#include "data/squad/LineupInfo.h"
#include "modules/lineup/FetterView.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/control/FillBar.h"
#include "ui/control/RadioGroup.h"
#include "ui/list/PageArrows.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <functional>

namespace korvale {

// The card of a player in a line-up, with his attributes there and his bonds. The owner supplies the labels and actions
// of the two buttons.
class CheckFieldPlayerPanel final : public PopUpPanel {
public:
    explicit CheckFieldPlayerPanel(std::array<std::string_view, 2> labels = {"替 换", "强 化"});

    // `answered` is called after the card has closed, with the index of the pressed button (0 or 1). Without it the
    // buttons are hidden.
    using Answered = std::function<void(int button)>;
    void show(const PlayerInfo& player, const LineupInfo& lineup, Answered answered = {});

private:
    void onOpened() override;
    void onClose() override;
    void end(int button);

    void showProgress(const PlayerInfo& player);
    void showAttributes(const PlayerInfo& player, const LineupInfo& lineup);
    void showPage(int page);

    Answered answered_;
    int button_ = -1;
    PlayerAvatarCard card_;
    RadioGroup pages_{skin()};
    ScrollList<FetterView, FetterInfo, &FetterInfo::id> fetters_;
    PageArrows arrows_{fetters_, clip("fetters/prevFetterBtn"), clip("fetters/nextFetterBtn")};
    FillBar expBar_{part("expBar")};
    HButton replaceBtn_{clip("replaceBtn")}, strengthBtn_{clip("strengthBtn")};
};

}  // namespace korvale
