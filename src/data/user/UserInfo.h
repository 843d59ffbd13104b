#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// A user of the game, as he introduces himself to others.
struct UserInfo {
    std::int32_t id = 0;
    std::string name;  // of his club
    std::string icon;  // the number of his badge
    std::int32_t fight = 0;
    std::int32_t lv = 1, vipLv = 0;

    // Above 100 the icon is a club's badge, else one of those made for players.
    static std::string getIconUrl(std::string_view icon);
    static std::string getBigIconUrl(std::string_view icon);
    static std::string getLargeIconUrl(std::string_view icon);  // where a new club chooses its badge
    static std::string getPortraitUrl(std::string_view icon);   // large and without a frame
    static std::string getClubIconUrl(std::int32_t clubId);     // on players' cards

    std::string iconUrl() const { return getIconUrl(icon); }
    std::string bigIconUrl() const { return getBigIconUrl(icon); }

    // The badges from which a new club chooses.
    static constexpr std::array badges{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 18, 19};
    static bool isFace(std::int32_t icon);  // no badge of either kind
};

// The picture of a user. He carries no clubs' badges: who has one gets any of the ten for players.
std::string userIcon(std::string icon);

}  // namespace korvale
