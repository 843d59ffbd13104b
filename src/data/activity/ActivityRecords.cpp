/*
 * Judges activity periods and rows against the server's clock, finds rows and books a taken reward
 * in them. The state changes stay local: TimedActivities calls take() when the server has answered
 * a request for an award, and makes the announcement itself.
 */
#include "data/activity/ActivityRecords.h"

#include "data/Markup.h"
#include "data/user/ServerClock.h"
#include "runtime/base/Numbers.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <ctime>

namespace korvale {

bool ActivityPeriod::expired() const {
    return ServerClock::time() > endTime;
}

bool ActivityRow::timedOut() const {
    return state == Missed && ServerClock::time() > timeout;
}

// `timeout` is the end of the row's day, so one day less is its beginning. The third row times out
// at the start plus 3 days and is upcoming until the start plus 2 days.
bool ActivityRow::isUpcoming() const {
    return ServerClock::time() < timeout - ServerClock::day;
}

bool ActivityRows::hasTakeable() const {
    return !expired() && !viewed && std::ranges::any_of(rows, &ActivityRow::takeable);
}

// An empty list gives 0 too, so check `rows` before using the result as an index.
std::int32_t ActivityRows::firstTakeableIndex() const {
    const auto at = std::ranges::find_if(rows, &ActivityRow::takeable);
    return at == rows.end() ? 0 : std::int32_t(at - rows.begin());
}

ActivityRow* ActivityRows::find(std::int32_t id) {
    const auto at = std::ranges::find(rows, id, &ActivityRow::id);
    return at == rows.end() ? nullptr : &*at;
}

void ActivityRows::take(ActivityRow& row, std::int32_t count) {
    switch (type) {
        case ActivityType::LIMIT_TIME_SHOP:
            // With 3 of 5 bought, a count of 2 gives 5, which isn't below the limit, so the row is
            // done.
            row.curNum = rt::saturatingAdd(row.curNum, count);
            row.state = row.curNum < row.maxNum ? ActivityRow::Ready : ActivityRow::Done;
            break;
        case ActivityType::SINGLE_CHARGE_FEEDBACK:  // each payment makes it available again
            row.curNum = rt::saturatingAdd(row.curNum, 1);
            row.state = row.curNum < row.maxNum ? ActivityRow::Missed : ActivityRow::Done;
            break;
        default:
            row.state = ActivityRow::Done;
    }
}

bool LimitTimeMasterInfo::isDrawFree() const {
    return ranks && (ranks->ref_count() > 0 || ranks->ref_next_time() < ServerClock::time());
}

std::string RedPacketRecord::text() const {
    // The timestamp is in milliseconds, but time_t counts seconds.
    const auto seconds = std::time_t(timestamp / 1000);
    return fmt::format("【{:%m月%d日 %H:%M}  {} 幸运地抢到了 {} 钻石】", *std::localtime(&seconds),
                       highlight(escapeMarkup(userName)), highlight(amount));
}

}  // namespace korvale
