#pragma once

#include "data/Model.h"

#include "social.pb.h"

#include <cstdint>
#include <vector>

namespace korvale {

// The user's friends, and who asks to become one.
class FriendData : public Model<FriendData> {
public:
    FriendData();

    const std::vector<wire::BuddyInfo>& friends() const { return friends_; }
    const std::vector<wire::BuddyInfo>& applys() const { return applys_; }  // the latest first
    bool knowsFriends() const { return knowsFriends_; }                     // once the server has told them
    bool knowsApplys() const { return knowsApplys_; }

    static constexpr int maxFriends = 30;
    bool isFriend(std::int32_t userId) const;
    std::vector<std::int32_t> energyToSendIds() const;  // friends who got none today
    std::vector<std::int32_t> energyToTakeIds() const;  // friends whose energy waits here

    void requestFriendList(Done done = {});
    void requestApplyList(Done done = {});

    // Everybody who asks is answered when no user is named.
    void handleApply(std::int32_t userId, bool agree, Done done = {});
    static constexpr std::int32_t everybody = 0;
    enum Answer : std::int32_t { Agree = 1, Refuse };

    // The friend lists change only when the server says so.
    void addFriend(std::int32_t userId);
    void removeFriend(std::int32_t userId, Done done = {});

    void sendEnergy(std::vector<std::int32_t> ids, Done done = {});
    void acceptEnergy(std::vector<std::int32_t> ids, Done done = {});  // of the first fifteen

private:
    void mark(const std::vector<std::int32_t>& ids, void (wire::BuddyInfo::*set)(bool), bool value);

    std::vector<wire::BuddyInfo> friends_, applys_;
    bool knowsFriends_ = false, knowsApplys_ = false;
};

}  // namespace korvale
