#pragma once

#include "data/Attributes.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace korvale {

// The bonus of a tactics for the player on a place that it favours.
struct TacticsBonus {
    double share = 0;
    bool fits = false;  // he reaches all that the tactics asks for
};

// Nothing for a place that the tactics doesn't favour in the formation, or for a tactics that the tables don't know.
std::optional<TacticsBonus> tacticsBonus(std::int32_t tacticsId, std::int32_t level, std::int32_t formationId,
                                         std::int32_t placeCode, const AttrSet<double>& attributes);

// One of the eleven places of a pitch on which formations and tactics are looked at.
class FormationSlotCell : public BaseView {
public:
    FormationSlotCell();

    void show(std::string_view name, std::int32_t position);  // FormationLayout::CF to GK
    void showBonus(const std::optional<TacticsBonus>& bonus);

private:
    rt::TextField &nameTxt_ = text("nameTxt"), &ratioTxt_ = text("txtAddRadio");
    rt::DisplayObject &ring_ = part("ring"), &unfit_ = part("unfit");
    rt::Clip& position_ = clip("mcPosition");
};

}  // namespace korvale
