#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// The public data of a user.
struct UserInfo {
    std::int32_t id = 0;
    std::string name;  // the club's name
    std::string icon;  // number of the badge
    std::int32_t fight = 0;
    std::int32_t lv = 1, vipLv = 0;

    // Icons above 100 are badges of real clubs, others are badges for players.
    static std::string getIconUrl(std::string_view icon);
    static std::string getBigIconUrl(std::string_view icon);
    static std::string getLargeIconUrl(std::string_view icon);  // for the choice of a badge
    static std::string getPortraitUrl(std::string_view icon);   // large, without a frame
    static std::string getClubIconUrl(std::int32_t clubId);     // for players' cards

    std::string iconUrl() const { return getIconUrl(icon); }
    std::string bigIconUrl() const { return getBigIconUrl(icon); }

    // The badges that a new club can choose from.
    static constexpr std::array badges{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 18, 19};
    static bool isFace(std::int32_t icon);  // a portrait, not a badge
};

// Returns the icon for a user. Club badges aren't available here, so they are replaced by a random one of the ten for
// players.
std::string userIcon(std::string icon);

}  // namespace korvale
