#pragma once

#include "data/user/UserInfo.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace wire {
class ClubLogMsg;
class ClubMemberMsg;
class ClubMsg;
}  // namespace wire

namespace korvale {

// A club of players, as in lists and rankings.
struct UnionInfo {
    explicit UnionInfo(const wire::ClubMsg& message);

    std::int32_t rank, id;
    std::string name;
    std::int32_t icon;
    std::int32_t creater;  // user id of the founder
    std::string createrName;
    std::string desc;  // the manifesto
    std::int32_t maxMemberNum, nowMemberNum;
    std::int32_t exp;  // activity points
    bool isApply;      // the player has applied to join
    std::int32_t storedLv;

    std::int32_t lv() const;  // the server's value, or computed from `exp`
    static std::string getIconUrl(std::int32_t icon);
    std::string iconUrl() const { return getIconUrl(icon); }
};

// A member or an applicant.
struct UnionMemberInfo : UserInfo {
    enum Job : std::int32_t { JOB_Leader = 1, JOB_Deputy_Leader, JOB_Member };

    explicit UnionMemberInfo(const wire::ClubMemberMsg& message);

    std::int32_t job, contribution;
    std::int64_t lastLogin;

    const char* jobName() const;  // empty for an unknown job
};

// The player's own club.
struct UnionDetailInfo : UnionInfo {
    using UnionInfo::UnionInfo;

    // Sorted by job, then by contribution; empty until loaded.
    const std::vector<UnionMemberInfo>& members() const { return members_; }
    void setMembers(std::vector<UnionMemberInfo> members);
    void addMember(UnionMemberInfo member) { members_.push_back(std::move(member)); }
    void removeMember(std::int32_t userId);
    const UnionMemberInfo* getMember(std::int32_t userId) const;
    UnionMemberInfo* getMember(std::int32_t userId) {
        return const_cast<UnionMemberInfo*>(std::as_const(*this).getMember(userId));
    }

    std::int32_t memberCount() const { return std::int32_t(members_.size()); }
    std::int32_t count(UnionMemberInfo::Job job) const;
    std::string leaderName() const;

private:
    std::vector<UnionMemberInfo> members_;
};

// An entry of the club's log.
struct UnionLogInfo {
    enum Type : std::int32_t {
        Founded = 1,
        GaveDiamonds,
        Joined,
        Dismissed,
        Left,
        ClubLevel,
        TaskLevel,
        NewLeader,
        DeputyshipGiven,
        MadeDeputy,
        MadeMember,
        NewManifesto,
        GaveEuro
    };

    explicit UnionLogInfo(const wire::ClubLogMsg& message);

    std::int32_t type;
    std::int64_t time;
    std::string text;  // markup; empty for an unknown type
};

// The time since a moment, as text: "5分钟前".
std::string timeAgoText(std::int64_t moment);

}  // namespace korvale
