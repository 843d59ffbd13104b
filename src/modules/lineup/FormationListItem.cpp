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

void FormationListItem::show(const FormItemData& data, bool selected) {
    const auto set = [this](const char* place, const std::string& name) {
        picture(place).setImage(rt::library().picture(name));
    };
    set("ground", selected ? "assets.lineup.FormItemSelectBG" : "assets.lineup.FormItemDefaultBG");
    set("field", selected ? "assets.lineup.FormItemFieldSelectBG" : "assets.lineup.FormItemFieldDefaultBG");
    set("form", fmt::format("assets.lineup.Form{}", data.formID));
    set("level", FormationConfig::getLevelIcon(data.lv));
    picture("form").setColour(selected ? rt::ColourTransform() : rt::ColourTransform::tint(themeColour("text")));
    text("nameTxt").setText(FormationData::formationName(data.formID));
    const auto& names = FormationAdditionVo::LevelNames;
    text("lvTxt").setText(data.lv > 0 ? names[std::size_t(std::min(data.lv, FormationConfig::FORM_MAX_LV))] : "未拥有");
    content().setColour(data.fillable ? rt::ColourTransform() : rt::ColourTransform::multiply(0.5f));
}

}  // namespace korvale
