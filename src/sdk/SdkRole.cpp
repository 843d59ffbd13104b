/*
 * Builds the player's record from the current user and club data, with the numeric ids and the VIP
 * level as text.
 */
#include "sdk/SdkRole.h"

#include "data/club/UnionData.h"
#include "data/user/UserData.h"

namespace korvale {

SdkRole SdkRole::ofPlayer() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    // Null without a club. partyName then still holds a text, so test partyId.
    const UnionDetailInfo* club = UnionData::instance().info();
    return {.userId = std::to_string(user.id),
            .name = user.name,
            .level = user.lv(),
            .VIP = std::to_string(user.vipLv()),
            .partyId = club ? std::to_string(club->id) : "",
            .partyName = club ? club->name : "无帮会"};
}

}  // namespace korvale
