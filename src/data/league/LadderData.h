#pragma once

#include "data/Model.h"

#include "match.pb.h"

#include <functional>
#include <optional>

namespace korvale {

// The player's rank on the ladder and his remaining challenges of today.
class LadderData : public Model<LadderData> {
public:
    LadderData();

    // The last answer of the server; null before the first one.
    const wire::RankChallengeListRspMsg* list() const { return list_ ? &*list_ : nullptr; }
    std::int32_t challengeCount() const { return list_ ? list_->challenge_count() : 0; }
    const wire::RankUserMsg* selfRank() const { return self_ ? &*self_ : nullptr; }  // from the last list

    void request(Done done = {});
    // Requests the first ranks and the player's own. If the server refuses this, `done` gets the last ranking.
    void requestRanking(std::function<void(const wire::RankingListRspMsg&)> done);

    // Plays against the manager at this rank. The challenge is free or costs a ticket, whatever its result; `fought`
    // isn't called if the server refuses it.
    void challenge(std::int32_t rank, std::function<void(const wire::RankStartRspMsg&)> fought);

private:
    void payChallenge();

    std::optional<wire::RankChallengeListRspMsg> list_;
    std::optional<wire::RankUserMsg> self_;
    wire::RankingListRspMsg ranking_;
};

}  // namespace korvale
