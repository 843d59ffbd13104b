/*
 * Drives the main screen: it turns clicks on the menus and offers into screens, and shows or hides
 * entries as the player's state changes. The constructor prepares the locks, badges and click
 * handlers and sends the first requests. onOpen then listens for changes and shows the present
 * state, and onClose cancels a pending opening of the tasks and takes the scene away. Clicks
 * arrive as button indices, which the menu tables translate into module ids. Requests that race
 * against a timeout or must be answered once have scopes of their own, and ending such a scope
 * drops what is still pending.
 */
#include "modules/main/MainControl.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/badges/CounterManager.h"
#include "data/device/GameLog.h"
#include "data/tables/league/LeagueConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserData.h"
#include "modules/match/FirstMatch.h"
#include "modules/match/MatchPlayManager.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/tips/RollNotice.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/SystemOpenUtil.h"
#include "ui/util/UIUtil.h"

#include "league.pb.h"

#include <fmt/format.h>

#include <array>

namespace korvale {
namespace {

using Ids = ModuleIds;

// The screens opened by the buttons of each menu.
constexpr std::array bottomMenu{Ids::LineupModule, Ids::BagModule,   Ids::StoreModule, Ids::CopyModule,
                                Ids::PVPModule,    Ids::ScoutModule, Ids::UnionModule};
// The order has to match the buttons btn0, btn1 and so on in the skin. MoreModule is not a screen
// to switch to: openRight toggles the more menu for it.
constexpr std::array rightMenu{Ids::TaskModule, Ids::RecoveryModule, Ids::DailyRankModule, Ids::MoreModule,
                               Ids::SuperLeagueModule};
// Items 3 and 4 lead to the same screen. Item 4 is the one that is shown or hidden with the state
// of the seven-day gifts.
constexpr std::array moreMenu{Ids::DailySignModule, Ids::FriendModule, Ids::PokedexModule, Ids::SevenDayModule,
                              Ids::SevenDayModule};
constexpr std::size_t sevenDayButton = 4;

// A lock over an entry. It disappears when the first of these functions is unlocked.
struct LockRow {
    const char* overlay;
    // The array behind an initializer_list lives as long as the object it initialises, here the
    // static table. A row built elsewhere and copied would be left with a dangling list.
    std::initializer_list<std::string_view> functions;
    rt::Point tip;
    rt::Point area;
    // Path of the entry's label, which is hidden while the lock is visible; null if the entry has
    // none.
    const char* note;
};
const LockRow lockRows[] = {
    {"LeaguelockBtn", {functions::superLeague}, {0, 30}, {1, 1.2f}, "rightMenuBar/btn4/noteTxt"},
    {"GatherlockBtn", {functions::collection}, {20, 30}, {1.5f, 1.2f}, nullptr},
    {"taskLockBtn",
     {functions::dailyTasks, functions::achievements, functions::mainTasks},
     {0, 20},
     {1, 1.2f},
     nullptr},
    {"pvpLockBtn",
     {functions::sponsorTalks, functions::ladder, functions::sponsors},
     {0, 30},
     {1, 1.2f},
     "bottomMenuBar/btn4/noteTxt"},
    {"unionLockBtn", {functions::club}, {0, 30}, {1, 1}, nullptr},
    {"recoveryLockBtn", {functions::recycling}, {0, 30}, {1, 1.2f}, nullptr},
    {"rankLockBtn", {functions::ranks}, {0, 30}, {1, 1.2f}, nullptr},
};

// Once the journey's career club is beaten, selecting the next club starts the guide that unlocks the journey.
std::string journeyCondition() {
    // Without a record for the journey, or without a club after its copyId, the text stays empty.
    // The first match in table order wins, not the smallest id: with copyId 105 and clubs 104,
    // 105, 106, the text names club 106.
    const ModuleOpenVo* journey = ModuleOpenConfig::instance().getOpenRecord(functions::journey);
    if (!journey) return "";
    for (const LeagueVo& league : LeagueConfig::instance().leagues())
        for (const LeagueClubVo& club : league.clubs)
            if (club.clubId > journey->copyId) return fmt::format("挑战{}即可解锁", club.clubName);
    return "";
}

// Pairs a badge with the path of its mark in the skin. Marks below moreMenuBar are parts of that
// menu and so disappear with it.
constexpr std::pair<Badge, const char*> badgeRows[] = {
    {Badge::TASK, "taskTag"},
    {Badge::DAILY_SIGN, "moreMenuBar/signTag"},
    {Badge::SEVEN_DAY, "moreMenuBar/sevenTag"},
    {Badge::BENCH, "teamTag"},
    {Badge::BAG, "bagTag"},
    {Badge::SCOUT, "scoutTag"},
    {Badge::UNION, "unionTag"},
    {Badge::Gahter, "gatherTag"},
    {Badge::ACTIVITY_FIRST_RECHARGE, "firstRechargeTag"},
    {Badge::ACTIVITY_LIMIT_TIME_MASTER, "limitTimeMasterTag"},
    {Badge::ACTIVITY, "activityTag"},
    {Badge::LADDER_MATCH, "ladderTag"},
    {Badge::FRIEND, "moreMenuBar/friendTag"},
    {Badge::COPY, "copyTag"},
    {Badge::MORE, "moreTag"},
};

}  // namespace

MainControl::MainControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
    RollNotice::instance().init(clip("marqueeHolder"));
    text("chat/txtInfo").setMarkup(getString(2081041));
    chat_.setVisible(false);
    closeMoreMenu();
    offers_.add(activityBtn_, &part("activityTag"));
    offers_.add(firstRechargeBtn_, &part("firstRechargeTag"));
    offers_.add(limitTimeMasterBtn_, &part("limitTimeMasterTag"));
    offers_.add(rechargeBtn_);
    // Stays hidden until showMaster finds the activity in the list. The call comes after the
    // offers have been added, so that the row is packed with this gap closed.
    showOffer(limitTimeMasterBtn_, false);
    makeLocks();
    text("journeyWaits/txt").setText(journeyCondition());
    // The text is worked out again for the tap, while the label above keeps what it got at
    // construction.
    onTap(scope_, part("journeyWaits"), [] { SimpleTips::showTips(journeyCondition()); });
    for (const auto& [badge, mark] : badgeRows) CounterManager::instance().bindBadge(badge, part(mark));
    connectMenus();
    requestActivities();
    requestSeason();
}

// Depends on whether something covers the screen; onOpen repaints the background whenever that
// changes.
std::string_view MainControl::background() const {
    return MainScene::background(PopLayerManager::instance().covered());
}

void MainControl::makeLocks() {
    for (const LockRow& row : lockRows) {
        // The lowest level among the row's functions counts. If they open at 12, 8 and 15, the
        // lock is made for level 8 and its text reads "8级解锁".
        const int level = ModuleOpenConfig::instance().getMinOpenLevel(row.functions);
        auto overlay = std::make_unique<LevelLockButton>(Skin(clip(row.overlay)), level, row.tip);
        // An overlay without a "txt" field is allowed and simply shows no level.
        if (auto* words = overlay->find<rt::TextField>("txt")) words->setText(fmt::format("{}级解锁", level));
        UIUtil::enlargeButton(*overlay, row.area);
        locks_.push_back({std::move(overlay), row.note ? &part(row.note) : nullptr});
    }
}

// The activity button stays disabled until all data of its screen has arrived.
void MainControl::requestActivities() {
    const ProtocolManager::BackgroundRequests inBackground;
    activityBtn_.setEnabled(false);
    // The steps are chained: the list, then the gifts, then the button. The outcomes are ignored,
    // so the button is enabled after a failed answer too. It doesn't wait for what requestAll
    // fetches.
    ActivityData::instance().requestActivityList(rt::bound(scope_, [this](Outcome) {
        showMaster();
        TimedActivities::instance().requestAll();
        ActivityData::instance().requestGifts(rt::bound(scope_, [this](Outcome) { activityBtn_.setEnabled(true); }));
    }));
}

// Shows the season's reports once, the league before the cup. After an error, waits for a later push.
void MainControl::requestSeason() {
    // The handler is registered before the request is sent. An error leaves it in place, while the
    // first good message ends seasonRequest_, so that later messages don't open the reports again.
    net().on<wire::PVPLeagueResultInfoRspMsg>(seasonRequest_, [this](const wire::PVPLeagueResultInfoRspMsg& season) {
        if (season.err_code() != 0) return;
        seasonRequest_.end();
        std::function<void()> openCup;
        if (season.has_cup_match_result())
            openCup = [this, result = season.cup_match_result()] { cup_.emplace().open(result); };
        if (season.has_pvp_match_result() || season.has_pvp_match_assist_rank() || season.has_pvp_match_shoot_rank()) {
            // emplace replaces a former popup. onRead stays empty if there is no cup result, and
            // nothing follows the league report then. The condition above also ensures that the
            // league report has at least one page, which it needs to open.
            season_.emplace().onRead = openCup;
            season_->open(season);
        } else if (openCup) {
            openCup();
        }
    });
    net().send(wire::PVPLeagueResultInfoReqMsg());
}

// Capturing the reference modules by reference binds the lambdas to the manager itself and not to
// the local name, so they stay valid after this method returns.
void MainControl::connectMenus() {
    ModuleManager& modules = ModuleManager::instance();
    bottomMenuBar_.clicked.connect(scope_, [this](std::size_t i) { openBottom(i); });
    rightMenuBar_.clicked.connect(scope_, [this](std::size_t i) { openRight(i); });
    moreMenuBar_.clicked.connect(scope_, [this](std::size_t i) { openMore(i); });
    moreMenuBar_.background.clicked.connect(scope_, [this] { closeMoreMenu(); });
    moreMenuBar_.lock3.clicked.connect(scope_, [] { SimpleTips::showTips("功能尚未开启"); });
    afcBtn_.clicked.connect(scope_, [&modules] { modules.switchTo(Ids::AFCModule); });
    gatherBtn_.clicked.connect(scope_, [&modules] { modules.switchTo(Ids::GetherModule); });
    rechargeBtn_.clicked.connect(scope_, [this, &modules] {
        closeMoreMenu();
        modules.open(Ids::RechargeModule);
    });
    firstRechargeBtn_.clicked.connect(scope_, [this] { openFirstRecharge(); });
    limitTimeMasterBtn_.clicked.connect(scope_, [this, &modules] {
        closeMoreMenu();
        modules.open(Ids::LimitTimeMasterModule, true);
    });
    activityBtn_.clicked.connect(scope_, [this, &modules] {
        closeMoreMenu();
        // Refreshes the activities before the switch, so that the request for new data precedes
        // the screen that shows them.
        TimedActivities::instance().refresh();
        modules.switchTo(Ids::ActivityModule);
    });
}

// The listeners report later changes and say nothing about the present. The state of the offers,
// labels, sign-up and journey is therefore read and shown once below as well.
void MainControl::onOpen() {
    ActivityNotifier& activities = ActivityNotifier::e();
    activities.onUpdateFirstRechareStatus.connect(openScope_, [this](std::int32_t status) {
        showOffer(firstRechargeBtn_, status != FirstPayData::STATUS_TAKED);
    });
    activities.onUpdateSevenDayStatus.connect(openScope_,
                                              [this](bool left) { moreMenuBar_.setItemVisible(sevenDayButton, left); });
    activities.onUppdateActivityState.connect(openScope_, [this](std::int32_t) { showMaster(); });
    activities.onUpdateLimitTimeMaster.connect(openScope_, [this] { showMaster(); });
    PopLayerManager::instance().coveredChanged.connect(openScope_, [this](bool) { showBackground(background()); });
    UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showNotes(); });
    // The match is displayed behind the screens.
    MatchNotifier::e().onPlayMatchStart.connect(openScope_, [this] { scene_.hide(); });
    MatchNotifier::e().onMatchPlayComplete.connect(openScope_, [this] { scene_.show(); });
    // After the manager has been named, the first panels follow.
    ModuleNotifier::e().onHideModule.connect(openScope_, [this](const std::string& id) {
        // A new player has no finished newbie step when the screen opens, so the popups start from
        // here instead of from the check further down.
        if (id == Ids::RoleCreateModule) startFirstPopups();
    });

    scene_.show();
    const UserData& user = UserData::instance();
    showOffer(firstRechargeBtn_, FirstPayData::instance().status() != FirstPayData::STATUS_TAKED);
    moreMenuBar_.setItemVisible(sevenDayButton, ActivityData::instance().hasSevenDaysLeft());
    showMaster();
    showNotes();
    showSignUp();
    ResyncNotifier::e().onResynced.connect(openScope_, [this] { showSignUp(); });
    // The journey may be open because of its guide alone, and the current guide is known for
    // certain once the flags are loaded; hence the second look.
    GuideFlags::instance().loaded.connect(openScope_, [this] { showJourney(); });
    showJourney();
    // started() remains true after the first run, so returning to the main screen doesn't repeat
    // the popups.
    if (user.userInfo.newbie == NewbieStepEnum::Done && !firstPopups_.started()) startFirstPopups();
    if (user.userInfo.newbie == NewbieStepEnum::HalfReplace)
        UserData::instance().userInfo.newbie = NewbieStepEnum::FirstHalf;
    if (FirstMatch::isDue()) MatchPlayManager::instance().playNewbieMatch(FirstMatch::finish);
    // Comes last, when the entries have been shown or hidden.
    triggerGuide(GuideTrigger::Main, content());
}

void MainControl::startFirstPopups() {
    firstPopups_.start([] { GameLog::OutPut("需要自动弹出的面板展示完毕"); });
}

void MainControl::onClose() {
    // Otherwise a late answer or the timeout would switch to the tasks after the player has gone
    // to another screen.
    openingTasks_.end();
    closeMoreMenu();
    scene_.hide();
}

// Visibility of an offer has to change through here, because the row must be packed again to close
// or reopen the gap.
void MainControl::showOffer(HButton& offer, bool shown) {
    offer.setVisible(shown);
    offers_.repack();
}

void MainControl::showJourney() {
    // The entry is also shown while the journey's own guide is running, even if the function isn't
    // open yet. The button and the waiting sign replace each other, so exactly one of them is
    // visible.
    const bool open = isFunctionOpen(functions::journey) || GuideFlags::instance().currentGuideId() == guides::journey;
    afcBtn_.setVisible(open);
    part("journeyWaits").setVisible(!open);
}

// Announces the sign-up for the super league.
void MainControl::showSignUp() {
    chat_.setVisible(UserData::instance().matchStep == -1);
}

void MainControl::showMaster() {
    showOffer(limitTimeMasterBtn_, ActivityData::instance().hasActivity(ActivityType::LIMIT_TIME_MASTER));
}

void MainControl::showNotes() {
    // Takes the state from the overlays instead of comparing levels, so an overlay must have
    // reacted to a new level before this runs.
    for (const Lock& lock : locks_)
        if (lock.note) lock.note->setVisible(!lock.overlay->visible());
}

void MainControl::openBottom(std::size_t index) {
    closeMoreMenu();
    // at() throws if the skin has more buttons than the table has ids.
    ModuleManager::instance().switchTo(bottomMenu.at(index));
}

void MainControl::openRight(std::size_t index) {
    const std::string_view id = rightMenu.at(index);
    // Has to come before closeMoreMenu: after it the menu would always be hidden, and the toggle
    // could open it but not close it.
    if (id == Ids::MoreModule) return moreMenuBar_.setVisible(!moreMenuBar_.visible());
    closeMoreMenu();
    if (id == Ids::TaskModule) return openTasks();
    ModuleManager::instance().switchTo(id);
}

void MainControl::openMore(std::size_t index) {
    closeMoreMenu();
    const std::string_view id = moreMenu.at(index);
    // These two open above the main screen, while the others replace it. Index 0 is the daily
    // sign-in and is opened; index 1 is the friends screen and is switched to.
    const bool over = id == Ids::SevenDayModule || id == Ids::DailySignModule;
    over ? ModuleManager::instance().open(id) : ModuleManager::instance().switchTo(id);
}

// Opens the tasks when their list has been loaded, or after `Net::answerTimeout` with the present one.
void MainControl::openTasks() {
    // A second tap drops the earlier request and its timeout, and starts both anew.
    openingTasks_.end();
    const auto open = [this] {
        // The answer and the timeout both lead here. Ending the scope first keeps the later of
        // them from opening the screen a second time.
        openingTasks_.end();
        // If a new level has just unlocked the main tasks, opens their page.
        if (getOpenedAtLevel(UserData::instance().userInfo.lv()) == functions::mainTasks)
            SystemOpenUtil::switchModule(functions::mainTasks);
        else
            ModuleManager::instance().switchTo(Ids::TaskModule);
    };
    TaskData::instance().load(rt::bound(openingTasks_, [open](Outcome outcome) {
        if (outcome.succeeded()) GameLog::OutPut("任务列表拉取成功");
        // A failed load opens the screen too, with the list that is present.
        open();
    }));
    rt::frames().after(openingTasks_, Net::answerTimeout, open);
}

void MainControl::openFirstRecharge() {
    closeMoreMenu();
    // Before a payment the button leads to the activity page, and once the gift can be taken it
    // claims it directly. With STATUS_TAKED the offer is hidden, so the default case is not
    // expected from a click.
    switch (FirstPayData::instance().status()) {
        case FirstPayData::STATUS_NONE:
            return ModuleManager::instance().switchTo(Ids::ActivityModule, ActivityType::FIRST_RECHARGE);
        case FirstPayData::STATUS_CAN_TAKE:
            return FirstPayData::instance().takeGift();
        default:
            GameLog::OutPut("出错了。。。");
    }
}

namespace {
// Constructed at program start, this object ties the name "MainControl" to the class. No code here
// refers to it again.
const ModuleClass<MainControl> mainScreen("MainControl");
}

}  // namespace korvale
