/*
 * Offers another formation for the draft in a two-column list and draws the current eleven on a
 * pitch. The draft holds all the state: a click asks LineupChoices for an eleven and hands it to
 * the draft, whose changed signal then redraws labels, pitch and list through show().
 */
#include "modules/lineup/FormationChoosePopup.h"

#include "data/tables/squad/FormationConfig.h"
#include "modules/lineup/LineupChoices.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {
namespace {

constexpr float faceRadius = 28;

void fillCell(FormationSlotCell& cell, const PlayerPtr& player, std::size_t) {
    cell.setVisible(player != nullptr);
    if (player) cell.show(player->config, faceRadius);
}

}  // namespace

FormationChoosePopup::FormationChoosePopup(LineupDraft& draft)
    : PopUpPanel("assets.FormationProp"),
      draft_(draft),
      formations_(
          clip("listHolder"), {.colNum = 2, .padding = 8},
          [](FormationListItem& row, const FormItemData& data, ListRowState place) { row.show(data, place.selected); }),
      pitch_(clip("fieldHolder"), fillCell) {
    pitch_.animateMoves = true;
    formations_.clicked.connect(scope_, [this](int index) { choose(formations_[index].formID); });
    btnClose_.clicked.connect(scope_, [this] { close(); });
}

void FormationChoosePopup::onOpen() {
    // The signal covers later changes only, so the first state is drawn by the explicit call
    // below.
    draft_.changed.connect(openScope_, [this] { show(); });
    show();
}

void FormationChoosePopup::show() {
    const FormItemData formation = FormItemData::of(draft_.formID(), draft_);
    text("nameTxt").setText(FormationData::formationName(formation.formID));
    text("lvTxt").setText(formation.levelName());
    picture("level").setImage(rt::library().picture(FormationConfig::getLevelIcon(formation.lv)));
    pitch_.join({.colour = FormationDiagram::colourOf(formation.lv)});
    pitch_.show(draft_.formID(), draft_.players());
    formations_.update(FormItemData::all(draft_));
    formations_.select(draft_.formID());
}

void FormationChoosePopup::choose(std::int32_t formID) {
    // canFill() works with zero powers, while strongest() rates the candidates. A failed check and
    // an empty result both end in the tip.
    if (const auto eleven =
            LineupChoices::canFill(draft_, formID) ? LineupChoices::strongest(draft_, formID) : std::nullopt) {
        // change() sends a request even if nothing differs, and would put the strongest eleven in
        // place of the user's own.
        if (formID != draft_.formID()) draft_.change(*eleven, draft_.bench(), formID);
    } else {
        SimpleTips::showTips(FormItemData::notEnoughMen);
    }
    // After a refusal the draft still has its old formation, so this moves the selection back to
    // it.
    formations_.select(draft_.formID());
}

}  // namespace korvale
