#pragma once

#include "data/league/PVPLeagueData.h"
#include "ui/control/HButton.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include <array>
#include <optional>

namespace korvale {

// The rewards for each rank of a league at the end of a season; a button switches between the ten leagues. Opened from
// the sign-up, the panel also has a button to sign up.
class SuperLeagueAwardPanel final : public PopUpPanel {
public:
    SuperLeagueAwardPanel();

    void show();                                            // the player's own league
    void show(std::int32_t league, std::int32_t division);  // with the button to sign up
    void refresh() override;

    rt::Signal<> signing;

private:
    void onOpen() override;
    void onClose() override { seconds_.stop(); }
    void showWindow();
    void turn();
    void fill();

    struct Page {
        std::int32_t league = 0, division = 0;
        bool operator==(const Page&) const = default;
    };
    Page page_;
    std::optional<Page> signsUp_;  // the league that the panel can sign up for, if any
    HButton btnBack_{clip("btnBack")}, btnSign_{clip("btnSign")};
    const float backX_ = btnBack_.x();
    struct Cup {
        explicit Cup(rt::DisplayObject& part) : part(part), floor(part.y()) {}
        rt::DisplayObject& part;
        float floor;
    };
    std::array<Cup, 4> cups_{Cup(part("mcCup")), Cup(part("second")), Cup(part("third")), Cup(part("fourth"))};
    rt::Scope turning_;
    Countdown seconds_;
};

}  // namespace korvale
