#pragma once

#include "data/Model.h"

#include "match.pb.h"

#include <cstdint>
#include <optional>

namespace korvale {

// The user's place on the ladder and the challenges that he has left today.
class LadderData : public Model<LadderData> {
public:
    LadderData();

    // What the server told last; null before its first answer.
    const wire::RankChallengeListRspMsg* list() const { return list_ ? &*list_ : nullptr; }
    std::int32_t challengeCount() const { return list_ ? list_->challenge_count() : 0; }

    void request(Done done = {});
    void dareRival();  // a challenge is used up

private:
    std::optional<wire::RankChallengeListRspMsg> list_;
};

}  // namespace korvale
