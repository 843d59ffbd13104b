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

// The club fight: the members' positions on the battlefields, the matches and their results.
class UnionFightData : public Model<UnionFightData> {
public:
    using Slots = std::vector<UnionFightMemberInfo>;

    UnionFightData();

    const Slots& getSlots(std::int32_t type) const { return slots_.at(std::size_t(type)); }
    const UnionFightMemberInfo* findMember(std::int32_t userId) const;  // null: not signed up
    std::int32_t firstFreePosition(std::int32_t type) const;            // -1: all are taken
    std::int32_t signedCount(std::int32_t type) const;

    const UnionFightResultInfo& fightResult() const { return fightResult_; }
    const std::vector<UnionFightRankInfo>& rankList() const { return rankList_; }
    const UnionFightRankInfo* selfRank() const;  // null: the player's club isn't ranked
    const std::optional<UnionSignupStateInfo>& signupState() const { return signupState_; }
    const std::optional<UnionFightTrailerInfo>& preparation() const { return preparation_; }

    void requestInfo(Done done = {});  // the positions
    // After a refusal the positions are requested again, because another member was faster.
    void signup(std::int32_t type, std::int32_t position, Done done = {});
    void signupMove(std::int32_t type, std::int32_t position, Done done = {});  // for a player who is already signed up
    // Swaps the member with the one at that position.
    void signupChange(std::int32_t type, std::int32_t userId, std::int32_t position, Done done = {});
    void requestFightResult(Done done = {});
    void requestScoreRank(Done done = {});
    void requestRealTime(Done done = {});
    void requestPreparation(Done done = {});

private:
    void readPlaces(const wire::ClubSignupInfoRspMsg& message);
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
