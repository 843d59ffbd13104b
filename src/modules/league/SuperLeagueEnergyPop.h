#pragma once

#include "data/squad/PlayerInfo.h"
#include "ui/cells/PlayerToken.h"
#include "ui/control/FillBar.h"
#include "ui/control/NumberRoll.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <optional>

namespace korvale {

// Shows how much a match of the super league has tired the eleven.
class SuperLeagueEnergyPop final : public PopUpPanel {
public:
    SuperLeagueEnergyPop();

private:
    // A player of the eleven; his energy counts down to the remaining value.
    class Row final : public BaseView {
    public:
        explicit Row(Skin skin);
        void show(const PlayerPtr& player, rt::Scope& stay);

    private:
        void showLeft(std::int32_t vit);

        PlayerToken token_{clip("man")};
        NumberRoll number_{text("TxtCurEnergy")};
        FillBar bar_{part("energyPro")};
    };

    void onOpen() override { refresh(); }
    void refresh() override;

    std::array<std::optional<Row>, 11> rows_;
};

}  // namespace korvale
