#pragma once

#include "data/Goods.h"
#include "data/activity/ActivityRecords.h"
#include "data/user/ServerClock.h"
#include "server/world/Game.h"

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

// Some activities begin anew each week, for everybody on the same day.
inline std::int64_t beginningOfWeek(const Game& game) {
    return game.now() / ServerClock::week * ServerClock::week;
}
void tellWeek(const Game& game, auto& activity) {
    activity.set_start_time(beginningOfWeek(game));
    activity.set_end_time(beginningOfWeek(game) + ServerClock::week);
}

}  // namespace korvale::server
