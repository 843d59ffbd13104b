/*
 * Fills the logged-in user's data from the server's state and keeps it current. The constructor
 * reads the whole state once, and later resyncs repeat only the part in readChanges. Experience
 * and levels aren't stored here but computed from the bag, and renaming works together with a flag
 * in GuideFlags.
 */
#include "data/user/UserData.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/GuideFlags.h"
#include "data/user/ServerClock.h"
#include "data/user/UserInfo.h"

#include "account.pb.h"

namespace korvale {
namespace {

std::int32_t held(std::int32_t id) {
    return std::int32_t(BagData::instance().propBag.getItemNum(id));
}

}  // namespace

std::int32_t SelfUserInfo::exp() const {
    return held(goods::UserExp);
}

std::int32_t SelfUserInfo::vipExp() const {
    return held(goods::VipExp);
}

// Looked up on each call, so the level needs no update of its own when the goods in the bag
// change.
std::int32_t SelfUserInfo::lv() const {
    return UserExpConfig::instance().getUserLevel(exp());
}

std::int32_t SelfUserInfo::vipLv() const {
    return VipConfig::instance().getVipLevelByExp(vipExp());
}

UserData::UserData(const wire::EnterGameRspMsg& state) {
    const wire::Result_User& user = state.user();
    userInfo.id = user.user_id();
    // Read only once, since userIcon() draws a random badge in place of a club's. Reading it again
    // on a resync could change the badge during the session.
    userInfo.icon = userIcon(user.icon());
    userInfo.province = user.province_id();
    userInfo.selectPlayer = user.player_id();
    userInfo.newbie = user.newbie_step();
    const auto readChanges = [this](const wire::EnterGameRspMsg& now) {
        userInfo.name = now.user().nickname();
        userInfo.currentSkinId = now.user().current_skin_id();
        const wire::BagLimited& room = now.bag_limits();
        userInfo.bagCounts = {room.player(), room.equip(), room.item(), room.chip()};
        matchStep = now.match_step();
    };
    readChanges(state);
    // The handler has its own copy of readChanges, since the local one ends with the constructor.
    // The name is announced even if it is unchanged.
    ResyncNotifier::e().onStateReceived.connect(scope_, [this, readChanges](const wire::EnterGameRspMsg& now) {
        readChanges(now);
        announce(UserNotifier::e().onUpdateName, userInfo.name);
    });
}

// Until the flags are loaded, isFlagSet() returns false, which would look like an unused free
// rename. That is why isLoaded() is checked as well.
bool UserData::renamesFree() {
    return GuideFlags::instance().isLoaded() && !GuideFlags::instance().isFlagSet(flags::renamed);
}

void UserData::rename(const std::string& name, Done done) {
    // Set before the request, since its answer may get lost.
    const bool free = renamesFree();
    GuideFlags::instance().setFlag(flags::renamed);
    wire::UpdateUserNameReqMsg request;
    request.set_name(name);
    const auto apply = [this, name](const wire::UpdateUserNameRspMsg& answer) {
        userInfo.name = name;
        // The server's answer decides about the price, not `free`, which may be false just because
        // the flags weren't loaded yet.
        if (!answer.is_first()) BagData::instance().spend(goods::Diamonds, renamePrice);
        announce(UserNotifier::e().onUpdateName, name);
    };
    const auto renamed = [free, done = std::move(done)](Outcome outcome) {
        // Only a refusal takes the flag back. After other failures the server may have carried out
        // the rename, so the flag stays set. If `free` was false, the flag may have been set
        // before this call and must not be cleared.
        if (free && outcome.isRefusal()) GuideFlags::instance().setFlag(flags::renamed, false);
        if (done) done(outcome);
    };
    ask(request, apply, renamed);
}

void UserData::markEnergyTime() {
    energyTime_ = ServerClock::time();
}

void UserData::markStaminaTime() {
    staminaTime_ = ServerClock::time();
}

}  // namespace korvale
