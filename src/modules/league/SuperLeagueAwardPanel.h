#pragma once

#include "data/league/PVPLeagueData.h"
#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include <optional>

namespace korvale {

// What each place of a league earns at the end of a season; a button leads through all ten pages. Opened from the
// sign-up, it signs up too.
class SuperLeagueAwardPanel final : public PopUpPanel {
public:
    SuperLeagueAwardPanel();

    void show();                                            // the own league
    void show(std::int32_t league, std::int32_t division);  // with the sign-up
    void refresh() override;

    rt::Signal<> signing;

private:
    void onOpen() override;
    void onClose() override { seconds_.stop(); }
    void showWindow();

    std::int32_t league_ = 0, division_ = 0;
    bool signs_ = false;
    HButton btnBack_{clip("btnBack")}, btnSign_{clip("btnSign")};
    Countdown seconds_;
};

}  // namespace korvale
