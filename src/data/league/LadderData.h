#pragma once

#include "data/Model.h"

#include "match.pb.h"

#include <functional>
#include <optional>

namespace korvale {

// The user's place on the ladder and the challenges that he has left today.
class LadderData : public Model<LadderData> {
public:
    LadderData();

    // What the server told last; null before its first answer.
    const wire::RankChallengeListRspMsg* list() const { return list_ ? &*list_ : nullptr; }
    std::int32_t challengeCount() const { return list_ ? list_->challenge_count() : 0; }
    const wire::RankUserMsg* selfRank() const { return self_ ? &*self_ : nullptr; }  // as the last list tells it

    void request(Done done = {});
    // The first places, and the user's own.
    void requestRanking(std::function<void(const wire::RankingListRspMsg&)> done);

    // Plays against who stands at this place. The challenge is free or costs a ticket, whichever way the match ends;
    // `fought` isn't called when it was refused.
    void challenge(std::int32_t rank, std::function<void(const wire::RankStartRspMsg&)> fought);

private:
    void bookChallenge();

    std::optional<wire::RankChallengeListRspMsg> list_;
    std::optional<wire::RankUserMsg> self_;
};

}  // namespace korvale
