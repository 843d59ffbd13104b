#pragma once

#include <cstdint>

namespace korvale {

// The choices that a new manager has made for his club so far. They lie on his device, so that he goes on where he was.
struct ClubFounding {
    enum class Scene { Province, Badge, Player, Name, Created };
    static constexpr std::int32_t fund = 1150;  // diamonds

    Scene scene = Scene::Province;
    std::int32_t provinceId = 0, provinceGold = 0;
    std::int32_t badgeId = 0;
    std::int32_t playerId = 0;

    std::int32_t left() const { return fund - provinceGold; }

    // Whether scenes are to be played at this newbie step.
    static bool isUnderWay(std::int32_t newbieStep);
    static ClubFounding saved(std::int32_t newbieStep);
    void save() const;
    static void forget();
};

}  // namespace korvale
