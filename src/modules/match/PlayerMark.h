#pragma once

#include "data/match/MatchTeam.h"
#include "ui/view/BaseView.h"

namespace korvale {

// The mark over a player on the pitch: a numbered marker in the wide view, and his name while he has the ball.
class PlayerMark : public BaseView {
public:
    PlayerMark();

    void show(const MatchPlayerData& player, const MatchTeamData& team);
    void setWide(bool wide);
    void setBallControl(bool has);  // the name disappears one second after losing the ball
    void showTag();                 // shows the name until releaseTag(), also without the ball
    void releaseTag();
    void clear();  // hides the name at once
    void moveTo(float x, float y) { setPosition(x, y); }

private:
    BaseView tag_{"Skin_Game_PlayerTag"};
    bool hasBall_ = false, isForced_ = false;
    rt::Scope hiding_;
};

}  // namespace korvale
