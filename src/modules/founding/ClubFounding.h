#pragma once

#include "data/user/NewbieStep.h"

#include <cstdint>

namespace korvale {

// The choices that a new manager has made for his club so far. They lie on his device, so that he goes on where he was.
struct ClubFounding {
    enum class Scene { Province, Badge, Player, Name, Created };

    Scene scene = Scene::Province;
    std::int32_t provinceId = 0, provinceGold = 0;
    std::int32_t badgeId = 0;
    std::int32_t playerId = 0;

    std::int32_t left() const { return NewbieStepEnum::foundingFund - provinceGold; }

    // Whether scenes are to be played at this newbie step.
    static bool isUnderWay(std::int32_t newbieStep);
    static ClubFounding saved(std::int32_t newbieStep);
    void save() const;
    static void forget();
};

}  // namespace korvale
