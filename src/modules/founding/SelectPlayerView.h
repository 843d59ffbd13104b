#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

struct PlayerSignVo;

// The scene of the first star: lamps show one man after the other, then the manager brings into the light whom he wants
// to sign.
class SelectPlayerView final : public FoundingScene {
public:
    explicit SelectPlayerView(ClubFounding& founding);

private:
    void playIntro();
    void openChoice();
    void showCentred();
    void sign();
    void swing(rt::DisplayObject& arrow, float way);
    const PlayerSignVo& centred() const;

    Presenter presenter_{*this};
    HDisplayObjectList players_{clip("playerList"), {1280, 552}};
    std::shared_ptr<rt::Clip> intro_;
    rt::DisplayObject& cost_ = part("mcCost");
    const float costAt_ = cost_.y();
    std::int32_t shownId_ = 0;  // whose price is told; 0 before the choice
};

}  // namespace korvale
