#pragma once

#include "modules/guide/GuideMovie.h"
#include "modules/match/BarrageTextShow.h"

#include <cstdint>
#include <functional>

namespace korvale {

class MatchGame;

// The guide in the first match: comments on it, asks the player to bring on his star, and tells the club's story
// afterwards.
class FirstMatchGuide {
public:
    explicit FirstMatchGuide(MatchGame& game);

    void bidFarewell(std::function<void()> done);

private:
    void follow(std::int32_t minute);
    void praiseStar();
    void askForStar();
    void showControls();
    bool starPlays() const;

    MatchGame& game_;
    std::int32_t minute_ = -1;
    bool isStarPraised_ = false;
    BarrageTextShow talk_;
    GuideBackground background_;
    GuideMovie movie_;
    rt::Scope scope_;
};

}  // namespace korvale
