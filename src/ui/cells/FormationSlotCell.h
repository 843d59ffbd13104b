#pragma once

#include "data/Attributes.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace korvale {

struct PlayerConfigInfo;

// The bonus of a tactics for the player on a place that it favours.
struct TacticsBonus {
    double share = 0;
    bool fits = false;  // he reaches all that the tactics asks for
};

// Nothing for a place that the tactics doesn't favour in the formation, or for a tactics that the tables don't know.
std::optional<TacticsBonus> tacticsBonus(std::int32_t tacticsId, std::int32_t level, std::int32_t formationId,
                                         std::int32_t placeCode, const AttrSet<double>& attributes);

// One of the eleven on a pitch on which formations and tactics are looked at: his face in a ring, and his name.
class FormationSlotCell : public BaseView {
public:
    FormationSlotCell();

    static constexpr float usualRadius = 36;
    void show(const PlayerConfigInfo& man, float radius = usualRadius);
    void showBonus(const std::optional<TacticsBonus>& bonus);

private:
    void place();

    rt::TextField &nameTxt_ = text("nameTxt"), &ratioTxt_ = text("rate/txtAddRadio");
    rt::DisplayObject &plate_ = part("plate"), &face_ = part("face");
    rt::Clip &position_ = clip("face/mcPosition"), &ring_ = clip("face/ring"), &rate_ = clip("rate");
    PictureSlot picture_{picture("face/icon")};
    const rt::Point plateAt_ = plate_.position(), rateAt_ = rate_.position();
    float radius_ = usualRadius;
};

}  // namespace korvale
