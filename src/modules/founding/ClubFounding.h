#pragma once

#include "data/user/NewbieStep.h"

#include <cstdint>

namespace korvale {

// The choices of a new manager for his club so far. They are stored on the device, so that he can continue after a
// restart.
struct ClubFounding {
    enum class Scene { Province, Badge, Player, Name, Created };

    Scene scene = Scene::Province;
    std::int32_t provinceId = 0, provinceGold = 0;
    std::int32_t badgeId = 0;
    std::int32_t playerId = 0;

    std::int32_t left() const { return NewbieStepEnum::foundingFund - provinceGold; }

    // Whether founding scenes have to be shown at this newbie step.
    static bool isUnderWay(std::int32_t newbieStep);
    static ClubFounding saved(std::int32_t newbieStep);
    void save() const;
    static void forget();
};

}  // namespace korvale
