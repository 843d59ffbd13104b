#include "ui/cells/FormationSlotCell.h"

#include "data/tables/squad/TacticsConfig.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <cmath>

namespace korvale {

std::optional<TacticsBonus> tacticsBonus(std::int32_t tacticsId, std::int32_t level, std::int32_t formationId,
                                         std::int32_t placeCode, const AttrSet<double>& attributes) {
    const TacticsConfig& tactics = TacticsConfig::instance();
    const TacticsUpVo* step = tactics.getUp(tacticsId, level);
    const auto& places = tactics.getAdditionPlaces(tacticsId, formationId);
    if (!step || std::ranges::find(places, placeCode) == places.end()) return std::nullopt;
    const bool fits = std::ranges::all_of(step->thresholds, [&](const TacticsUpVo::Threshold& asked) {
        return attributes[asked.attribute] >= asked.value;
    });
    return TacticsBonus{fits ? step->additionS : step->additionF, fits};
}

FormationSlotCell::FormationSlotCell() : BaseView("assets.team.FormationItemSkin") {
    content().setChildrenTakePointer(false);
    showBonus({});
}

void FormationSlotCell::show(std::string_view name, std::int32_t position) {
    nameTxt_.setText(name);
    position_.gotoAndStop(position);
}

void FormationSlotCell::showBonus(const std::optional<TacticsBonus>& bonus) {
    ring_.setVisible(bonus.has_value());
    ratioTxt_.setVisible(bonus.has_value());
    unfit_.setVisible(bonus && !bonus->fits);
    if (bonus) ratioTxt_.setText(fmt::format("+{}%", std::lround(bonus->share * 100)));
}

}  // namespace korvale
