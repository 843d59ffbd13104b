/*
 * Holds the account's own data from the snapshot. Experience isn't copied here: it lives in the
 * bags as goods, and both levels are looked up from it on demand.
 */
#include "data/UserData.h"

#include "data/bags/BagData.h"
#include "data/tables/UserExpConfig.h"
#include "data/tables/VipConfig.h"
#include "data/user/UserInfo.h"
#include "engine/TimerManager.h"

#include "account.pb.h"

namespace korvale {
namespace {

// Reads the current count at each call, so BagData must exist by then.
std::int32_t held(std::int32_t id) {
    return static_cast<std::int32_t>(BagData::instance().propBag.getItemNum(id));
}

}  // namespace

std::int32_t SelfUserInfo::exp() const {
    return held(goods::UserExp);
}

std::int32_t SelfUserInfo::vipExp() const {
    return held(goods::VipExp);
}

// Calculated anew each time, so a gain of experience in the bag changes the level without any
// update here.
std::int32_t SelfUserInfo::lv() const {
    return UserExpConfig::instance().getUserLevel(exp());
}

std::int32_t SelfUserInfo::vipLv() const {
    return VipConfig::instance().getVipLevelByExp(vipExp());
}

UserData::UserData(const wire::EnterGameRspMsg& state) : matchStep(state.match_step()) {
    const wire::Result_User& user = state.user();
    userInfo.id = user.user_id();
    userInfo.name = user.nickname();
    userInfo.icon = userIcon(user.icon());
    userInfo.province = user.province_id();
    userInfo.selectPlayer = user.player_id();
    userInfo.currentSkinId = user.current_skin_id();
    userInfo.newbie = user.newbie_step();

    const wire::BagLimited& room = state.bag_limits();
    userInfo.bagCounts = {room.player(), room.equip(), room.item(), room.chip()};  // in the order of BagKind
}

// Both marks use the TimerManager's clock, so compare them with times from the same source.
void UserData::markEnergyTime() {
    energyTime_ = TimerManager::instance().timestamp();
}

void UserData::markStaminaTime() {
    staminaTime_ = TimerManager::instance().timestamp();
}

}  // namespace korvale
