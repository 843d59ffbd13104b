#pragma once

#include "data/Goods.h"
#include "data/Model.h"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

namespace wire {
class EnterGameRspMsg;
class ScoutRspMsg;
}  // namespace wire

namespace korvale {

// The scouts, who find players: free of charge after a waiting time, for a ticket or for diamonds.
class ScoutData : public Model<ScoutData> {
public:
    enum Scout : std::int32_t { SCOUT_TYPE_1, SCOUT_TYPE_2, SCOUT_TYPE_3, SCOUT_TYPE_4 };
    static constexpr std::array scouts{SCOUT_TYPE_1, SCOUT_TYPE_2, SCOUT_TYPE_3, SCOUT_TYPE_4};

    explicit ScoutData(const wire::EnterGameRspMsg& state);

    // The price when a draw isn't free: a ticket or diamonds. Without a price in diamonds, only tickets are accepted.
    struct Price {
        std::int32_t ticket, diamonds;
    };
    static constexpr std::array prices{Price{goods::NormalScoutCard, 0}, Price{goods::SeniorScoutCard, 80},
                                       Price{goods::SuperScoutCard, 280}, Price{goods::RichScoutCard, 2520}};

    // Whether a draw is free: from the time `from` on; for the first scout only `maxFreeTimes` times a day.
    static constexpr std::int32_t maxFreeTimes = 10;
    static constexpr bool isFree(Scout scout, std::int64_t from, std::int32_t usedToday, std::int64_t now) {
        return from < now && (scout != SCOUT_TYPE_1 || usedToday < maxFreeTimes);
    }
    std::int32_t freeTimesUsed() const { return freeTimesUsed_; }
    double freeCooldown(Scout scout) const;  // seconds until the next free draw; 0 or less: due, or never free

    // The number of draws until the third scout guarantees a player; nextPityCount() gives it after one more draw.
    static constexpr std::int32_t pityInterval = 10;
    static constexpr std::int32_t nextPityCount(std::int32_t count) { return count == 0 ? pityInterval : count - 1; }
    std::int32_t highScoutCount() const { return highScoutCount_; }

    std::int32_t ticketCount(Scout scout) const;
    static std::int32_t goldPrice(Scout scout) { return prices[scout].diamonds; }

    // The payment for the next draw. With neither a ticket nor diamonds it is free.
    struct Payment {
        bool isFree = false;
        std::int32_t ticket = 0;  // goods id
        std::int32_t diamonds = 0;
    };
    Payment payment(Scout scout) const;

    using Drawn = std::function<void(Outcome outcome, const std::vector<std::int32_t>& playerIds)>;
    void scout(Scout scout, Drawn drawn = {});

private:
    void apply(Scout scout, const Payment& payment, const wire::ScoutRspMsg& answer);

    std::array<std::optional<std::int64_t>, scouts.size()> nextFree_;
    std::int32_t freeTimesUsed_ = 0, highScoutCount_ = 0;
};

}  // namespace korvale
