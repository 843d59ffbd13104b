#pragma once

#include "modules/lineup/TacticsPitch.h"
#include "modules/lineup/fight/Substitutions.h"
#include "ui/control/HButton.h"
#include "ui/control/TabPanel.h"

#include <vector>

namespace korvale {

// The tactics page for the second half. It offers the unlocked tactics.
class FightTacticsPanel final : public IPanel {
public:
    explicit FightTacticsPanel(Skin skin);

    rt::Signal<> changed;  // by the user

    // `men` is shared with the other tab, so that substitutions apply here at once.
    void begin(const Substitutions& men, std::int32_t tacticsId);
    void show() override;

    std::int32_t tacticsId() const { return tacticsId_; }

private:
    static std::vector<std::int32_t> ownedOf(bool defending);
    void turn(int by);
    void switchType();

    const Substitutions* men_ = nullptr;
    std::int32_t tacticsId_ = 1;
    TacticsPitch pitch_;
    FitRateView fit_{clip("fitClip")};
    HButton previous_{clip("btnTacticsL")}, next_{clip("btnTacticsR")};
    HButton typeL_{clip("mcTypeL")}, typeR_{clip("mcTypeR")};
};

}  // namespace korvale
