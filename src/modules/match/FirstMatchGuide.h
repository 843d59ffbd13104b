#pragma once

#include "modules/guide/GuideMovie.h"
#include "modules/match/BarrageTextShow.h"

#include <cstdint>
#include <functional>

namespace korvale {

class MatchGame;

// The guide beside the manager in his first match: it explains that, has him bring on his star, and tells afterwards
// what has become of the club.
class FirstMatchGuide {
public:
    explicit FirstMatchGuide(MatchGame& game);

    void bidFarewell(std::function<void()> done);

private:
    void follow(std::int32_t minute);
    void askForStar();
    bool starPlays() const;

    MatchGame& game_;
    std::int32_t minute_ = -1;
    BarrageTextShow talk_;
    GuideMovie movie_;
    rt::Scope scope_;
};

}  // namespace korvale
