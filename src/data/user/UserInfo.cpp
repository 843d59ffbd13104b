/*
 * Builds the image paths for users' icons and replaces club badges in accounts. The number in the
 * icon's name selects the folder.
 */
#include "data/user/UserInfo.h"

#include "runtime/base/Contains.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Random.h"

#include <fmt/format.h>

namespace korvale {
namespace {

// "101" is a club badge, "100" isn't. Text that doesn't start with a number counts as 0 and so
// isn't one either.
bool isClubBadge(std::string_view icon) {
    return rt::parseIntPrefix(icon).value_or(0) > 100;
}

// The prefix for players may end in part of the file name: with "userIcon/big", icon "5" gives
// "imgAssets/userIcon/big5.png", while "101" gives "imgAssets/club/101.png".
std::string pathOf(std::string_view icon, std::string_view forPlayers) {
    return fmt::format("imgAssets/{}{}.png", isClubBadge(icon) ? "club/" : forPlayers, icon);
}

}  // namespace

std::string UserInfo::getIconUrl(std::string_view icon) {
    return pathOf(icon, "userIcon/");
}

std::string UserInfo::getBigIconUrl(std::string_view icon) {
    return pathOf(icon, "userIcon/big");
}

std::string UserInfo::getLargeIconUrl(std::string_view icon) {
    return fmt::format("imgAssets/userIcon/large/big{}.png", icon);
}

std::string UserInfo::getPortraitUrl(std::string_view icon) {
    return isClubBadge(icon) ? getBigIconUrl(icon) : getLargeIconUrl(icon);
}

// 15 is a face, as it is missing from `badges`; 18 is a badge, and 101 belongs to a club.
bool UserInfo::isFace(std::int32_t icon) {
    return icon <= 100 && !rt::contains(badges, icon);
}

std::string UserInfo::getClubIconUrl(std::int32_t clubId) {
    return fmt::format("imgAssets/player/userIcon/{}.png", clubId);
}

std::string userIcon(std::string icon) {
    if (!isClubBadge(icon)) return icon;
    return std::to_string(rt::randomBetween(1, 10));
}

}  // namespace korvale
