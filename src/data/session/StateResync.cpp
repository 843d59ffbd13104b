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

constexpr rt::Millis latestAnswer{5000}, lostAfter{30'000};

// Requests the data that snapshots don't contain.
void requestTheRest() {
    TaskData::instance().load();
    SignData::instance().requestSignList();
    FriendData::instance().requestFriendList();
    QuickBuys::instance().requestToday();
    net().send(wire::RankChallengeListReqMsg());  // LadderData handles the answer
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
StateResync::StateResync() : told_(ServerClock::time()) {
    net().on<wire::LeagueSystemTimeRspMsg>(scope_, [this](const wire::LeagueSystemTimeRspMsg& answer) {
        if (answer.sys_time() <= told_) return;
        const std::int64_t before = std::exchange(told_, answer.sys_time());
        if (!ServerClock::isSameLocalDay(before, told_)) renew();
    });
    net().on<wire::EnterGameRspMsg>(scope_, [this](const wire::EnterGameRspMsg& state) {
        if (requests_.empty()) return;
        const RequestStamp asked = requests_.front().asked;
        requests_.pop_front();
        if (requests_.empty()) trying_.end();
        if (state.err_code() == 0) take(state, asked);
    });
    ResyncNotifier::e().onAnswerLost.connect(scope_, [this] { renewAfterSilence(); });
    // Gains has ignored the goods of this answer, so they have to come with another snapshot.
    ResyncNotifier::e().onLateAnswer.connect(scope_, [this](bool isKnown) {
        if (isKnown && requests_.empty()) renew();
    });
}

void StateResync::renewAfterSilence() {
    waiting_.end();
    rt::frames().after(waiting_, latestAnswer, [this] { renew(); });
}

void StateResync::renew() {
    waiting_.end();
    requests_.emplace_back();
    net().send(wire::EnterGameReqMsg());
    trying_.end();
    rt::frames().after(trying_, lostAfter, [this] {
        requests_.clear();
        renew();
    });
}

// Discards a snapshot that arrives while gains are held back, since it already contains them, and requests another one
// later.
void StateResync::take(const wire::EnterGameRspMsg& state, const RequestStamp& asked) {
    if (Gains::instance().isHeld()) {
        rt::frames().after(waiting_, retryDelay, [this] { renew(); });
        return;
    }
    asked.markInSnapshot();
    const NotificationBatch whole;
    Gains::instance().renew([&] { ResyncNotifier::e().onStateReceived.emit(state); });
    announce(ResyncNotifier::e().onResynced);
    requestTheRest();
}

}  // namespace korvale
