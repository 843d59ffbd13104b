#pragma once

#include "data/Goods.h"
#include "data/activity/ActivityType.h"

#include "activity.pb.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace korvale {

// The time in which an activity runs, by the server's clock.
struct ActivityPeriod {
    std::int64_t startTime = 0, endTime = 0;

    bool expired() const;
};

// A row of an activity: what it asks for and what it gives. Values that an activity doesn't have stay 0.
struct ActivityRow {
    enum State : std::int32_t { Missed = -1, Ready, Done };

    std::int32_t id = 0;
    std::int32_t money = 0;     // to pay or to spend; the price of a shop's goods
    std::int32_t curMoney = 0;  // reached of it
    std::int32_t level = 0;     // the manager's, that the fund asks for
    std::int32_t state = Missed;
    std::int32_t curNum = 0, maxNum = 0;  // how often it was taken, and can be
    std::int32_t radio = 0;               // a shop's price in percent of the usual one
    std::int64_t timeout = 0;             // the end of its day
    std::vector<GoodsInfo> items;

    bool takeable() const { return state == Ready; }
    bool timedOut() const;
};

// An activity that gives something in each of its rows.
struct ActivityRows : ActivityPeriod {
    ActivityType type{};
    std::int32_t money = 0;  // paid or spent in its time
    std::vector<ActivityRow> rows;
    bool viewed = false;  // a shop calls only until the player has looked at it

    bool hasTakeable() const;
    std::int32_t firstTakeableIndex() const;  // 0 when there is none
    ActivityRow* find(std::int32_t id);       // null when there is none
    void take(ActivityRow& row, std::int32_t count);
};

// The fund: investing once gives something back at certain levels.
struct OpenServiceFundInfo : ActivityRows {
    static constexpr std::int32_t price = 1000, vipNeeded = 2;  // diamonds and a level

    std::int32_t buyStatus = 0;
    std::int32_t bought = 0;  // by all players
};

struct DialInfo : ActivityPeriod {
    struct Slot {
        std::int32_t id;
        GoodsInfo prize;
    };
    std::int32_t consumeId = 0;  // what a turn costs
    std::vector<Slot> slots;
};

struct OneYuanGiftInfo : ActivityPeriod {
    std::int32_t buyStatus = 0;  // 1: bought
    std::vector<GoodsInfo> items;
    bool viewed = false;
};

struct LimitTimeMasterInfo : ActivityPeriod {
    std::int32_t playerId = 0;                                 // whom it is about
    std::optional<wire::LimitTimeMasterCoreRankRspMsg> ranks;  // and the draws that are left

    bool hasTakeable() const { return !expired() && ranks && ranks->ref_count() > 0; }
};

// A gift for all that was paid in some time.
struct RechargeGiftData : ActivityPeriod {
    std::int32_t id = 0;
    std::int32_t price = 0, totalMoney = 0;
    std::vector<GoodsInfo> gifts;
    bool taken = false;

    bool reached() const { return totalMoney >= price; }
    bool takeable() const { return reached() && !taken; }
};

// A line of the red packets' list: who got how much.
struct RedPacketRecord {
    std::string userName;
    std::int32_t amount = 0;
    std::int64_t timestamp = 0;

    std::string text() const;  // markup
};

}  // namespace korvale
