#pragma once

#include "data/Goods.h"
#include "data/activity/ActivityRecords.h"
#include "server/world/Game.h"
#include "server/world/Recurrence.h"

#include "activity.pb.h"

// What the features for activities share.
namespace korvale::server {

inline void addItem(google::protobuf::RepeatedPtrField<wire::ActivityItemInfo>& items, const ConfigPropVo& goods) {
    wire::ActivityItemInfo& item = *items.Add();
    item.set_id(goods.id);
    item.set_count(goods.count);
}

// Marks what can be taken once.
inline void takeOnce(google::protobuf::RepeatedField<std::int32_t>& taken, std::int32_t id) {
    if (std::ranges::count(taken, id)) throw Refusal{errors::TakenAlready};
    taken.Add(id);
}

// An activity lasts a week of whole days.
void setWeek(std::int64_t firstDay, auto& activity) {
    activity.set_start_time(startOfDay(firstDay));
    activity.set_end_time(startOfDay(firstDay + 7) - 1);
}
// Some begin anew for everybody on the same day.
void tellWeek(const Game& game, auto& activity) {
    setWeek(game.today() / 7 * 7, activity);
}

}  // namespace korvale::server
