#pragma once

#include "data/Model.h"
#include "data/club/UnionRules.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace wire {
class ClubMemberActionPushRspMsg;
}

namespace korvale {

// The club that the user belongs to, if he does, and its day's donations.
class UnionData : public Model<UnionData> {
public:
    UnionData();

    const UnionDetailInfo* info() const { return info_ ? &*info_ : nullptr; }  // null without a club
    const UnionMemberInfo* getMember(std::int32_t userId) const { return info_ ? info_->getMember(userId) : nullptr; }
    const UnionMemberInfo* self() const;
    std::int32_t maxMemberNum() const;

    const std::vector<UnionMemberInfo>& applyList() const { return applyList_; }  // who wants in, the latest first
    const std::vector<UnionLogInfo>& logs() const { return logs_; }               // the latest first

    bool canDonate() const { return today_.open; }                   // the user
    std::int32_t contributionCount() const { return today_.count; }  // of all members today
    std::int32_t dayContribution() const { return today_.points; }
    bool hasTaken(std::int32_t threshold) const;
    bool hasAward() const;  // of the day's points, for the user

    // The user's application was accepted, and he hasn't looked at his club yet.
    bool agreedUnseen() const { return agreedUnseen_; }
    void markSeen();

    void requestInfo(Done done = {});
    // Members, applications and donations; tells when all have come, or failed to.
    void requestDetail(Done done = {});
    void requestDayContribution(Done done = {});
    void refresh(Done done = {});      // info and detail; the club may be gone by now
    void reload(Done done = {});       // the same for a club that is new to the user
    void requestLogs(Done done = {});  // once, then they are kept up to date
    void takeContributionAward(std::int32_t threshold, Done done = {});

    void found(const std::string& name, const std::string& manifesto, std::int32_t icon, Done done = {});

    void act(std::int32_t userId, UnionRules::RoleAction action, Done done = {});  // the server's push changes the jobs
    void answerApply(std::int32_t userId, bool agree, Done done = {});
    void changeDesc(const std::string& manifesto, Done done = {});  // the server's push changes it
    void donate(std::int32_t option, Done done = {});               // 1 to 3
    void leave(Done done = {});

private:
    struct Donations {
        bool open = true;  // to the user
        std::int32_t count = 0, points = 0;
        std::optional<std::vector<std::int32_t>> taken{};  // whose awards he has; none: not known yet
    };

    void reset();
    void left();
    void lost();  // without having asked for it
    void requestMembers(Done done);
    void requestApplyList(Done done);
    void membersChanged(const wire::ClubMemberActionPushRspMsg& push);
    void memberLeft(std::int32_t userId);

    std::optional<UnionDetailInfo> info_;
    std::vector<UnionMemberInfo> applyList_;
    std::vector<UnionLogInfo> logs_;
    bool logsLoaded_ = false;
    Donations today_;
    bool agreedUnseen_ = false;
};

}  // namespace korvale
