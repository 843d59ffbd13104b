/*
 * Leads from an accepted login to the main screen. begin() asks for the account state; enter()
 * builds the Session from it, settles the newbie step and requests further data; openGame() then
 * plays the founding scenes if they are still due, and openMain() opens the modules. `opening_`
 * spans the wait up to openGame(), while `scope_` carries the calls that must outlast it. The
 * newbie step and the leagues are stored in begin(), because they are needed only after the reply.
 */
#include "modules/login/GameEntry.h"

#include "data/activity/SignData.h"
#include "data/bags/Gains.h"
#include "data/club/UnionData.h"
#include "data/collection/GatherModel.h"
#include "data/device/AppDataManager.h"
#include "data/league/CopyData.h"
#include "data/shop/QuickBuys.h"
#include "data/social/FriendData.h"
#include "data/squad/FormationData.h"
#include "data/tables/GameConfigManager.h"
#include "data/tasks/TaskData.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "modules/guide/GuideManager.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/players/PlayerInfoPop.h"
#include "modules/result/ResultPanel.h"
#include "modules/result/RobVipResultPanel.h"
#include "protocol/Net.h"
#include "sdk/GameSDK.h"
#include "sdk/PurchaseReports.h"
#include "sdk/SdkHelper.h"
#include "sdk/UsageReports.h"
#include "startup/LoadPanel.h"
#include "startup/ZaruvUruv.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/ItemTips.h"

namespace korvale {
namespace {

constexpr rt::Millis clubTimeout{2000};

}  // namespace

void GameEntry::begin(std::int32_t newbieStep, const wire::LeagueClubListRspMsg& leagues) {
    newbieStep_ = newbieStep;
    leagues_ = leagues;
    // The loading panel is tied to `opening_`, so both ways out, a failed call below and
    // openGame(), have to end that scope.
    LoadPanel::instance().waitBeyond(opening_);
    net().call(scope_, wire::EnterGameReqMsg(), [this](const wire::EnterGameRspMsg& state) { enter(state); },
               {.failed = [this](const CallFailure&) {
                   opening_.end();
                   refused.emit();
               }});
}

void GameEntry::enter(const wire::EnterGameRspMsg& state) {
    Session& session = ZaruvUruv::instance().session.emplace(state);
    // Gains are only shown when the loading panel has finished.
    LoadPanel::instance().setFun2([enters = Gains::instance().hold()] {});
    session.join<UsageReports>();
    session.join<MatchPlayManager>();
    session.join<ResultPanel>();
    session.join<RobVipResultPanel>();
    session.join<GuideManager>();
    // Comes before the check below, which asks the same CopyData for the clubs with stars.
    CopyData::instance().applyCareer(leagues_);
    // A player who left during his first career match continues behind it if he has won.
    if (newbieStep_ == NewbieStepEnum::ReplacePlayer && CopyData::instance().highestStarredClubId() > 0) {
        // The old step is reported as finished before the local one advances, and everything that
        // follows works with the new step.
        GuideManager::finishStep(newbieStep_);
        newbieStep_ = NewbieStepEnum::after(newbieStep_);
    }
    SelfUserInfo& user = UserData::instance().userInfo;
    user.newbie = newbieStep_;
    const GameConfigManager& config = GameConfigManager::instance();
    AppDataManager::instance().init(user.id, fmt::format("version {}, zone {} {}", config.version(),
                                                         config.currentZone().zoneId, config.currentZone().zoneName));
    PurchaseReports::instance().resume();
    entered.emit();
    requestState();
    // The main screen shows the player's club. Waits for its data, but not longer than `clubTimeout`.
    UnionData::instance().reload(rt::bound(opening_, [this](Outcome) { openGame(); }));
    // Reply and timer both call openGame(). The outcome of the reload isn't looked at, so a failed
    // one opens the game too.
    rt::frames().after(opening_, clubTimeout, [this] { openGame(); });
}

// Requests the data of the first screens that isn't part of the account snapshot.
void GameEntry::requestState() {
    // Nothing waits for these requests, so the main screen can open before their answers arrive.
    QuickBuys::instance().requestToday();
    FriendData::instance().requestFriendList();
    FriendData::instance().requestApplyList();
    TaskData::instance().load([](Outcome outcome) {
        if (outcome.succeeded()) GameSDK::instance().logTrace("任务列表拉取成功");
    });
    FirstPayData::instance().requestStatus();
    CopyData::instance().requestStarAwards();
    GuideFlags::instance().request();
    FormationData::instance().requestSuperLeagueLineup();
    // The extended data is submitted only after this request has succeeded.
    GatherModel::instance().request([](Outcome outcome) {
        if (outcome.succeeded()) SdkHelper::submitExtendData();
    });
}

void GameEntry::openGame() {
    GameSDK::instance().logTrace("enterGameMain");
    // Cancels whichever of club reply and timer is still pending. If the reply comes after 500 ms,
    // the timer set for 2000 ms no longer fires, and the screens open once.
    opening_.end();
    if (!ClubFounding::isUnderWay(newbieStep_)) return openMain();
    // Kept in a member, so the scenes outlive this call; they open the main screen through the
    // callback.
    founding_.emplace(newbieStep_, [this] { openMain(); });
}

void GameEntry::openMain() {
    ModuleManager& modules = ModuleManager::instance();
    modules.open(ModuleIds::MainModule);
    modules.open(ModuleIds::HomeUserInfoBarModule);
    // Footballers in lists of goods open a panel of their own.
    ItemTips::current().showPlayer = [pop = std::make_shared<PlayerInfoPop>()](const PlayerConfigInfo& player) {
        // The handler owns the panel, so one PlayerInfoPop serves each player that is shown.
        pop->show(player);
    };
    // Opened after the main modules, for a player who has yet to choose a name.
    if (newbieStep_ == NewbieStepEnum::Nameless) modules.open(ModuleIds::RoleCreateModule);
    // The login scene stays visible until the main screen replaces it.
    rt::frames().next(scope_, [] { ModuleManager::instance().destroyModule(ModuleIds::LoginModule); });
}

}  // namespace korvale
