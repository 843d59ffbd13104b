#pragma once

#include "render3d/captain/Skeleton.h"

namespace korvale::captain {

// The animation of the captain: he breathes, shifts his weight and looks over his shoulder at the viewer. On request he
// turns round, juggles the ball and turns back. Angles are degrees, 0 facing the viewer.
class Motion {
public:
    void advance(float seconds);
    void enter() { seen_ = 0; }  // call it when the screen is shown; he soon looks at the viewer
    void juggle(float turned);
    // Makes him look at the viewer once more, before the animation stops.
    void lookRound();
    bool looksRound() const;

    // Whether he moves too fast for a reduced frame rate.
    bool isQuick(float turned) const;
    // The angle to draw, for the angle that the player has set by dragging.
    float angle(float turned) const;
    Stance stance(float turned) const;

private:
    bool juggles() const { return shown_ >= 0; }

    float time_ = 0, seen_ = 0;
    float shown_ = -1;  // seconds since juggle(); -1: not juggling
    float turnToViewer_ = 0;
    float rolled_ = 0;
};

}  // namespace korvale::captain
