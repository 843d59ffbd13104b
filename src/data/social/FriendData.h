#pragma once

#include "data/Model.h"

#include "social.pb.h"

#include <cstdint>
#include <vector>

namespace korvale {

// The player's friends and the friend requests he has received.
class FriendData : public Model<FriendData> {
public:
    FriendData();

    const std::vector<wire::BuddyInfo>& friends() const { return friends_; }
    const std::vector<wire::BuddyInfo>& applys() const { return applys_; }  // the latest first
    bool knowsFriends() const { return knowsFriends_; }                     // whether the list is loaded
    bool knowsApplys() const { return knowsApplys_; }

    static constexpr int maxFriends = 30;
    bool isFriend(std::int32_t userId) const;
    std::vector<std::int32_t> energyToSendIds() const;  // friends who haven't received any today
    std::vector<std::int32_t> energyToTakeIds() const;  // friends whose energy the player can take

    void requestFriendList(Done done = {});
    void requestApplyList(Done done = {});

    // Answers one request, or all with `everybody`.
    void handleApply(std::int32_t userId, bool agree, Done done = {});
    static constexpr std::int32_t everybody = 0;
    enum Answer : std::int32_t { Agree = 1, Refuse };

    // The server changes the friend list by a push.
    void addFriend(std::int32_t userId);
    void removeFriend(std::int32_t userId, Done done = {});

    void sendEnergy(std::vector<std::int32_t> ids, Done done = {});
    void acceptEnergy(std::vector<std::int32_t> ids, Done done = {});  // takes from the first 15 only

private:
    void mark(const std::vector<std::int32_t>& ids, void (wire::BuddyInfo::*set)(bool), bool value);

    std::vector<wire::BuddyInfo> friends_, applys_;
    bool knowsFriends_ = false, knowsApplys_ = false;
};

}  // namespace korvale
