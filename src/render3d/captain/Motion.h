#pragma once

#include "render3d/captain/Skeleton.h"

namespace korvale::captain {

// What the captain does: he breathes, shifts his weight and looks at us over his shoulder; when asked he turns round,
// juggles the ball and turns back. Angles are those by which he is turned from us, in degrees.
class Motion {
public:
    void advance(float seconds);
    void enter() { seen_ = 0; }  // the screen shows him: soon he looks round
    void juggle(float turned);
    // Before he rests he looks round once more, and stays so.
    void lookRound();
    bool looksRound() const;

    // Whether he moves too fast for few pictures a second.
    bool isQuick(float turned) const;
    // His angle, when the finger has left him at this one.
    float angle(float turned) const;
    Stance stance(float turned) const;

private:
    bool juggles() const { return shown_ >= 0; }

    float time_ = 0, seen_ = 0;
    float shown_ = -1;  // since he was asked to juggle
    float towardsUs_ = 0;
    float rolled_ = 0;
};

}  // namespace korvale::captain
