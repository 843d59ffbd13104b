#pragma once

#include "data/Goods.h"
#include "data/activity/ActivityType.h"

#include "activity.pb.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace korvale {

// The period in which an activity runs, in server time.
struct ActivityPeriod {
    std::int64_t startTime = 0, endTime = 0;

    bool expired() const;
};

// A row of an activity: its condition and its rewards. Values that an activity doesn't use stay 0.
struct ActivityRow {
    enum State : std::int32_t { Missed = -1, Ready, Done };

    std::int32_t id = 0;
    std::int32_t money = 0;     // to pay or to spend; the price of a shop's goods
    std::int32_t curMoney = 0;  // paid or spent so far
    std::int32_t level = 0;     // manager level that the fund needs
    std::int32_t state = Missed;
    std::int32_t curNum = 0, maxNum = 0;  // how often it was taken, and the limit
    std::int32_t radio = 0;               // price of a shop's goods in percent of the usual one
    std::int64_t timeout = 0;             // the end of the row's day
    std::vector<GoodsInfo> items;

    bool takeable() const { return state == Ready; }
    bool isTaken() const { return state == Done && curNum >= maxNum; }  // for the last time
    bool timedOut() const;
    bool isUpcoming() const;  // its day hasn't begun
};

// An activity with a reward in each row.
struct ActivityRows : ActivityPeriod {
    ActivityType type{};
    std::int32_t money = 0;  // paid or spent during the activity
    std::vector<ActivityRow> rows;
    bool viewed = false;  // a shop shows its badge only until the player has opened it

    bool hasTakeable() const;
    std::int32_t firstTakeableIndex() const;  // 0 if there is none
    ActivityRow* find(std::int32_t id);       // null if there is none
    void take(ActivityRow& row, std::int32_t count);
};

// The fund: a single investment that pays rewards at certain levels.
struct OpenServiceFundInfo : ActivityRows {
    static constexpr std::int32_t price = 1000, vipNeeded = 2;  // in diamonds; the VIP level

    std::int32_t buyStatus = 0;
    std::int32_t bought = 0;  // number of players who have bought it
};

struct DialInfo : ActivityPeriod {
    std::int32_t consumeId = 0;     // goods id of the item that a turn costs
    std::vector<GoodsInfo> prizes;  // one for each slot; without an id if the server has sent no valid one
};

struct OneYuanGiftInfo : ActivityPeriod {
    std::int32_t buyStatus = 0;  // 1: bought
    std::vector<GoodsInfo> items;
    bool viewed = false;
};

struct LimitTimeMasterInfo : ActivityPeriod {
    std::int32_t playerId = 0;                                 // the master's table id
    std::optional<wire::LimitTimeMasterCoreRankRspMsg> ranks;  // also has the time of the next free draw

    bool isDrawFree() const;
    bool hasTakeable() const { return !expired() && isDrawFree(); }
};

// A gift for the sum of all payments within a period.
struct RechargeGiftData : ActivityPeriod {
    std::int32_t id = 0;
    std::int32_t price = 0, totalMoney = 0;
    std::vector<GoodsInfo> gifts;
    bool taken = false;

    bool reached() const { return totalMoney >= price; }
    bool takeable() const { return reached() && !taken; }
};

// An entry in the list of red envelopes: the player and his amount.
struct RedPacketRecord {
    std::string userName;
    std::int32_t amount = 0;
    std::int64_t timestamp = 0;

    std::string text() const;  // markup
};

}  // namespace korvale
