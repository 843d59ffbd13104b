#pragma once

#include "ui/cells/PitchMan.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/pitch/FormationFieldView.h"

#include "match.pb.h"

namespace korvale {

// The talks as a scene: both line-ups side by side, and to which of them it leans. It rests when the outcome has been
// seen.
class RobAnimation : public BaseView {
public:
    RobAnimation();

    void play(const wire::LootBattleRspMsg& result, const wire::LootUserInfoMsg& target, int person);
    void stop();

    rt::Signal<> confirmed;

private:
    void lean(float by);

    HButton confirm_{clip("btnConfirm")};
    PictureSlot leftIcon_{picture("leftTeam/icon")}, rightIcon_{picture("rightTeam/icon")};
    FormationFieldView<PitchMan> leftField_, rightField_;
    BaseView bar_{clip("pkbar")};
    rt::Clip& person_ = clip("picMC");
    const float personX_ = person_.x();
    float leaning_ = 0;
    rt::Scope playing_;
};

}  // namespace korvale
