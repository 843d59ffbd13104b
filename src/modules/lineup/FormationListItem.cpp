/*
 * Builds list rows for formations from a draft and draws them as a diagram with level icon and
 * names. Whether a formation can be filled is worked out when its row is built, so rows have to be
 * built again after the draft changes.
 */
#include "modules/lineup/FormationListItem.h"

#include "data/ThemeColour.h"
#include "data/tables/squad/FormationConfig.h"
#include "modules/lineup/LineupChoices.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"

#include <algorithm>

namespace korvale {

FormItemData FormItemData::of(std::int32_t formID, const LineupDraft& draft) {
    return {formID, FormationData::instance().formationLevel(formID), LineupChoices::canFill(draft, formID)};
}

std::vector<FormItemData> FormItemData::all(const LineupDraft& draft) {
    std::vector<FormItemData> rows;
    for (const std::int32_t id : FormationLayout::getFormationIds()) rows.push_back(of(id, draft));
    return rows;
}

std::string FormItemData::levelName() const {
    const auto& names = FormationAdditionVo::LevelNames;
    // A level above FORM_MAX_LV takes the name of that maximum; 0 and below read as not owned, so
    // entry 0 isn't used here.
    return lv > 0 ? names[std::size_t(std::min(lv, FormationConfig::FORM_MAX_LV))] : "未拥有";
}

void FormationListItem::show(const FormItemData& data, bool selected) {
    constexpr float star = 0.036f, line = 0.018f, dark = 0.45f;  // star and line: fractions of the diagram's width
    rt::DisplayObject* const rim = find<rt::DisplayObject>("rim");
    const std::uint32_t colour = data.fillable ? FormationDiagram::colourOf(data.lv) : themeColour("text3");
    if (rim) rim->setColour(rt::ColourTransform::tint(colour));
    for (const auto& [ground, seen] : {std::pair{"ground", !selected}, std::pair{"chosen", selected}})
        if (auto* part = find<rt::DisplayObject>(ground)) part->setVisible(seen);
    // Line and star scale with the width measured at construction: a figure 200 wide gets a line
    // of 3.6 and a star of 7.2. With a rim in the skin, the diagram is lit even when it isn't
    // selected.
    figure_.show(data.formID, {.colour = colour, .line = line * width_, .star = star * width_, .lit = rim || selected});
    picture("level").setImage(rt::library().picture(FormationConfig::getLevelIcon(data.lv)));
    text("nameTxt").setText(FormationData::formationName(data.formID));
    if (auto* level = find<rt::TextField>("lvTxt")) level->setText(data.levelName());
    content().setAlpha(data.fillable ? 1 : dark);
}

}  // namespace korvale
