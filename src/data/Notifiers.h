#pragma once

#include "data/NotificationBatch.h"
#include "engine/Notifier.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The hubs on which the player's state tells of its changes: everything is booked before anybody hears of it.
//
//     BagNotifier::e().onUpdatePropBag.connect(scope_, [this](std::int32_t id) { … });
//     announce(BagNotifier::e().onUpdatePropBag, goods::Euro);
namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

class LineupInfo;
enum class ActivityType : std::int32_t;
enum class ShopType : std::int32_t;
struct ChatMessageInfo;
struct LeagueClubVo;
struct MailInfo;
struct Obtained;
struct PlayerInfo;
struct ResultSummary;
struct TaskInfo;
struct UnionMemberInfo;
using PlayerPtr = std::shared_ptr<PlayerInfo>;
using TaskPtr = std::shared_ptr<TaskInfo>;

struct BagNotifier : Notifier<BagNotifier> {
    rt::Signal<std::int32_t> onUpdatePropBag;               // a currency or another value of the account
    rt::Signal<std::int32_t> onUpdateItemBg;                // an item, a sponsor's chip, a medal or a cup
    rt::Signal<std::int32_t> onUpdatePlayerChipBag;         // pieces of a player's card
    rt::Signal<const std::string&> onUpdatePlayerEquipBag;  // equipment or an endorsement card, by its own id
};

// News of equipment and endorsement cards, after what the user had done to them.
struct AdCardEquipNotifier : Notifier<AdCardEquipNotifier> {
    rt::Signal<> onUpdateEquipDYLevel, onRefineEquipDYLevel, onResetEquipDY;
};

// News of goods that the server has granted, in one piece; their bags tell of them too.
struct ObtainNotifier : Notifier<ObtainNotifier> {
    rt::Signal<const Obtained&> onObtain;
    rt::Signal<const Obtained&> onRechargeSuccess;  // of these, what a payment has brought
};

// News of the user himself.
struct UserNotifier : Notifier<UserNotifier> {
    rt::Signal<std::int32_t> onUserLvUpgrade, onVIPUpgrade;  // the new level
    rt::Signal<const std::string&> onUpdateName;
    rt::Signal<> onGetDailySign, onTakeDailySign;
    rt::Signal<bool> onMusicSwitched;  // the setting that the server keeps
};

// News of the user's players.
struct TeamNotifier : Notifier<TeamNotifier> {
    rt::Signal<const PlayerPtr&> onAddPlayer, onUpdatePlayer;
    rt::Signal<const std::vector<PlayerPtr>&> onDelPlayers;
};

struct LineupNotifier : Notifier<LineupNotifier> {
    rt::Signal<const LineupInfo&> onChangeLineup;
    rt::Signal<std::int32_t> onFormationUp;                                  // the formation's id
    rt::Signal<const LineupInfo&, std::int32_t, std::int32_t> onFightPower;  // what it was, what it is now
};

// Words for the player: in a short text that floats over the game, in markup, or in a box that he has to close.
struct TipNotifier : Notifier<TipNotifier> {
    rt::Signal<const std::string&> onTip, onBox;
};

// News of the account's whole state when it comes anew; see StateResync.
struct ResyncNotifier : Notifier<ResyncNotifier> {
    rt::Signal<const wire::EnterGameRspMsg&> onStateReceived;  // models take what is theirs
    rt::Signal<> onResynced;                                   // screens show what has come with it
    rt::Signal<> onAnswerLost;                                 // an answer was lost: the state is asked for again
    rt::Signal<bool> onLateAnswer;                             // has come; whether the state had all of it already
};

struct FriendNotifier : Notifier<FriendNotifier> {
    rt::Signal<> onGetFriendList, onGetFriendApplyList;
    rt::Signal<> onHandleFriendApply, onGiveFriendEnergy, onTakeFriendEnergy;
    // What others have done; the user's id.
    rt::Signal<std::int32_t> onAddFriendPush, onDelFriendPush, onOtherUserApplyFriendPush;
    rt::Signal<std::int32_t> onFriendGiveSelfEnergyPush, onFriendOnlinePush;
};

struct MailNotifier : Notifier<MailNotifier> {
    rt::Signal<const MailInfo&> onAddMail;
};

struct MessageNotifier : Notifier<MessageNotifier> {
    rt::Signal<> onGetMessages;  // what was said before the log-in
    rt::Signal<const ChatMessageInfo&> onAcceptMsg;
    rt::Signal<std::int32_t> onReadMsg;                                   // the channel
    rt::Signal<const std::string&, std::int32_t, std::int32_t> onNotice;  // markup, how often, priority
};

struct TaskNotifier : Notifier<TaskNotifier> {
    rt::Signal<> onGetTaskInitData, onTaskScoreReward, onTaskUpdates;
    rt::Signal<const TaskPtr&> onUpdateTaskStep, onTaskComplete, onTakeTaskReward, onAddTask;
};

// News of the club that the user has joined.
struct UnionNotifier : Notifier<UnionNotifier> {
    rt::Signal<bool> onGetUnionInitData;  // whether there is a club
    rt::Signal<> onGetMemberList, onGetJoinApplyList, onGetDonateInitData, onTakeDonateGift;
    rt::Signal<> onSelfApplyBeAgree, onSelfExitUnionSuccess;
    rt::Signal<const UnionMemberInfo&> onAddMember, onDelMember, onMemberJobChange, onUserApplyJion;
    rt::Signal<> onDelApplyJoinLog, onAddLog, onUnionDescChange;
    rt::Signal<std::int32_t> onUnionExpAdd, onMemberDonate;  // by how much
    rt::Signal<> onClickHallBtn;
};

struct ActivityNotifier : Notifier<ActivityNotifier> {
    rt::Signal<> onGetActivityList;
    rt::Signal<std::int32_t> onUppdateActivityState;  // the activity that has begun or ended

    rt::Signal<> onGetVIPGiftBuyHistory, onGetUserLvGiftTakeHistory;
    rt::Signal<std::int32_t> onBuyVIPGift, onTakeUserLvGift;  // the gift's level
    rt::Signal<> onGetLastTakeEnergyTime, onTakeEnergy;
    rt::Signal<> onGetRobRedBagHistory, onRobRedBag;
    rt::Signal<> onGetMonthCardInitData, onTakeMonthCard;
    rt::Signal<> onGetRechargeGiftTakeHistory, onTakeRechargeGift;
    rt::Signal<std::int32_t> onUpdateFirstRechareStatus;
    rt::Signal<bool> onUpdateSevenDayStatus;  // whether any of its gifts is left
    rt::Signal<> onTakeSevenDay;

    rt::Signal<ActivityType, std::int32_t> onUpdateRows;  // of a timed activity; a row, or 0 for all of them
    rt::Signal<> onUpdateOneYuan, onUpdateLimitTimeMaster;
    rt::Signal<std::int32_t> onUpdateDial;  // the prize that was won, -1: the wheel has new ones
};

struct StoreNotifier : Notifier<StoreNotifier> {
    rt::Signal<ShopType> onStoreUpdate;
    rt::Signal<ShopType, std::int32_t> onGoodsUpdate;  // and the goods that were bought
};

struct ScoutNotifier : Notifier<ScoutNotifier> {
    // After every answer: which scout, whether a ticket paid him, how many diamonds did.
    rt::Signal<std::int32_t, bool, std::int32_t> onDrawCardComplete;
};

struct TransferNotifier : Notifier<TransferNotifier> {
    rt::Signal<> onUpdateTransfe;
    rt::Signal<std::int32_t, bool> onUpdateTransfeOffer;  // the slot, and whether the player comes
};

struct CopyNotifier : Notifier<CopyNotifier> {
    rt::Signal<> onUpdateCopy;  // progress or star awards of the career
    rt::Signal<const LeagueClubVo&> onUpdateClub;
};

struct LadderNotifier : Notifier<LadderNotifier> {
    rt::Signal<> onGetChallengeList, onDareLadderRival;
};

struct MatchNotifier : Notifier<MatchNotifier> {
    rt::Signal<> onPlayMatchStart, onMatchPlayComplete;
    rt::Signal<const ResultSummary&> onLateResult;  // of a match that nobody waits for any more
};

struct GatherNotifier : Notifier<GatherNotifier> {
    rt::Signal<> onUpdateManuals;
};

}  // namespace korvale
