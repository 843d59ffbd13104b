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
    // Moves the mark to the player's position. His name stays inside `picture`, also while he is outside.
    void moveTo(rt::Point at, const rt::Rect& picture);

private:
    BaseView tag_{"Skin_Game_PlayerTag"};
    rt::Rect plate_;   // of the name, relative to the tag
    float above_ = 0;  // distance of the tag above the player's position
    bool hasBall_ = false, isForced_ = false;
    rt::Scope hiding_;
};

}  // namespace korvale
