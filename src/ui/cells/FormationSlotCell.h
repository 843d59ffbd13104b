#pragma once

#include "data/tables/squad/TacticsConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <optional>

namespace korvale {

struct PlayerConfigInfo;

// A player on the pitch of a formation or tactics screen: his face in a ring, and his name.
class FormationSlotCell : public BaseView {
public:
    FormationSlotCell();

    static constexpr float defaultRadius = 36;
    void show(const PlayerConfigInfo& player, float radius = defaultRadius);
    void showBonus(const std::optional<TacticsBonus>& bonus);

private:
    void place();

    rt::TextField &nameTxt_ = text("nameTxt"), &ratioTxt_ = text("rate/txtAddRadio");
    rt::DisplayObject &plate_ = part("plate"), &face_ = part("face");
    rt::Clip &position_ = clip("face/mcPosition"), &ring_ = clip("face/ring"), &rate_ = clip("rate");
    PictureSlot picture_{picture("face/icon")};
    const rt::Point plateAt_ = plate_.position(), rateAt_ = rate_.position();
    float radius_ = defaultRadius;
};

}  // namespace korvale
