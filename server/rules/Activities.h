#pragma once

#include "data/Goods.h"

#include "activity.pb.h"

// What the features for activities share.
namespace korvale::server {

inline constexpr std::int64_t kDay = 86'400'000, kWeek = 7 * kDay;
inline constexpr std::int32_t kOpen = 0, kTaken = 1, kBelow = -1;  // states of what can be taken

inline void addItem(google::protobuf::RepeatedPtrField<wire::ActivityItemInfo>& items, const ConfigPropVo& goods) {
    wire::ActivityItemInfo& item = *items.Add();
    item.set_id(goods.id);
    item.set_count(goods.count);
}

}  // namespace korvale::server
