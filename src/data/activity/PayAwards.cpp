/*
 * Loads the gifts for the sum of all payments and tracks which of them are reached and taken. The
 * configuration comes first and builds the list; the history then fills in the paid sum and the
 * taken marks. The gift with the highest id is kept apart from the others, so changes that concern
 * all gifts go through eachPayAward().
 */
#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "runtime/base/Contains.h"

#include <algorithm>

// Gifts for the sum of all payments.
namespace korvale {
namespace {

// Later than any real time in milliseconds, so that gifts without a period don't expire.
constexpr std::int64_t noEnd = 9'999'999'999'999;

}  // namespace

// Rebuilds all gifts with nothing paid and nothing taken, so the history has to be applied again
// afterwards.
void ActivityData::setPayAwards(const wire::PayTotalAwardConfigRspMsg& answer) {
    const bool hasPeriod = answer.has_start_time() && answer.has_end_time();
    payAwards_.clear();
    for (const wire::AwardConfigMsg& entry : answer.award_configs()) {
        RechargeGiftData& award = payAwards_.emplace_back();
        award.startTime = hasPeriod ? answer.start_time() : 0;
        award.endTime = hasPeriod ? answer.end_time() : noEnd;
        award.id = entry.id();
        award.price = entry.money();
        award.gifts = readGoods(entry.obtains());
    }
    // Ids 3, 1, 2 become 1, 2, 3; then 3 moves to `topPayAward_` and 1 and 2 stay in the list. A
    // single gift leaves the list empty.
    std::ranges::stable_sort(payAwards_, {}, &RechargeGiftData::id);
    topPayAward_.reset();
    if (payAwards_.empty()) return;
    topPayAward_ = std::move(payAwards_.back());
    payAwards_.pop_back();
}

void ActivityData::requestPayAwards(Done done) {
    const auto loaded = [this, done = std::move(done)](Outcome outcome) {
        if (outcome.succeeded())
            // The awards can be shown without the history, so its errors are ignored.
            requestPayTotalAwardHistory([done](Outcome) {
                if (done) done(Outcome::success());
            });
        else if (done)
            done(outcome);
    };
    // A repeated request runs without `done`, which has already been called with the refusal.
    ask(wire::PayTotalAwardConfigReqMsg(),
        [this](const wire::PayTotalAwardConfigRspMsg& answer) { setPayAwards(answer); },
        retryLater(
            ActivityType::RECHARGE_GIFT, [this] { requestPayAwards(); }, loaded),
        {.errorBox = false});
}

void ActivityData::eachPayAward(auto change) {
    std::ranges::for_each(payAwards_, change);
    if (topPayAward_) change(*topPayAward_);
}

// A refusal here keeps requestPayAwards() for the retry, so the configuration is loaded again
// along with the history.
void ActivityData::requestPayTotalAwardHistory(Done done) {
    ask(wire::TakePayTotalAwardHistoryReqMsg(),
        [this](const wire::TakePayTotalAwardHistoryRspMsg& answer) {
            const std::vector<std::int32_t> taken(answer.award_ids().begin(), answer.award_ids().end());
            eachPayAward([&](RechargeGiftData& award) {
                award.totalMoney = answer.total_money();
                award.taken = rt::contains(taken, award.id);
            });
            announce(ActivityNotifier::e().onGetRechargeGiftTakeHistory);
        },
        retryLater(
            ActivityType::RECHARGE_GIFT, [this] { requestPayAwards(); }, std::move(done)),
        {.errorBox = false});
}

void ActivityData::takePayTotalAward(std::int32_t id, const Star& star, Done done) {
    wire::TakePayTotalAwardReqMsg request;
    request.set_total_id(id);
    request.set_type(star.choice);
    ask(
        request,
        [this, id, star](const wire::TakePayTotalAwardRspMsg&) {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::MONEY_1000, star.name);
            // The |= keeps the marks of gifts taken earlier, whose ids differ from this one.
            eachPayAward([id](RechargeGiftData& award) { award.taken |= award.id == id; });
            announce(ActivityNotifier::e().onTakeRechargeGift);
        },
        std::move(done));
}

}  // namespace korvale
