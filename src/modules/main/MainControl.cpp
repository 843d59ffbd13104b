#include "modules/main/MainControl.h"

#include "data/GuideFlags.h"
#include "data/NewbieStep.h"
#include "data/Notifiers.h"
#include "data/UserData.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/tables/FormationLayout.h"
#include "data/tables/ModuleOpenConfig.h"
#include "data/tasks/TaskData.h"
#include "runtime/skin/Library.h"
#include "startup/GameLog.h"
#include "startup/LoginPopupFlow.h"
#include "startup/ModuleManager.h"
#include "startup/ModuleNotifier.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/RollNotice.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/SystemOpenUtil.h"

#include "league.pb.h"

#include <array>

namespace korvale {

namespace {

using Ids = ModuleIds;

// Where the buttons of each menu lead.
constexpr std::array bottomMenu{Ids::LineupModule, Ids::BagModule,   Ids::StoreModule, Ids::CopyModule,
                                Ids::PVPModule,    Ids::ScoutModule, Ids::UnionModule};
constexpr std::array rightMenu{Ids::TaskModule, Ids::RecoveryModule, Ids::DailyRankModule, Ids::MoreModule,
                               Ids::SuperLeagueModule};
constexpr std::array moreMenu{Ids::DailySignModule, Ids::FriendModule, Ids::PokedexModule, Ids::SevenDayModule,
                              Ids::SevenDayModule};
constexpr std::size_t sevenDayButton = 4;

constexpr std::string_view mainTasks = "XT01201", afc = "XT01901", afcGuide = "GD000501";

// In place of the main screen, which comes back when that one closes.
void leaveFor(std::string_view id, const std::any& data = {}) {
    ModuleManager::instance().switchTo(id, data);
}

// Over the main screen.
void openOver(std::string_view id, const std::any& data = {}) {
    ModuleManager::instance().open(id, data);
}

}  // namespace

void MainControl::setSkin(std::shared_ptr<rt::Clip> skin) {
    view_ = &use<MainView>(std::move(skin));
    FormationLayout::instance().initPitchPoints(*rt::library().create("assets.FormPositionSkin"));
    RollNotice::instance().init(view_->notices);
    announcements_.emplace();
    requestActivities();
    requestSeason();
}

std::string MainControl::backgroundUrl() const {
    return MainScene::backgroundPath(PopLayerManager::instance().covered());
}

// The button of the activities waits for all that its screen shows.
void MainControl::requestActivities() {
    view_->activityBtn.setEnabled(false);
    ActivityData::instance().requestActivityList(rt::bound(scope_, [this](std::int32_t errCode) {
        if (errCode != 0) return;
        refreshMaster();
        TimedActivities::instance().requestAll();
        ActivityData::instance().requestGifts(
            rt::bound(scope_, [this](std::int32_t errCode) { view_->activityBtn.setEnabled(errCode == 0); }));
    }));
}

// Asked and shown once, though the server may tell later what it couldn't at first. The league's report lies over that
// of the cup.
void MainControl::requestSeason() {
    net().on<wire::PVPLeagueResultInfoRspMsg>(seasonAwaited_, [this](const wire::PVPLeagueResultInfoRspMsg& season) {
        if (season.err_code() != 0) return;
        seasonAwaited_.end();
        if (season.has_cup_match_result()) cup_.emplace().open(season.cup_match_result());
        if (season.has_pvp_match_result() || season.has_pvp_match_assist_rank() || season.has_pvp_match_shoot_rank())
            season_.emplace().open(season);
    });
    net().send(wire::PVPLeagueResultInfoReqMsg());
}

void MainControl::addEvents() {
    view_->bottomMenuBar.clicked.connect(onStage_, [this](std::size_t i) { openBottom(i); });
    view_->rightMenuBar.clicked.connect(onStage_, [this](std::size_t i) { openRight(i); });
    view_->moreMenuBar.clicked.connect(onStage_, [this](std::size_t i) { openMore(i); });
    view_->moreMenuBar.background.clicked.connect(onStage_, [this] { fold(); });
    view_->moreMenuBar.lock3.clicked.connect(onStage_, [] { SimpleTips::showTips("功能尚未开启"); });
    view_->afcBtn.clicked.connect(onStage_, [] { leaveFor(Ids::AFCModule); });
    view_->gather.clicked.connect(onStage_, [] { leaveFor(Ids::GetherModule); });
    view_->rechargeBtn.clicked.connect(onStage_, [this] {
        fold();
        openOver(Ids::RechargeModule);
    });
    view_->firstRechargeBtn.clicked.connect(onStage_, [this] { openFirstRecharge(); });
    view_->limitTimeMasterBtn.clicked.connect(onStage_, [this] {
        fold();
        openOver(Ids::LimitTimeMasterModule, true);
    });
    view_->activityBtn.clicked.connect(onStage_, [this] {
        fold();
        TimedActivities::instance().refresh();
        leaveFor(Ids::ActivityModule);
    });

    ActivityNotifier& activities = ActivityNotifier::e();
    activities.onUpdateFirstRechareStatus.connect(onStage_, [this](std::int32_t status) {
        view_->showOffer(view_->firstRechargeBtn, status != FirstPayData::STATUS_TAKED);
    });
    activities.onUpdateSevenDayStatus.connect(
        onStage_, [this](bool left) { view_->moreMenuBar.setItemVisible(sevenDayButton, left); });
    activities.onUppdateActivityState.connect(onStage_, [this](std::int32_t) { refreshMaster(); });
    activities.onUpdateLimitTimeMaster.connect(onStage_, [this] { refreshMaster(); });
    PopLayerManager::instance().coveredChanged.connect(
        onStage_, [this](bool covered) { reloadBackground(MainScene::backgroundPath(covered)); });
    UserNotifier::e().onUserLvUpgrade.connect(onStage_, [this](std::int32_t level) { view_->refreshLocks(level); });
    // A match is played behind the screens.
    MatchNotifier::e().onPlayMatchStart.connect(onStage_, [this] { scene_.hide(); });
    MatchNotifier::e().onMatchPlayComplete.connect(onStage_, [this] { scene_.show(); });
    // A new manager has given his name: now his first day begins.
    ModuleNotifier::e().onHideModule.connect(onStage_, [](const std::string& id) {
        if (id == Ids::RoleCreateModule) LoginPopupFlow::instance().start({});
    });
}

void MainControl::onShow() {
    scene_.show();
    FullScreenModuleControl::onShow();
    const UserData& user = UserData::instance();
    view_->showOffer(view_->firstRechargeBtn, FirstPayData::instance().status() != FirstPayData::STATUS_TAKED);
    view_->moreMenuBar.setItemVisible(sevenDayButton, ActivityData::instance().sevenDayTakenCount() < 7);
    refreshMaster();
    view_->refreshLocks(user.userInfo.lv());
    view_->chat.setVisible(user.matchStep == -1);
    const ModuleOpenConfig& functions = ModuleOpenConfig::instance();
    view_->afcBtn.setVisible((functions.isFunctionOpen(afc) && functions.isFlagSet(afcGuide)) ||
                             GuideFlags::instance().currentGuideId() == afcGuide);
    if (user.userInfo.newbie == NewbieStepEnum::Done && !LoginPopupFlow::instance().started())
        LoginPopupFlow::instance().start({});
}

void MainControl::onHide() {
    fold();
    scene_.hide();
    FullScreenModuleControl::onHide();
}

void MainControl::refreshMaster() {
    view_->showOffer(view_->limitTimeMasterBtn, ActivityData::instance().hasActivity(ActivityType::LIMIT_TIME_MASTER));
}

void MainControl::openBottom(std::size_t index) {
    fold();
    leaveFor(bottomMenu.at(index));
}

void MainControl::openRight(std::size_t index) {
    const std::string_view id = rightMenu.at(index);
    if (id == Ids::MoreModule) return view_->moreMenuBar.setVisible(!view_->moreMenuBar.visible());
    fold();
    if (id == Ids::TaskModule) return openTasks();
    leaveFor(id);
}

void MainControl::openMore(std::size_t index) {
    fold();
    const std::string_view id = moreMenu.at(index);
    const bool over = id == Ids::SevenDayModule || id == Ids::DailySignModule;
    over ? openOver(id) : leaveFor(id);
}

void MainControl::openTasks() {
    TaskData::instance().load(rt::bound(onStage_, [](std::int32_t errCode) {
        if (errCode > 0) return MsgBox::showErrorMsgBox(errCode);
        if (errCode != 0) return MsgBox::showTips("连接超时");
        GameLog::OutPut("任务列表拉取成功");
        // Main tasks that have just opened are shown first.
        if (ModuleOpenConfig::instance().getOpenedAtLevel(UserData::instance().userInfo.lv()) == mainTasks)
            SystemOpenUtil::switchModule(mainTasks);
        else
            leaveFor(Ids::TaskModule);
    }));
}

void MainControl::openFirstRecharge() {
    fold();
    switch (FirstPayData::instance().status()) {
        case FirstPayData::STATUS_NONE:
            return leaveFor(Ids::ActivityModule, ActivityType::FIRST_RECHARGE);
        case FirstPayData::STATUS_CAN_TAKE:
            return FirstPayData::instance().takeGift();
        default:
            GameLog::OutPut("出错了。。。");
    }
}

std::unique_ptr<IModule> makeMain() {
    return std::make_unique<MainControl>();
}

}  // namespace korvale
