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

// A sponsor and its contract with one of the player's stars.
struct Sponsor {
    const AdCardMatchVo* match;                // its team, and the costs and rewards of a contract
    std::int32_t serverState = SponsorLocked;  // sent last by the server
    std::int32_t playerId = -1;                // table id of the star under contract
    std::string playerStrId{};                 // id of the player's own card of that star
    std::int64_t timeType = 0, leftTime = 0;   // length and end of the contract, in milliseconds

    std::int32_t state() const;  // a running contract ends without a message
    bool hasContract() const { return serverState == SponsorRunning || serverState == SponsorOver; }
};

// Endorsements: contract pieces, which managers win from each other, and sponsors, which stars work for.
class EndorsementData : public Model<EndorsementData> {
public:
    EndorsementData();

    // Until this time nobody can win pieces from the player.
    std::int64_t safeTime() const { return safeTime_; }
    void requestSafety(Done done = {});
    void buySafety(Done done = {});

    // Combines pieces into a contract card.
    void sign(const AdCardVo& card, Done done);

    enum class LootMode { Challenge = 1, Sweep };
    using Looted = std::function<void(Outcome outcome, const wire::LootBattleRspMsg* result)>;  // see askForResult()
    void loot(std::int32_t userId, std::int32_t pieceId, LootMode way, Looted done);

    const std::vector<Sponsor>& sponsors() const { return sponsors_; }  // sorted by id
    void requestSponsors(Done done = {});
    void fight(std::int32_t sponsorId, std::function<void(const wire::AdCardFightRspMsg&)> fought);
    void represent(std::int32_t sponsorId, const PlayerInfo& player, std::int32_t option, Done done = {});
    void takeReward(std::int32_t sponsorId, bool early, Done done = {});

    std::int32_t contractsLeft() const { return contractsLeft_; }  // that can still be signed today
    bool isBusy(std::int32_t playerId) const;                      // whether the star is under contract

private:
    Sponsor* find(std::int32_t sponsorId);
    void openNextSponsor();  // the one after the last beaten sponsor

    std::vector<Sponsor> sponsors_;
    std::int64_t safeTime_ = 0;
    std::int32_t contractsLeft_ = 0;
    std::int32_t frontier_ = -1;  // index of the furthest open sponsor
};

}  // namespace korvale
