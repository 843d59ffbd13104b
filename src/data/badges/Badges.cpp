/*
 * Decides when a badge is lit. Small test functions read the current game data, and makeRules()
 * ties them to badges, parents, signals and, where time alone can change the answer, to a function
 * that gives the moment of that change. The tests keep no state of their own, so a signal only has
 * to cause a new test and its arguments do not matter. badgeRules() builds the table on first use,
 * and CounterManager then connects the triggers and calls the tests. BadgeRule holds plain
 * function pointers, so a test cannot capture anything; the templates here give one function per
 * scout or activity type instead.
 */
#include "data/badges/Badges.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/collection/GatherModel.h"
#include "data/league/CopyData.h"
#include "data/league/LadderData.h"
#include "data/shop/ScoutData.h"
#include "data/social/FriendData.h"
#include "data/squad/FormationData.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/squad/FetterConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/OpenFunctions.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace korvale {
namespace {

bool isOpen(std::string_view function) {
    return isFunctionOpen(function);
}

// The activity tests ask this besides looking at their own data, because data that was loaded once
// can outlast the activity and would otherwise keep a badge lit.
bool isOn(ActivityType type) {
    return ActivityData::instance().hasActivity(type);
}

// Empty places on the bench are null pointers, so only the others are counted. With 5 places open
// at the manager's level and 3 players seated, 3 < 5 lights the badge; with 5 seated it stays
// dark. The level decides the number of places, which is why the rule also listens for level-ups.
bool hasFreeBenchSlot() {
    const auto slots = FetterConfig::instance().getBenchOpenCount(UserData::instance().userInfo.lv());
    const auto& bench = FormationData::instance().lineup().benchPlayers;
    return isOpen(functions::bench) &&
           std::ranges::count_if(bench, [](auto& player) { return player != nullptr; }) < slots;
}

// Tests just the one stack of pieces that the bag offers as the best, not all of them. Without
// such a stack, or without a config for it, the answer is false. Universal chips count towards the
// decision too, so a change in either number can turn the badge on or off.
bool canCompoundPlayer() {
    const BagData& bags = BagData::instance();
    const GoodsInfo* pieces = bags.playerChipBag.getBestCompoundChip();
    const ChipConfigInfo* chip = pieces ? ChipConfig::instance().getChipConfig(pieces->srcID) : nullptr;
    return chip && chip->isWorthATry(pieces->num, bags.getItemNum(goods::UniversalChip));
}

// One ticket is enough, and so is a free draw without any ticket. A free draw can return merely
// because time passes, so the rules that use this test also name nextFreeScout().
template <ScoutData::Scout scout>
bool canScout() {
    const ScoutData& scouts = ScoutData::instance();
    return scouts.ticketCount(scout) > 0 || scouts.payment(scout).isFree;
}

template <ScoutData::Scout scout>
std::int64_t nextFreeScout() {
    // The cooldown is turned into milliseconds, the unit of the server time it is added to. A
    // cooldown of 90 gives a moment 90001 ms from now; the extra millisecond puts the new test
    // just after the cooldown has run out, not on its last tick.
    return ServerClock::time() + std::int64_t(ScoutData::instance().freeCooldown(scout) * 1000) + 1;
}

// Applications light the badge only for the player who leads the club. A change of jobs can
// therefore change the answer while the list stays the same, and the rule listens for that as
// well.
bool mayAnswerApplications() {
    const UnionData& club = UnionData::instance();
    return club.isLedByPlayer() && !club.applyList().empty();
}

// Leagues that are not visible are left out, so an award waiting in one of them does not light the
// badge.
bool hasStarAward() {
    const CopyData& copies = CopyData::instance();
    return std::ranges::any_of(copies.getVisibleLeagues(), [&](auto* league) { return copies.hasStarAward(*league); });
}

// A single takeable award is enough, and an empty list gives false.
bool hasPayAward() {
    return isOn(ActivityType::RECHARGE_GIFT) &&
           std::ranges::any_of(ActivityData::instance().payTotalAwards(), &RechargeGiftData::takeable);
}

// The gift may be null, which counts as nothing to take. It shares its two signals with the rule
// for hasPayAward().
bool hasTopPayAward() {
    const RechargeGiftData* award = ActivityData::instance().money1000Gift();
    return isOn(ActivityType::MONEY_1000) && award && award->takeable();
}

// The rows are null until they have been loaded, and the badge stays dark until then. The rules
// with this test share the signal onUpdateRows, so new rows of one activity cause the others to be
// tested again too; that is harmless, since each instance reads only the rows of its own type.
template <ActivityType type>
bool hasRow() {
    const ActivityRows* activity = TimedActivities::instance().rows(type);
    return isOn(type) && activity && activity->hasTakeable();
}

// The fund's gifts are unlocked by the manager's level, and stay available after the sale has ended.
bool hasFundGift() {
    const OpenServiceFundInfo* fund = TimedActivities::instance().fund();
    return isOn(ActivityType::OPEN_SERIVEC_FUND) && fund && std::ranges::any_of(fund->rows, &ActivityRow::takeable);
}

// Lit while there is something to take; nextFreeMasterDraw() supplies the moment at which this may
// become true without a signal.
bool hasMasterDraw() {
    const LimitTimeMasterInfo* master = TimedActivities::instance().limitTimeMaster();
    return isOn(ActivityType::LIMIT_TIME_MASTER) && master && master->hasTakeable();
}

// Returns a server time in milliseconds, one past the announced moment, so that the new test falls
// after it. If that moment is 5000 and the clock shows 4000, CounterManager waits 1001 ms. The 0
// returned without data lies in the past, which sets no timer; onUpdateLimitTimeMaster brings the
// next test once data arrives.
std::int64_t nextFreeMasterDraw() {
    const LimitTimeMasterInfo* master = TimedActivities::instance().limitTimeMaster();
    return master && master->ranks ? master->ranks->ref_next_time() + 1 : 0;
}

// The badge goes out as soon as the player has viewed the gift, even if it was not bought.
// TimedActivities::markViewed() is the way to report that.
bool hasOneYuanGift() {
    const OneYuanGiftInfo* gift = TimedActivities::instance().oneYuan();
    return isOn(ActivityType::ONE_YUAN) && gift && gift->buyStatus == 0 && !gift->viewed;
}

// A turn needs one piece of the goods named by the dial itself, so the rule listens to the item
// bag as well as to the dial.
bool canTurnDial() {
    const DialInfo* dial = TimedActivities::instance().dial();
    return isOn(ActivityType::DIAL) && dial && !dial->expired() && BagData::instance().hasEnough(dial->consumeId, 1);
}

// The order of the entries is free, because CounterManager creates a parent's node when a child
// needs it. Two things must hold: a badge used as a parent needs an entry of its own, since its
// node would otherwise have no rule to read, and a badge may have only one entry, since a second
// would replace the first rule while the triggers of both stayed connected.
std::vector<BadgeRule> makeRules() {
    using enum Badge;
    // These must stay references. AnySignal remembers the signal it was given by reference, and a
    // local copy would be gone when this function returns.
    auto& task = TaskNotifier::e();
    auto& user = UserNotifier::e();
    auto& bag = BagNotifier::e();
    auto& club = UnionNotifier::e();
    auto& buddy = FriendNotifier::e();
    auto& activity = ActivityNotifier::e();
    auto& ladder = LadderNotifier::e();
    auto& team = TeamNotifier::e();
    auto& gather = GatherNotifier::e();
    auto& scout = ScoutNotifier::e();

    // An entry lists badge, parent, test, triggers and time of the next change. A trigger rechecks
    // the badge together with its parents and children, so ACTIVITY listens to the activity list
    // on behalf of the whole group and its children name only the signals of their own data.
    // Gahter has a test although it has children, so its own test decides and theirs do not light
    // it.
    return {
        {TASK},
        {TASK_DAILY,
         TASK,
         [] { return isOpen(functions::dailyTasks) && TaskData::instance().hasDailyReward(); },
         {task.onGetTaskInitData, task.onTaskScoreReward, task.onTakeTaskReward, task.onTaskComplete,
          bag.onUpdatePropBag, user.onUserLvUpgrade}},
        {TASK_ACHIEVE,
         TASK,
         [] { return TaskData::instance().hasAchieveReward(); },
         {task.onGetTaskInitData, task.onTakeTaskReward, task.onTaskComplete}},
        {TASK_MAIN,
         TASK,
         [] { return isOpen(functions::mainTasks) && TaskData::instance().hasMainReward(); },
         {task.onGetTaskInitData, task.onTaskUpdates, task.onTakeTaskReward, task.onUpdateTaskStep,
          user.onUserLvUpgrade}},

        {BENCH, None, hasFreeBenchSlot, {LineupNotifier::e().onChangeLineup, user.onUserLvUpgrade}},
        {BAG, None, canCompoundPlayer, {bag.onUpdatePlayerChipBag, bag.onUpdateItemBg}},

        {SCOUT},
        {SCOUT1,
         SCOUT,
         canScout<ScoutData::SCOUT_TYPE_1>,
         {bag.onUpdateItemBg, scout.onDrawCardComplete, ResyncNotifier::e().onResynced},
         nextFreeScout<ScoutData::SCOUT_TYPE_1>},
        {SCOUT3,
         SCOUT,
         canScout<ScoutData::SCOUT_TYPE_3>,
         {bag.onUpdateItemBg, scout.onDrawCardComplete},
         nextFreeScout<ScoutData::SCOUT_TYPE_3>},
        {SCOUT4,
         SCOUT,
         [] { return ScoutData::instance().ticketCount(ScoutData::SCOUT_TYPE_4) > 0; },
         {bag.onUpdateItemBg}},

        {UNION},
        {UNION_HALL_MENU, UNION},
        {UNION_TAKE_DONATE,
         UNION_HALL_MENU,
         [] { return UnionData::instance().hasAward(); },
         {club.onMemberDonate, club.onGetDonateInitData, club.onTakeDonateGift, club.onSelfExitUnionSuccess}},
        {UNION_TASK,
         UNION_HALL_MENU,
         [] { return UnionData::instance().info() && TaskData::instance().hasUnionReward(); },
         {task.onGetTaskInitData, task.onTakeTaskReward, task.onTaskComplete, club.onGetUnionInitData,
          club.onSelfExitUnionSuccess}},
        {UNION_HALL, UNION_HALL_MENU},
        {UNION_BE_AGREE,
         UNION_HALL,
         [] { return isOpen(functions::club) && UnionData::instance().info() && UnionData::instance().agreedUnseen(); },
         {club.onSelfApplyBeAgree, club.onClickHallBtn, club.onSelfExitUnionSuccess}},
        {UNION_APPLY_JION,
         UNION_HALL,
         [] { return isOpen(functions::club) && mayAnswerApplications(); },
         {club.onUserApplyJion, club.onGetJoinApplyList, club.onGetMemberList, club.onDelApplyJoinLog, club.onAddMember,
          club.onMemberJobChange, club.onSelfExitUnionSuccess}},

        {LADDER_MATCH,
         None,
         [] { return isOpen(functions::ladder) && LadderData::instance().challengeCount() > 0; },
         {ladder.onGetChallengeList, ladder.onDareLadderRival, user.onUserLvUpgrade}},

        {MORE},
        {FRIEND, MORE},
        {FRIEND_APPLY,
         FRIEND,
         [] { return !FriendData::instance().applys().empty(); },
         {buddy.onGetFriendApplyList, buddy.onOtherUserApplyFriendPush, buddy.onHandleFriendApply,
          buddy.onAddFriendPush}},
        {FRIEND_ENERGY,
         FRIEND,
         [] { return !FriendData::instance().energyToTakeIds().empty(); },
         {buddy.onGetFriendList, buddy.onAddFriendPush, buddy.onDelFriendPush, buddy.onFriendGiveSelfEnergyPush,
          buddy.onTakeFriendEnergy}},
        {DAILY_SIGN, MORE, [] { return SignData::instance().canSign(); }, {user.onGetDailySign, user.onTakeDailySign}},
        {SEVEN_DAY,
         MORE,
         [] { return ActivityData::instance().hasTakeableSevenDay(); },
         {activity.onUpdateSevenDayStatus, activity.onTakeSevenDay}},

        {COPY},
        {COPY_SHENGYA, COPY, hasStarAward, {CopyNotifier::e().onUpdateCopy}},

        {Gahter,
         None,
         [] { return isOpen(functions::collection) && GatherModel::instance().hasTip(); },
         {gather.onUpdateManuals, team.onAddPlayer, team.onDelPlayers, user.onUserLvUpgrade}},
        {Gahter_Last,
         Gahter,
         [] { return GatherModel::instance().hasTipBefore(); },
         {gather.onUpdateManuals, team.onAddPlayer, team.onDelPlayers}},
        {Gahter_Next,
         Gahter,
         [] { return GatherModel::instance().hasTipBehind(); },
         {gather.onUpdateManuals, team.onAddPlayer, team.onDelPlayers}},

        {ACTIVITY, None, nullptr, {activity.onGetActivityList, activity.onUppdateActivityState}},
        {ACTIVITY_RECHARGE_GIFT,
         ACTIVITY,
         hasPayAward,
         {activity.onGetRechargeGiftTakeHistory, activity.onTakeRechargeGift}},
        {ACTIVITY_ROB_REDBAG,
         ACTIVITY,
         [] { return isOn(ActivityType::ROB_REDPACKETS) && ActivityData::instance().canRob(); },
         {activity.onGetRobRedBagHistory, activity.onRobRedBag, user.onVIPUpgrade}},
        {ACTIVITY_TAKE_ENERGY,
         ACTIVITY,
         [] { return isOn(ActivityType::TAKE_ENERGY) && ActivityData::instance().canTakeEnergy(); },
         {activity.onGetLastTakeEnergyTime, activity.onTakeEnergy},
         ActivityData::nextEnergyChange},
        {ACTIVITY_USERLV_GIFT,
         ACTIVITY,
         [] { return isOn(ActivityType::USER_LV_GIFT) && ActivityData::instance().hasLevelGift(); },
         {activity.onGetUserLvGiftTakeHistory, activity.onTakeUserLvGift, user.onUserLvUpgrade}},
        {ACTIVITY_VIPLV_GIFT,
         ACTIVITY,
         [] { return isOn(ActivityType::VIP_LV_GIFT) && ActivityData::instance().hasVipLvGift(); },
         {activity.onGetVIPGiftBuyHistory, activity.onBuyVIPGift, user.onVIPUpgrade}},
        {ACTIVITY_MONTH_CARD,
         ACTIVITY,
         [] { return isOn(ActivityType::MONTH_CARD) && ActivityData::instance().canTakeMonthCard(); },
         {activity.onGetMonthCardInitData, activity.onTakeMonthCard}},
        {ACTIVITY_FIRST_RECHARGE,
         ACTIVITY,
         [] {
             // Any status other than STATUS_CAN_TAKE leaves the badge dark.
             return isOn(ActivityType::FIRST_RECHARGE) &&
                    FirstPayData::instance().status() == FirstPayData::STATUS_CAN_TAKE;
         },
         {activity.onUpdateFirstRechareStatus}},
        {ACTIVITY_MONEY_1000,
         ACTIVITY,
         hasTopPayAward,
         {activity.onGetRechargeGiftTakeHistory, activity.onTakeRechargeGift}},
        {ACTIVITY_LIMIT_TIME_SHOP, ACTIVITY, hasRow<ActivityType::LIMIT_TIME_SHOP>, {activity.onUpdateRows}},
        {ACTIVITY_EVERYDAY_RECHARGE, ACTIVITY, hasRow<ActivityType::EVERYDAY_RECHARGE>, {activity.onUpdateRows}},
        {ACTIVITY_TOTAL_CONSUMPTION, ACTIVITY, hasRow<ActivityType::TOTAL_CONSUMPTION>, {activity.onUpdateRows}},
        {ACTIVITY_RECHARGE_FEEDBACK, ACTIVITY, hasRow<ActivityType::RECHARGE_FEEDBACK>, {activity.onUpdateRows}},
        {ACTIVITY_SINGLE_CHARGE_FEEDBACK,
         ACTIVITY,
         hasRow<ActivityType::SINGLE_CHARGE_FEEDBACK>,
         {activity.onUpdateRows}},
        {ACTIVITY_LIMIT_TIME_MASTER, ACTIVITY, hasMasterDraw, {activity.onUpdateLimitTimeMaster}, nextFreeMasterDraw},
        {ACTIVITY_OPEN_SERIVEC_FUND, ACTIVITY, hasFundGift, {activity.onUpdateRows, user.onVIPUpgrade}},
        {ACTIVITY_ONE_YUAN, ACTIVITY, hasOneYuanGift, {activity.onUpdateOneYuan}},
        {ACTIVITY_DIAL, ACTIVITY, canTurnDial, {activity.onUpdateDial, bag.onUpdateItemBg}},
    };
}

}  // namespace

// The table is built once and must not change afterwards, because CounterManager keeps pointers to
// its elements.
const std::vector<BadgeRule>& badgeRules() {
    static const std::vector<BadgeRule> rules = makeRules();
    return rules;
}

// Searches the table from the front and throws for a badge without an entry, such as Badge::None,
// so callers get a valid reference or an exception.
const BadgeRule& badgeRule(Badge badge) {
    const auto rule = std::ranges::find(badgeRules(), badge, &BadgeRule::badge);
    if (rule == badgeRules().end()) throw std::out_of_range(fmt::format("badge {} has no rule", std::int32_t(badge)));
    return *rule;
}

}  // namespace korvale
