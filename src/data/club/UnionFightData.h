#pragma once

#include "data/Model.h"
#include "data/club/UnionFightInfo.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace wire {
class ClubSignupInfoRspMsg;
}

namespace korvale {

// The fight of the user's club: who has which place on the battlefields, the matches and what came of them.
class UnionFightData : public Model<UnionFightData> {
public:
    using Slots = std::vector<UnionFightMemberInfo>;

    UnionFightData();

    const Slots& getSlots(std::int32_t type) const { return slots_.at(std::size_t(type)); }
    const UnionFightMemberInfo* findMember(std::int32_t userId) const;  // null: he has no place
    std::int32_t firstFreePosition(std::int32_t type) const;            // -1: all are taken
    std::int32_t signedCount(std::int32_t type) const;

    const UnionFightResultInfo& fightResult() const { return fightResult_; }
    const std::vector<UnionFightRankInfo>& rankList() const { return rankList_; }
    const UnionFightRankInfo* selfRank() const;  // null: the own club isn't in it
    const std::optional<UnionSignupStateInfo>& signupState() const { return signupState_; }
    const std::optional<UnionFightTrailerInfo>& preparation() const { return preparation_; }

    void requestInfo(Done done = {});  // the places
    // Where the server refuses, somebody has been faster: the places are asked for again.
    void signup(std::int32_t type, std::int32_t position, Done done = {});
    void signupMove(std::int32_t type, std::int32_t position, Done done = {});  // the user has another place already
    // Whoever has the place gets the member's.
    void signupChange(std::int32_t type, std::int32_t userId, std::int32_t position, Done done = {});
    void requestFightResult(Done done = {});
    void requestScoreRank(Done done = {});
    void requestRealTime(Done done = {});
    void requestPreparation(Done done = {});

private:
    void readPlaces(const wire::ClubSignupInfoRspMsg& told);
    void emptySlots();
    UnionFightMemberInfo* slotOf(std::int32_t userId);
    UnionFightMemberInfo* slotAt(std::int32_t type, std::int32_t position);
    void place(std::int32_t userId, std::int32_t type, std::int32_t position);

    std::array<Slots, 4> slots_;
    UnionFightResultInfo fightResult_;
    std::vector<UnionFightRankInfo> rankList_;
    std::optional<UnionSignupStateInfo> signupState_;
    std::optional<UnionFightTrailerInfo> preparation_;
};

}  // namespace korvale
