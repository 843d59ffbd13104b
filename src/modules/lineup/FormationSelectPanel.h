#pragma once

#include "modules/lineup/FormationChoosePopup.h"
#include "ui/control/TabPanel.h"

#include <array>
#include <optional>

namespace korvale {

// The page of the line-up's formation: its bonuses, the formations it counters, and the effect of the tactics on each
// position.
class FormationSelectPanel final : public IPanel {
public:
    explicit FormationSelectPanel(LineupDraft& draft);

    void show() override;

private:
    void refreshInfo();

    LineupDraft& draft_;
    FormationFieldView<FormationSlotCell> pitch_;
    FormationListItem formation_{clip("formationCard")};
    std::array<FormationDiagram*, 2> rivals_{&FormationDiagram::in(clip("mcInfo/mcAddDetail/figure4")),
                                             &FormationDiagram::in(clip("mcInfo/mcAddDetail/figure5"))};
    HButton formationBtn_{clip("formationCard")}, upFormBtn_{clip("upFormBtn")};
    std::optional<FormationChoosePopup> chooser_;
};

}  // namespace korvale
