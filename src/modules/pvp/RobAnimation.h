#pragma once

#include "modules/pvp/NegotiationRoom.h"
#include "ui/celebration/ConfettiBurst.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/pitch/FormationFieldView.h"

#include "match.pb.h"

namespace korvale {

// A footballer on the pitch: his portrait, with a ring in the colour of his quality.
class DuelMan final : public BaseView {
public:
    DuelMan() : BaseView("com.app.pvp.duelMan") {}
    void show(const PlayerInfo& player);

private:
    PictureSlot face_{picture("icon")};
};

// The animation of the talks: both line-ups on the screens of a press room, and a bar that moves to the winner's side.
// `confirmed` is emitted when the player has closed the result.
class RobAnimation : public BaseView {
public:
    RobAnimation();

    void play(const wire::LootBattleRspMsg& result, const wire::LootUserInfoMsg& target, int person);
    void stop();

    rt::Signal<> confirmed;

private:
    void lean(float by);
    void end();

    HButton confirm_{clip("btnConfirm")};
    PictureSlot leftIcon_{picture("leftTeam/icon")}, rightIcon_{picture("rightTeam/icon")};
    FormationFieldView<DuelMan> leftField_{clip("leftField")}, rightField_{clip("rightField")};
    BaseView bar_{clip("pkbar")};
    Negotiator him_{clip("picMC/him")};
    std::shared_ptr<ConfettiBurst> papers_ = rt::make<ConfettiBurst>();
    int person_ = 1;
    bool won_ = false;
    float leaning_ = 0;
    rt::Scope playing_;
};

}  // namespace korvale
