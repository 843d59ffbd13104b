#include "sdk/SdkRole.h"

#include "data/UserData.h"

namespace korvale {

SdkRole SdkRole::ofPlayer() {
    const SelfUserInfo& user = UserData::instance().userInfo;
    return {.userId = std::to_string(user.id),
            .name = user.name,
            .level = user.lv(),
            .VIP = std::to_string(user.vipLv()),
            .partyId = "",
            .partyName = "无帮会"};
}

}  // namespace korvale
