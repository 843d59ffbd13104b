#pragma once

#include "modules/lineup/FormationListItem.h"
#include "ui/cells/FormationSlotCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"
#include "ui/pitch/FormationFieldView.h"

namespace korvale {

// The panel that changes the formation of a line-up. The strongest players for it are selected; the bench is kept.
class FormationChoosePopup final : public PopUpPanel {
public:
    explicit FormationChoosePopup(LineupDraft& draft);

private:
    void onOpen() override;
    void show();
    void choose(std::int32_t formID);

    LineupDraft& draft_;
    ScrollList<FormationListItem, FormItemData, &FormItemData::formID> formations_;
    FormationFieldView<FormationSlotCell> pitch_;
    HButton btnClose_{clip("btnClose")};
};

}  // namespace korvale
