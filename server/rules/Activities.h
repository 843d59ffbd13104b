#pragma once

#include "data/Goods.h"

#include "activity.pb.h"

// What the features for activities share.
namespace korvale::server {

inline constexpr std::int64_t oneDay = 86'400'000, week = 7 * oneDay;
inline constexpr std::int32_t canBeTaken = 0, hasBeenTaken = 1, isBelow = -1;  // states of what can be taken

inline void addItem(google::protobuf::RepeatedPtrField<wire::ActivityItemInfo>& items, const ConfigPropVo& goods) {
    wire::ActivityItemInfo& item = *items.Add();
    item.set_id(goods.id);
    item.set_count(goods.count);
}

}  // namespace korvale::server
