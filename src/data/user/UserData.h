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

// The logged-in user.
struct SelfUserInfo {
    std::int32_t id = 0;
    std::string name;  // the club's name
    std::string icon;  // number of the badge
    std::int32_t province = 0;
    std::int32_t selectPlayer = 0;  // the star chosen at the beginning
    std::int32_t currentSkinId = 0;
    std::int32_t newbie = 0;  // a NewbieStepEnum; 120: the guide is completed

    // Computed from the goods in the bags.
    std::int32_t exp() const;
    std::int32_t vipExp() const;
    std::int32_t lv() const;
    std::int32_t vipLv() const;

    // The capacities of the bags.
    std::int32_t bagCount(BagKind kind) const { return bagCounts[std::size_t(kind)]; }
    std::array<std::int32_t, 4> bagCounts{};

    // Purchases of today. Each one raises the price of the next.
    std::int32_t energyBuyTimes = 0, euroBuyTimes = 0, staminaBuyTimes = 0;
};

// The logged-in user, and session data that several screens use.
class UserData : public Model<UserData> {
public:
    UserData() = default;
    explicit UserData(const wire::EnterGameRspMsg& state);

    SelfUserInfo userInfo;
    bool isLeague = false;       // a super league match is played or replayed, so its line-up is used
    std::int32_t matchStep = 0;  // the league's stage, as numbered by the server

    // Renames the club. The server decides whether this is free; renamesFree() is only true if it certainly is.
    static constexpr std::int32_t renamePrice = 300;
    static constexpr std::size_t maxFirstNameLength = 6, maxNameLength = 14;  // in characters
    static bool renamesFree();
    void rename(const std::string& name, Done done = {});

    // The server times from which the next point of energy and stamina is recovered.
    std::int64_t energyTime() const { return energyTime_; }
    std::int64_t staminaTime() const { return staminaTime_; }
    void markEnergyTime();
    void markStaminaTime();
    void setRecoverTimes(std::int64_t energy, std::int64_t stamina) { energyTime_ = energy, staminaTime_ = stamina; }

private:
    std::int64_t energyTime_ = 0, staminaTime_ = 0;
};

}  // namespace korvale
