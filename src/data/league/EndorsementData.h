#pragma once

#include "data/Model.h"
#include "data/league/EndorsementRules.h"

#include "match.pb.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace korvale {

struct AdCardMatchVo;
struct AdCardVo;
struct PlayerInfo;

// A sponsor, and the contract of the star who works for him.
struct Sponsor {
    const AdCardMatchVo* match;               // his team, and what a contract costs and brings
    std::int32_t told = SponsorLocked;        // the state as the server has told it
    std::int32_t playerId = -1;               // the star at work
    std::string playerStrId{};                // his own id
    std::int64_t timeType = 0, leftTime = 0;  // the length of his contract and its end, in milliseconds

    std::int32_t state() const;  // a contract ends by itself
};

// Endorsements: pieces of contracts, which managers win from each other, and the sponsors whom stars work for.
class EndorsementData : public Model<EndorsementData> {
public:
    EndorsementData();

    // Until then nobody takes pieces away.
    std::int64_t safeTime() const { return safeTime_; }
    void requestSafety(Done done = {});
    void buySafety(Done done = {});

    // Makes a card of its pieces.
    void sign(const AdCardVo& card, Done done = {});

    enum class LootMode { Challenge = 1, Sweep };
    using Looted =
        std::function<void(std::int32_t errCode, const wire::LootBattleRspMsg* result)>;  // see askForResult()
    void loot(std::int32_t userId, std::int32_t pieceId, LootMode way, Looted done);

    const std::vector<Sponsor>& sponsors() const { return sponsors_; }  // by their ids
    void requestSponsors(Done done = {});
    void fight(std::int32_t sponsorId, std::function<void(const wire::AdCardFightRspMsg&)> fought);
    void represent(std::int32_t sponsorId, const PlayerInfo& player, std::int32_t option, Done done = {});
    void takeReward(std::int32_t sponsorId, bool early, Done done = {});

    std::int32_t contractsLeft() const { return contractsLeft_; }  // that may be signed today
    bool isBusy(std::int32_t playerId) const;                      // bound by a contract

private:
    Sponsor* find(std::int32_t sponsorId);
    void openNextSponsor();  // behind the last one that was beaten

    std::vector<Sponsor> sponsors_;
    std::int64_t safeTime_ = 0;
    std::int32_t contractsLeft_ = 0;
    std::int32_t frontier_ = -1;  // place of the furthest sponsor reached
};

}  // namespace korvale
