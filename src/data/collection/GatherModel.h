#pragma once

#include "data/Model.h"

#include "team.pb.h"

#include <cstdint>
#include <map>
#include <optional>

namespace korvale {

struct ManualVo;

// The player collection: each group has the players of one club, whom the user enters one by one for up to six awards.
class GatherModel : public Model<GatherModel> {
public:
    GatherModel();

    // Whether the user has entered this player; empty if no group contains him.
    std::optional<bool> isActivated(std::int32_t playerId) const;

    std::int32_t index = 2;  // index of the group that the screen shows

    const wire::ManualMsg& getManual(std::int32_t groupId) const;        // the user's progress in a group
    std::optional<std::int32_t> nextAward(const ManualVo& group) const;  // empty if all have been taken
    bool canTakeAward(const ManualVo& group) const;

    // Whether there is an award to take or a player to enter: in any group, in one group, or in those before or after
    // the visible ones.
    bool hasTip() const;
    bool hasTip(const ManualVo& group) const;
    bool hasTipBefore() const;
    bool hasTipBehind() const;

    void request(Done done = {});
    // The server changes the collection by a push.
    void activate(std::int32_t groupId, std::int32_t playerId, Done done = {});
    void takeAward(std::int32_t groupId, std::int32_t award, Done done = {});

private:
    bool hasTip(std::int32_t from, std::int32_t to) const;
    void setManuals(const google::protobuf::RepeatedPtrField<wire::ManualMsg>& manuals);

    std::map<std::int32_t, wire::ManualMsg> manuals_;
};

}  // namespace korvale
