#include "data/session/StateRenewal.h"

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

constexpr rt::Millis latestAnswer{5000};

// Asks for what the new state doesn't hold.
void requestTheRest() {
    TaskData::instance().load();
    SignData::instance().requestSignList();
    FriendData::instance().requestFriendList();
    QuickBuys::instance().requestToday();
    net().send(wire::RankChallengeListReqMsg());            // the ladder hears it
    net().send(wire::GetSuperLeagueFormationInfoReqMsg());  // who is how tired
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

// The server's time is asked for every half minute, so midnight doesn't bring all players at once.
StateRenewal::StateRenewal() : told_(ServerClock::time()) {
    net().on<wire::LeagueSystemTimeRspMsg>(scope_, [this](const wire::LeagueSystemTimeRspMsg& answer) {
        if (answer.sys_time() <= told_) return;
        const std::int64_t before = std::exchange(told_, answer.sys_time());
        if (!ServerClock::isSameLocalDay(before, told_)) renew();
    });
    net().on<wire::EnterGameRspMsg>(scope_, [this](const wire::EnterGameRspMsg& state) {
        trying_.end();
        const std::optional<Asked> asked = std::exchange(asked_, std::nullopt);
        if (asked && state.err_code() == 0) take(state, *asked);
    });
    RenewalNotifier::e().onSilence.connect(scope_, [this] { renewAfterSilence(); });
    // The goods that came behind such an answer have been left out.
    RenewalNotifier::e().onLateAnswer.connect(scope_, [this](bool isKnown) {
        if (isKnown && !asked_) renew();
    });
}

void StateRenewal::renewAfterSilence() {
    waiting_.end();
    rt::frames().after(waiting_, latestAnswer, [this] { renew(); });
}

void StateRenewal::renew() {
    waiting_.end();
    if (!asked_) asked_.emplace();  // the first answer counts
    net().send(wire::EnterGameReqMsg());
    rt::frames().after(trying_, Net::answerLimit, [this] { renew(); });
}

// The new state already has the gains that a scene holds back.
void StateRenewal::take(const wire::EnterGameRspMsg& state, const Asked& asked) {
    if (Gains::instance().isHeld()) {
        rt::frames().after(waiting_, askAgainAfter, [this] { renew(); });
        return;
    }
    asked.takenIntoState();
    const Booking whole;
    Gains::instance().renew([&] { RenewalNotifier::e().onNewState.emit(state); });
    announce(RenewalNotifier::e().onRenewed);
    requestTheRest();
}

}  // namespace korvale
