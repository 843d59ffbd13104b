/*
 * Keeps the state of the daily sign-in and of the first payment's gift. Each is loaded by a
 * request, updated locally when the server accepts an action, and announced to listeners after the
 * change.
 */
#include "data/activity/SignData.h"

#include "data/Notifiers.h"
#include "data/activity/ActivityData.h"

#include "account.pb.h"
#include "activity.pb.h"

namespace korvale {

void SignData::requestSignList(Done done) {
    ask(wire::SignListReqMsg(),
        [this](const wire::SignListRspMsg& answer) {
            // The server sends the dates signed so far, and their number is the day count.
            info_ = DailySignInfo{.signDay = answer.dates_size(), .isSigned = answer.cur_sign_day() == 1};
            announce(UserNotifier::e().onGetDailySign);
        },
        std::move(done), {.errorBox = false});
}

void SignData::sign(std::int32_t date, Done done) {
    wire::SignReqMsg request;
    request.set_date(date);
    ask(
        request,
        [this](const wire::SignRspMsg&) {
            // Counts on locally instead of loading the list again: 4 days become 5. Without a
            // loaded list there is nothing to count from, so `info_` stays empty.
            if (info_) info_ = DailySignInfo{.signDay = info_->signDay + 1, .isSigned = true};
            announce(UserNotifier::e().onTakeDailySign);
        },
        std::move(done));
}

FirstPayData::FirstPayData() {
    // A payment may make the gift available, so the status is requested again after each
    // successful one.
    ObtainNotifier::e().onRechargeSuccess.connect(scope_, [this](const Obtained&) { requestStatus(); });
}

void FirstPayData::setStatus(std::int32_t status) {
    status_ = status;
    announce(ActivityNotifier::e().onUpdateFirstRechareStatus, status);
}

// A refused request is kept in ActivityData, which repeats it without `done`.
void FirstPayData::requestStatus(Done done) {
    ask(wire::ActivityFPStatusReqMsg(),
        [this](const wire::ActivityFPStatusRspMsg& answer) { setStatus(answer.take_status()); },
        ActivityData::instance().retryLater(
            ActivityType::FIRST_RECHARGE, [this] { requestStatus(); }, std::move(done)),
        {.errorBox = false});
}

void FirstPayData::takeGift(Done done) {
    ask(
        wire::ActivityTakeFPReqMsg(), [this](const wire::ActivityTakeFPRspMsg&) { setStatus(STATUS_TAKED); },
        std::move(done));
}

}  // namespace korvale
