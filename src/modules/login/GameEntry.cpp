#include "modules/login/GameEntry.h"

#include "data/LeagueStarAwards.h"
#include "data/NewbieStep.h"
#include "protocol/Net.h"
#include "startup/AppDataManager.h"
#include "startup/ModuleIds.h"
#include "startup/ModuleManager.h"

#include "club.pb.h"
#include "shop.pb.h"

namespace korvale {

void GameEntry::begin(std::int32_t newbieStep, const wire::LeagueClubListRspMsg& leagues) {
    newbieStep_ = newbieStep;
    leagues_ = leagues;
    net().call(scope_, wire::EnterGameReqMsg(), [this](const wire::EnterGameRspMsg& state) { enter(state); },
               {.failed = [this](const CallFailure&) { refused.emit(); }});
}

void GameEntry::enter(const wire::EnterGameRspMsg& state) {
    AppDataManager::instance().init(state.user().user_id());
    entered.emit();
    requestBelongings();
    awaitClub();
}

void GameEntry::requestBelongings() {
    requestClaimedStarAwards(scope_, [] {});
}

// The main screen shows the player's club, so it waits for the answer. An error code says that there is none.
void GameEntry::awaitClub() {
    net().call(scope_, wire::ClubInfoReqMsg(), [this](const wire::ClubInfoRspMsg&) { leaveLogin(); },
               {.failed = [this](const CallFailure&) { leaveLogin(); }, .errorBox = false});
}

void GameEntry::leaveLogin() {
    ModuleManager& modules = ModuleManager::instance();
    modules.open(ModuleIds::MainModule);
    modules.open(ModuleIds::HomeUserInfoBarModule);
    if (newbieStep_ < NewbieStepEnum::FirstHalf) modules.open(ModuleIds::RoleCreateModule);
    modules.destroyModule(ModuleIds::LoginModule);
}

}  // namespace korvale
