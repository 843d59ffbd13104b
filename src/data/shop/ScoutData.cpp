/*
 * Decides how the next draw of each scout is paid, sends it and books its cost once the answer is
 * there. The times of the free draws and the two counters come from the account's state, at the
 * start and again with every resync, and apply() carries them forward between those. The payment
 * is chosen before sending and kept for the booking, so changes in the bag meanwhile don't alter
 * it.
 */
#include "data/shop/ScoutData.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/user/ServerClock.h"

#include "account.pb.h"

namespace korvale {

ScoutData::ScoutData(const wire::EnterGameRspMsg& state) : nextFree_{0, 0, 0, {}} {
    const auto read = [this](const wire::EnterGameRspMsg& now) {
        readEntries(now.scout_times(), [this](const wire::ScoutTime& time) {
            const auto place = std::size_t(time.type_id());
            // A negative id becomes a huge number in the cast, so this one comparison rejects both
            // ends of the range.
            if (place >= nextFree_.size()) throw BadEntry(fmt::format("no scout {}", time.type_id()));
            nextFree_[place] = time.next_time();
            if (time.type_id() == SCOUT_TYPE_1) freeTimesUsed_ = time.count();
            if (time.type_id() == SCOUT_TYPE_3) highScoutCount_ = time.count();
        });
    };
    read(state);
    ResyncNotifier::e().onStateReceived.connect(scope_, read);
}

double ScoutData::freeCooldown(Scout scout) const {
    return nextFree_[scout] ? ServerClock::secondsUntil(*nextFree_[scout]) : 0;
}

std::int32_t ScoutData::ticketCount(Scout scout) const {
    return std::int32_t(BagData::instance().getItemNum(prices[scout].ticket));
}

ScoutData::Payment ScoutData::payment(Scout scout) const {
    // A free draw goes before a ticket and a ticket before diamonds. After 10 free draws the first
    // scout asks for a ticket even if its waiting time is over.
    if (nextFree_[scout] && isFree(scout, *nextFree_[scout], freeTimesUsed_, ServerClock::time()))
        return {.isFree = true};
    if (ticketCount(scout) > 0) return {.ticket = prices[scout].ticket};
    return {.diamonds = prices[scout].diamonds};
}

void ScoutData::scout(Scout scout, Drawn drawn) {
    const Payment paid = payment(scout);
    wire::ScoutReqMsg request;
    request.set_type_id(scout);
    request.set_is_gold(paid.diamonds != 0);
    askForResult<wire::ScoutRspMsg>(
        request, [=, this](const wire::ScoutRspMsg& answer) { apply(scout, paid, answer); },
        [=](Outcome outcome, const wire::ScoutRspMsg* answer) {
            announce(ScoutNotifier::e().onDrawCardComplete, scout, paid.ticket != 0, paid.diamonds);
            if (!drawn) return;
            // The default instance lives as long as the program, so the reference stays valid
            // without an answer, and `drawn` gets an empty list.
            const auto& players = answer ? answer->player_ids() : wire::ScoutRspMsg::default_instance().player_ids();
            drawn(outcome, {players.begin(), players.end()});
        });
}

void ScoutData::apply(Scout scout, const Payment& paid, const wire::ScoutRspMsg& answer) {
    if (answer.has_next_time()) nextFree_[scout] = answer.next_time();
    // The server may have refused a free draw that was requested just as it became due, and taken a ticket instead.
    const bool wasFree = paid.isFree && answer.has_next_time();
    if (paid.ticket != 0 || (paid.isFree && !wasFree)) BagData::instance().spend(prices[scout].ticket);
    BagData::instance().spend(goods::Diamonds, paid.diamonds);
    if (wasFree && scout == SCOUT_TYPE_1) ++freeTimesUsed_;
    // The count runs 2, 1, 0 and then starts again at 10.
    if (scout == SCOUT_TYPE_3) highScoutCount_ = nextPityCount(highScoutCount_);
}

}  // namespace korvale
