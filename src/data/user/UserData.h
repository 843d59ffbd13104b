#pragma once

#include "data/Model.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

enum class BagKind;

// The user who has logged in.
struct SelfUserInfo {
    std::int32_t id = 0;
    std::string name;  // of his club
    std::string icon;  // the number of his badge
    std::int32_t province = 0;
    std::int32_t selectPlayer = 0;  // the star he began with
    std::int32_t currentSkinId = 0;
    std::int32_t newbie = 0;  // step of the guide for beginners; 120: it is over

    // What he has collected is in his bags, and his levels follow it.
    std::int32_t exp() const;
    std::int32_t vipExp() const;
    std::int32_t lv() const;
    std::int32_t vipLv() const;

    // What the bags can hold.
    std::int32_t bagCount(BagKind kind) const { return bagCounts[std::size_t(kind)]; }
    std::array<std::int32_t, 4> bagCounts{};

    // Bought today; each one prices the next.
    std::int32_t energyBuyTimes = 0, euroBuyTimes = 0, staminaBuyTimes = 0;
};

// The logged-in user, and what several screens keep about his time in the game.
class UserData : public Model<UserData> {
public:
    UserData() = default;
    explicit UserData(const wire::EnterGameRspMsg& state);

    SelfUserInfo userInfo;
    bool isLeague = false;       // a match of the super league is played or shown again: its line-up counts
    std::int32_t matchStep = 0;  // stage of the league, as the server numbers it

    // Another name for the club. The server knows whether it was the free one; the player is told so only when that is
    // sure.
    static constexpr std::int32_t renamePrice = 300;                          // diamonds
    static constexpr std::size_t maxFirstNameLength = 6, maxNameLength = 14;  // in letters
    static bool renamesFree();
    void rename(const std::string& name, Done done = {});

    // Server times from which the next point of energy and stamina recovers.
    std::int64_t energyTime() const { return energyTime_; }
    std::int64_t staminaTime() const { return staminaTime_; }
    void markEnergyTime();
    void markStaminaTime();
    void setRecoverTimes(std::int64_t energy, std::int64_t stamina) { energyTime_ = energy, staminaTime_ = stamina; }

private:
    std::int64_t energyTime_ = 0, staminaTime_ = 0;
};

}  // namespace korvale
