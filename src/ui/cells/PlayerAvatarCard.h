#pragma once

#include "ui/control/FillBar.h"
#include "ui/image/MoodPortrait.h"
#include "ui/module/AnimationController.h"
#include "ui/view/BaseView.h"

#include <array>
#include <memory>

namespace korvale {

class LineupInfo;
struct PlayerInfo;

// The large card of a player, 264 by 477.
class PlayerAvatarCard : public BaseView {
public:
    static constexpr std::size_t maxStars = 5;

    PlayerAvatarCard();

    // Options; set them before show().
    bool showPower = true, showLevel = true, showExpBar = false;
    bool showLights = false;  // animated lights, for golden players only
    bool isHappy = false;     // he laughs, in the user's shirt

    void show(const PlayerInfo& player, const LineupInfo& lineup);  // the line-up for which his power is computed

private:
    struct Lights : BaseView {
        Lights();
        AnimationController gloss{clip("gloss"), true}, border{clip("border"), true};
    };
    void showStars(std::int32_t stars, std::int32_t evolve);

    rt::Clip &ground_ = clip("mcGround"), &foot_ = clip("mcFoot");
    rt::Clip &famous_ = clip("mcMaxQuality"), &position_ = clip("posMark");
    FillBar expBar_{part("expBar")};
    MoodPortrait face_{picture("face"), MoodPortrait::Size::Normal};
    PictureSlot crest_{picture("crest")};
    std::array<rt::Picture*, maxStars> stars_{};
    std::unique_ptr<Lights> lights_;
};

}  // namespace korvale
