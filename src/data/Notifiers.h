#pragma once

#include "data/NotificationBatch.h"
#include "engine/Notifier.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Signals for changes of the player's state, grouped by topic. They are emitted after the complete change has been
// applied.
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
struct TaskInfo;
struct UnionMemberInfo;
using PlayerPtr = std::shared_ptr<PlayerInfo>;
using TaskPtr = std::shared_ptr<TaskInfo>;

struct BagNotifier : Notifier<BagNotifier> {
    rt::Signal<std::int32_t> onUpdatePropBag;               // a currency or another value of the account
    rt::Signal<std::int32_t> onUpdateItemBg;                // an item, a piece of an endorsement card, a medal or a cup
    rt::Signal<std::int32_t> onUpdatePlayerChipBag;         // pieces of a player's card
    rt::Signal<const std::string&> onUpdatePlayerEquipBag;  // unique id of a piece of equipment or an endorsement card
};

// Emitted after the user has strengthened, refined or reset equipment or endorsement cards.
struct AdCardEquipNotifier : Notifier<AdCardEquipNotifier> {
    rt::Signal<> onUpdateEquipDYLevel, onRefineEquipDYLevel, onResetEquipDY;
};

// Goods that the server has granted, all at once. The bags also emit a signal for each of them.
struct ObtainNotifier : Notifier<ObtainNotifier> {
    rt::Signal<const Obtained&> onObtain;
    rt::Signal<const Obtained&> onRechargeSuccess;  // in addition, for goods from a payment
};

// Changes of the user's own account.
struct UserNotifier : Notifier<UserNotifier> {
    rt::Signal<std::int32_t> onUserLvUpgrade, onVIPUpgrade;  // the new level
    rt::Signal<const std::string&> onUpdateName;
    rt::Signal<> onGetDailySign, onTakeDailySign;
    rt::Signal<bool> onMusicSwitched;  // the account's setting, stored on the server
};

// Changes of the user's players.
struct TeamNotifier : Notifier<TeamNotifier> {
    rt::Signal<const PlayerPtr&> onAddPlayer, onUpdatePlayer;
    rt::Signal<const std::vector<PlayerPtr>&> onDelPlayers;
};

struct LineupNotifier : Notifier<LineupNotifier> {
    rt::Signal<const LineupInfo&> onChangeLineup;
    rt::Signal<std::int32_t> onFormationUp;                                  // the formation's id
    rt::Signal<const LineupInfo&, std::int32_t, std::int32_t> onFightPower;  // the old and the new power
};

// Messages for the player: onTip is a short floating text with markup, onBox a box that has to be closed.
struct TipNotifier : Notifier<TipNotifier> {
    rt::Signal<const std::string&> onTip, onBox;
};

// Events of account snapshots; see StateResync.
struct ResyncNotifier : Notifier<ResyncNotifier> {
    rt::Signal<const wire::EnterGameRspMsg&> onStateReceived;  // models apply their part of the snapshot
    rt::Signal<> onResynced;                                   // the models are updated; screens refresh
};

struct FriendNotifier : Notifier<FriendNotifier> {
    rt::Signal<> onGetFriendList, onGetFriendApplyList;
    rt::Signal<> onHandleFriendApply, onGiveFriendEnergy, onTakeFriendEnergy;
    // Actions of other users, with their id.
    rt::Signal<std::int32_t> onAddFriendPush, onDelFriendPush, onOtherUserApplyFriendPush;
    rt::Signal<std::int32_t> onFriendGiveSelfEnergyPush, onFriendOnlinePush;
};

struct MailNotifier : Notifier<MailNotifier> {
    rt::Signal<const MailInfo&> onAddMail;
};

struct MessageNotifier : Notifier<MessageNotifier> {
    rt::Signal<> onGetMessages;  // the messages from before the log-in have arrived
    rt::Signal<const ChatMessageInfo&> onAcceptMsg;
    rt::Signal<std::int32_t> onReadMsg;                                   // the channel
    rt::Signal<const std::string&, std::int32_t, std::int32_t> onNotice;  // markup, repetitions, priority
};

struct TaskNotifier : Notifier<TaskNotifier> {
    rt::Signal<> onGetTaskInitData, onTaskScoreReward, onTaskUpdates;
    rt::Signal<const TaskPtr&> onUpdateTaskStep, onTaskComplete, onTakeTaskReward, onAddTask;
};

// Events of the user's club.
struct UnionNotifier : Notifier<UnionNotifier> {
    rt::Signal<bool> onGetUnionInitData;  // whether there is a club
    rt::Signal<> onGetMemberList, onGetJoinApplyList, onGetDonateInitData, onTakeDonateGift;
    rt::Signal<> onSelfApplyBeAgree, onSelfExitUnionSuccess;
    rt::Signal<const UnionMemberInfo&> onAddMember, onDelMember, onMemberJobChange, onUserApplyJion;
    rt::Signal<> onDelApplyJoinLog, onAddLog, onUnionDescChange;
    rt::Signal<std::int32_t> onUnionExpAdd, onMemberDonate;  // the amount
    rt::Signal<> onClickHallBtn;
};

struct ActivityNotifier : Notifier<ActivityNotifier> {
    rt::Signal<> onGetActivityList;
    rt::Signal<std::int32_t> onUppdateActivityState;  // id of the activity that has begun or ended

    rt::Signal<> onGetVIPGiftBuyHistory, onGetUserLvGiftTakeHistory;
    rt::Signal<std::int32_t> onBuyVIPGift, onTakeUserLvGift;  // the gift's level
    rt::Signal<> onGetLastTakeEnergyTime, onTakeEnergy;
    rt::Signal<> onGetRobRedBagHistory, onRobRedBag;
    rt::Signal<> onGetMonthCardInitData, onTakeMonthCard;
    rt::Signal<> onGetRechargeGiftTakeHistory, onTakeRechargeGift;
    rt::Signal<std::int32_t> onUpdateFirstRechareStatus;
    rt::Signal<bool> onUpdateSevenDayStatus;  // whether any gifts are left
    rt::Signal<> onTakeSevenDay;

    rt::Signal<ActivityType, std::int32_t> onUpdateRows;  // a timed activity and its changed row, or 0 for all rows
    rt::Signal<> onUpdateOneYuan, onUpdateLimitTimeMaster;
    rt::Signal<std::int32_t> onUpdateDial;  // the won prize, or -1 if the wheel has new prizes
};

struct StoreNotifier : Notifier<StoreNotifier> {
    rt::Signal<ShopType> onStoreUpdate;
    rt::Signal<ShopType, std::int32_t> onGoodsUpdate;  // the shop and the bought goods
};

struct ScoutNotifier : Notifier<ScoutNotifier> {
    // After each answer: the scout, whether a ticket was used, and the price in diamonds.
    rt::Signal<std::int32_t, bool, std::int32_t> onDrawCardComplete;
};

struct TransferNotifier : Notifier<TransferNotifier> {
    rt::Signal<> onUpdateTransfe;
    rt::Signal<std::int32_t, bool> onUpdateTransfeOffer;  // the slot, and whether the offer was accepted
};

struct CopyNotifier : Notifier<CopyNotifier> {
    rt::Signal<> onUpdateCopy;  // career progress or star awards have changed
    rt::Signal<const LeagueClubVo&> onUpdateClub;
};

struct LadderNotifier : Notifier<LadderNotifier> {
    rt::Signal<> onGetChallengeList, onDareLadderRival;
};

struct MatchNotifier : Notifier<MatchNotifier> {
    rt::Signal<> onPlayMatchStart, onMatchPlayComplete;
};

struct GatherNotifier : Notifier<GatherNotifier> {
    rt::Signal<> onUpdateManuals;
};

}  // namespace korvale
