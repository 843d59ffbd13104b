#pragma once

#include "data/Model.h"

#include "team.pb.h"

#include <cstdint>
#include <map>
#include <optional>

namespace korvale {

struct ManualVo;

// The handbook of players: groups of one club each, whose players the user enters one by one for up to six awards.
class GatherModel : public Model<GatherModel> {
public:
    GatherModel();

    // True for a player whom the user has entered; nothing for one whom no group lists.
    std::optional<bool> isActivated(std::int32_t playerId) const;

    std::int32_t index = 2;  // the place of the group that the screen shows

    const wire::ManualMsg& getManual(std::int32_t groupId) const;        // what the user has done in a group
    std::optional<std::int32_t> nextAward(const ManualVo& group) const;  // none when all are taken
    bool canTakeAward(const ManualVo& group) const;

    // Something is to be done: an award to take, or a player to enter. In all groups, or in those that lie beyond
    // what the screen shows.
    bool hasTip() const;
    bool hasTip(const ManualVo& group) const;
    bool hasTipBefore() const;
    bool hasTipBehind() const;

    void request(Done done = {});
    // Both change the handbook when the server's push comes.
    void activate(std::int32_t groupId, std::int32_t playerId, Done done = {});
    void takeAward(std::int32_t groupId, std::int32_t award, Done done = {});

private:
    bool hasTip(std::int32_t from, std::int32_t to) const;
    void setManuals(const google::protobuf::RepeatedPtrField<wire::ManualMsg>& manuals);

    std::map<std::int32_t, wire::ManualMsg> manuals_;
};

}  // namespace korvale
