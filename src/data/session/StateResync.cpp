#include "data/session/StateResync.h"

#include "data/activity/ActivityData.h"
#include "data/activity/SignData.h"
#include "data/activity/TimedActivities.h"
#include "data/bags/Gains.h"
#include "data/club/UnionData.h"
#include "data/collection/GatherModel.h"
#include "data/league/CopyData.h"
#include "data/league/TransferData.h"
#include "data/shop/QuickBuys.h"
#include "data/social/FriendData.h"
#include "data/tasks/TaskData.h"
#include "data/user/ServerClock.h"

#include "account.pb.h"
#include "match.pb.h"
#include "team.pb.h"

#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis lateAnswerWait{5000}, snapshotTimeout{30'000};

// Requests the data that snapshots don't contain.
void requestOtherData() {
    TaskData::instance().load();
    SignData::instance().requestSignList();
    FriendData::instance().requestFriendList();
    QuickBuys::instance().requestToday();
    net().send(wire::RankChallengeListReqMsg());            // LadderData handles the answer
    net().send(wire::GetSuperLeagueFormationInfoReqMsg());  // FormationData handles the answer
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
        if (answer.sys_time() <= serverTime_) return;
        const std::int64_t before = std::exchange(serverTime_, answer.sys_time());
        if (!ServerClock::isSameLocalDay(before, serverTime_)) requestSnapshot();
    });
    net().on<wire::EnterGameRspMsg>(scope_, [this](const wire::EnterGameRspMsg& state) {
        if (requests_.empty()) return;
        const RequestStamp stamp = requests_.front().stamp;
        requests_.pop_front();
        if (requests_.empty()) timeoutScope_.end();
        if (state.err_code() == 0) applySnapshot(state, stamp);
    });
    ResyncNotifier::e().onAnswerLost.connect(scope_, [this] { requestAfterTimeout(); });
    // Gains has ignored the goods of this answer, so another snapshot has to bring them.
    ResyncNotifier::e().onLateAnswer.connect(scope_, [this](bool isInSnapshot) {
        if (isInSnapshot && requests_.empty()) requestSnapshot();
    });
}

void StateResync::requestAfterTimeout() {
    delayScope_.end();
    rt::frames().after(delayScope_, lateAnswerWait, [this] { requestSnapshot(); });
}

void StateResync::requestSnapshot() {
    delayScope_.end();
    requests_.emplace_back();
    net().send(wire::EnterGameReqMsg());
    timeoutScope_.end();
    rt::frames().after(timeoutScope_, snapshotTimeout, [this] {
        requests_.clear();
        requestSnapshot();
    });
}

// Discards a snapshot that arrives while gains are held back, since it already contains them, and requests another one
// later.
void StateResync::applySnapshot(const wire::EnterGameRspMsg& state, const RequestStamp& stamp) {
    if (Gains::instance().isHeld()) {
        rt::frames().after(delayScope_, retryDelay, [this] { requestSnapshot(); });
        return;
    }
    stamp.markInSnapshot();
    const NotificationBatch batch;
    Gains::instance().applySnapshot([&] { ResyncNotifier::e().onStateReceived.emit(state); });
    announce(ResyncNotifier::e().onResynced);
    requestOtherData();
}

}  // namespace korvale
