#pragma once

#include "data/Model.h"

#include "match.pb.h"

#include <optional>

namespace korvale {

// The rankings of the day. Each is requested once while its screen is open.
class RankBoardData : public Model<RankBoardData> {
public:
    // Null until loaded.
    const wire::FightingCapacityRankRspMsg* fightRanks() const { return clubs_ ? &*clubs_ : nullptr; }
    const wire::PlayerRankRspMsg* playerRanks() const { return players_ ? &*players_ : nullptr; }

    void loadFightRanks(Done done = {});
    void loadPlayerRanks(Done done = {});
    void expireAll();  // when the screen closes

private:
    template <class Answer, class Request>
    void load(std::optional<Answer>& board, Request request, Done done);

    std::optional<wire::FightingCapacityRankRspMsg> clubs_;
    std::optional<wire::PlayerRankRspMsg> players_;
};

}  // namespace korvale
