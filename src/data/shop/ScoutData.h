#pragma once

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

// The scouts, who bring players: for nothing from time to time, for a ticket, or for diamonds.
class ScoutData : public Model<ScoutData> {
public:
    enum Scout : std::int32_t { SCOUT_TYPE_1, SCOUT_TYPE_2, SCOUT_TYPE_3, SCOUT_TYPE_4 };
    static constexpr std::array scouts{SCOUT_TYPE_1, SCOUT_TYPE_2, SCOUT_TYPE_3, SCOUT_TYPE_4};

    explicit ScoutData(const wire::EnterGameRspMsg& state);

    static constexpr std::int32_t maxFreeTimes = 10;  // of the first scout, a day
    std::int32_t freeTimesUsed() const { return freeTimesUsed_; }
    std::int32_t highScoutCount() const { return highScoutCount_; }  // until the third one surely brings somebody

    double freeCooldown(Scout scout) const;  // seconds, not above 0 when it has come; 0 for one who never is free
    std::int32_t ticketCount(Scout scout) const;
    static std::int32_t goldPrice(Scout scout);

    // The payment for the next player; neither a ticket nor diamonds: he comes for nothing.
    struct Payment {
        bool isFree = false;
        std::int32_t ticket = 0;  // its goods id
        std::int32_t diamonds = 0;
    };
    Payment payment(Scout scout) const;

    // Also told of players who come after the wait for them was given up.
    using Drawn = std::function<void(std::int32_t errCode, const std::vector<std::int32_t>& playerIds)>;
    void scout(Scout scout, Drawn drawn = {});

private:
    void book(Scout scout, const Payment& payment, const wire::ScoutRspMsg& answer);

    std::array<std::optional<std::int64_t>, scouts.size()> nextFree_;
    std::int32_t freeTimesUsed_ = 0, highScoutCount_ = 0;
};

}  // namespace korvale
