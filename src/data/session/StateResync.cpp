/*
 * Turns a new day in the server's time, a snapshot that the net asks for and an answer that came
 * too late into requests for the account's state. They all end in requestAccount(), which starts
 * one cycle of waiting and asking, and later triggers join it through isNeeded_. The received
 * state goes to the models by signal before other data is requested. isOtherDataNeeded_ carries
 * that second wish across waiting, discarding and failing.
 */
#include "data/session/StateResync.h"

#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/Gains.h"
#include "data/club/UnionData.h"
#include "data/collection/GatherModel.h"
#include "data/league/CopyData.h"
#include "data/league/LadderData.h"
#include "data/league/TransferData.h"
#include "data/shop/QuickBuys.h"
#include "data/social/FriendData.h"
#include "data/social/MailData.h"
#include "data/squad/FormationData.h"
#include "data/tasks/TaskData.h"
#include "data/user/GameDays.h"

#include "account.pb.h"
#include "match.pb.h"

#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis checkInterval{300};

// Requests the data that snapshots don't contain.
void requestOtherData() {
    TaskData::instance().load();
    SignData::instance().requestSignList();
    FirstPayData::instance().requestStatus();
    FriendData::instance().requestFriendList();
    FriendData::instance().requestApplyList();
    QuickBuys::instance().requestToday();
    if (MailData::instance().isLoaded()) MailData::instance().requestMails();
    LadderData::instance().request();
    FormationData::instance().requestSuperLeagueLineup();
    UnionData::instance().refresh();
    ActivityData::instance().requestActivityList();
    ActivityData::instance().requestGifts();
    ActivityData::instance().requestSevenDay();
    TimedActivities::instance().requestAll();
    GatherModel::instance().request();
    CopyData::instance().requestStarAwards(false);
    if (TransferData::instance().info()) TransferData::instance().requestInfo();
}

}  // namespace

// ServerClock requests the time every half minute, each client at another moment, so they don't all reload at midnight.
StateResync::StateResync() : serverTime_(ServerClock::time()) {
    net().on<wire::LeagueSystemTimeRspMsg>(scope_, [this](const wire::LeagueSystemTimeRspMsg& answer) {
        // Equal or older times are dropped, so answers out of order can't move serverTime_ back
        // and report the same new day twice.
        if (answer.sys_time() <= serverTime_) return;
        const std::int64_t before = std::exchange(serverTime_, answer.sys_time());
        if (dayOf(before) != dayOf(serverTime_)) requestSnapshot();
    });
    net().snapshotNeeded.connect(scope_, [this] { requestSnapshot(); });
    // Other data was reloaded when the request ended.
    net().answeredTooLate.connect(scope_, [this] { requestAccount(); });
}

void StateResync::requestSnapshot() {
    isOtherDataNeeded_ = true;
    requestAccount();
}

void StateResync::requestAccount() {
    if (!std::exchange(isNeeded_, true)) requestWhenPossible();
}

void StateResync::requestWhenPossible() {
    const bool isBusy = Gains::isHeld() || TaskData::isHeld();
    if (net().isChangingAccount() || (isBusy && !net().isPlayerWaitingForSnapshot())) {
        rt::frames().after(waiting_, checkInterval, [this] { requestWhenPossible(); });
        return;
    }
    const ProtocolManager::BackgroundRequests inBackground;
    // The handler keeps the version from the time of sending. If that was 7 and is 8 when the
    // state arrives, the state is dropped and the waiting starts over, with isNeeded_ still true.
    const auto received = [this, version = net().accountVersion()](const wire::EnterGameRspMsg& state) {
        if (version != net().accountVersion()) return requestWhenPossible();
        // Cleared before the state is applied, so that a request made by a listener meanwhile
        // starts a new cycle instead of being swallowed.
        isNeeded_ = false;
        applySnapshot(state);
    };
    // A failure leaves isOtherDataNeeded_ set, so the next snapshot that succeeds loads the other
    // data, even if it came from answeredTooLate.
    net().call(scope_, wire::EnterGameReqMsg(), received,
               {.failed = [this](const CallFailure&) { isNeeded_ = false; }, .errorBox = false});
}

void StateResync::applySnapshot(const wire::EnterGameRspMsg& state) {
    {
        const NotificationBatch batch;
        Gains::instance().applySnapshot([&] { ResyncNotifier::e().onStateReceived.emit(state); });
        announce(ResyncNotifier::e().onResynced);
        if (std::exchange(isOtherDataNeeded_, false)) requestOtherData();
    }
    net().endUnanswered();
}

}  // namespace korvale
