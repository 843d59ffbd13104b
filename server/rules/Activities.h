#pragma once

#include "data/Goods.h"
#include "data/activity/ActivityRecords.h"
#include "data/user/GameDays.h"
#include "server/world/Game.h"
#include "server/world/Refusal.h"

#include "activity.pb.h"

// Helpers of the activity features.
namespace korvale::server {

inline void addItem(google::protobuf::RepeatedPtrField<wire::ActivityItemInfo>& items, const ConfigPropVo& goods) {
    wire::ActivityItemInfo& item = *items.Add();
    item.set_id(goods.id);
    item.set_count(goods.count);
}

// Marks a gift as claimed; throws Refusal if it already is.
inline void takeOnce(google::protobuf::RepeatedField<std::int32_t>& taken, std::int32_t id) {
    if (std::ranges::count(taken, id)) throw Refusal{errors::TakenAlready};
    taken.Add(id);
}

// Sets the start and end of an activity: seven days from `firstDay`.
void setWeek(std::int64_t firstDay, auto& activity) {
    activity.set_start_time(startOfDay(firstDay));
    activity.set_end_time(startOfDay(firstDay + 7) - 1);
}
// For activities that run in the same week for all accounts.
void setCurrentWeek(const Game& game, auto& activity) {
    setWeek(game.today() / 7 * 7, activity);
}

}  // namespace korvale::server
