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
    // Moves the mark to the player's position. The name stays inside `picture`. While he is outside, it is hidden,
    // unless he is celebrating a goal.
    void moveTo(rt::Point at, const rt::Rect& picture, bool celebrates = false);

private:
    void showName(bool shown);

    BaseView tag_{"Skin_Game_PlayerTag"};
    rt::Rect plate_;   // of the name, relative to the tag
    float above_ = 0;  // distance of the tag above the player's position
    bool hasBall_ = false, isForced_ = false;
    bool isNamed_ = false, isAway_ = false;
    rt::Scope hiding_;
};

}  // namespace korvale
