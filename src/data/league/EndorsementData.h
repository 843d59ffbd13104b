#pragma once

#include "data/Model.h"
#include "data/league/EndorsementRules.h"

#include "match.pb.h"

#include <functional>
#include <set>

namespace korvale {

struct AdCardMatchVo;
struct AdCardVo;
struct PlayerInfo;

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

    enum class LootWay { Challenge = 1, Sweep };
    // Null: it was refused, or nobody answered.
    using Looted = std::function<void(const wire::LootBattleRspMsg* result)>;
    void loot(std::int32_t userId, std::int32_t pieceId, LootWay way, Looted done);

    // The sponsors' records in the tables carry how things stand with them.
    void requestSponsors(Done done = {});
    void fight(std::int32_t sponsorId, std::function<void(const wire::AdCardFightRspMsg&)> fought);
    void represent(std::int32_t sponsorId, const PlayerInfo& player, std::int32_t option, Done done = {});
    void takeReward(std::int32_t sponsorId, bool early, Done done = {});

    std::int32_t contractsLeft() const { return contractsLeft_; }  // that may be signed today
    bool isBusy(std::int32_t playerId) const;                      // bound by a contract
    void openNextSponsor();                                        // behind the last one that was beaten

private:
    std::int64_t safeTime_ = 0;
    std::int32_t contractsLeft_ = 0;
    std::int32_t frontier_ = -1;  // place of the furthest sponsor reached
};

// By their ids; the records stand in the tables.
std::vector<AdCardMatchVo*> sponsors();

}  // namespace korvale
