#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/HDisplayObjectList.h"

namespace korvale {

struct PlayerSignVo;

// The scene in which the manager chooses his first star player. After an animation that presents all players, the
// centred one can be signed.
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
    std::int32_t shownId_ = 0;  // the player whose price is shown; 0 before the choice
};

}  // namespace korvale
