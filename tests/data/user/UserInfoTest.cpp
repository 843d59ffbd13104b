/*
 * Checks how badge ids turn into image paths and which ids are accepted as user icons.
 */
#include "data/user/UserInfo.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace korvale {
namespace {

TEST(UserBadges, ClubBadgesAreReplacedForUsers) {
    EXPECT_EQ(UserInfo::getIconUrl("12"), "imgAssets/userIcon/12.png");
    EXPECT_EQ(UserInfo::getBigIconUrl("3"), "imgAssets/userIcon/big3.png");
    EXPECT_EQ(UserInfo::getIconUrl("6000107"), "imgAssets/club/6000107.png");
    EXPECT_EQ(UserInfo::getBigIconUrl("6000107"), "imgAssets/club/6000107.png");

    EXPECT_EQ(UserInfo::getPortraitUrl("3"), "imgAssets/userIcon/large/big3.png");
    EXPECT_EQ(UserInfo::getPortraitUrl("6000107"), "imgAssets/club/6000107.png");
    // 17 is the last face. Club ids such as 6000107 aren't faces and use the club image at every
    // size.
    EXPECT_FALSE(UserInfo::isFace(18));
    EXPECT_TRUE(UserInfo::isFace(17));
    EXPECT_FALSE(UserInfo::isFace(6000107));

    EXPECT_EQ(userIcon("100"), "100");
    EXPECT_EQ(userIcon("abc"), "abc");
    // The replacement may differ from call to call, so the range is checked many times. "100" and
    // "abc" above are kept as they are.
    for (int i = 0; i < 100; ++i) {
        const int given = std::atoi(userIcon("105").c_str());
        EXPECT_TRUE(given >= 1 && given <= 10) << given;
    }
}

}  // namespace
}  // namespace korvale
