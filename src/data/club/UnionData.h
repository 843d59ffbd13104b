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

// The player's club, if he has one, and today's donations.
class UnionData : public Model<UnionData> {
public:
    UnionData();

    const UnionDetailInfo* info() const { return info_ ? &*info_ : nullptr; }  // null without a club
    const UnionMemberInfo* getMember(std::int32_t userId) const { return info_ ? info_->getMember(userId) : nullptr; }
    const UnionMemberInfo* self() const;
    bool isLedByPlayer() const;  // as the chairman or a deputy
    std::int32_t maxMemberNum() const;

    const std::vector<UnionMemberInfo>& applyList() const { return applyList_; }  // applicants, the latest first
    const std::vector<UnionLogInfo>& logs() const { return logs_; }               // the latest first

    bool canDonate() const { return today_.open; }                   // the player, today
    std::int32_t contributionCount() const { return today_.count; }  // of all members today
    std::int32_t dayContribution() const { return today_.points; }
    bool hasTaken(std::int32_t threshold) const;
    bool hasAward() const;  // whether the player can take an award for today's points

    // Whether the player's application was accepted and he hasn't opened his club yet.
    bool agreedUnseen() const { return agreedUnseen_; }
    void markSeen();

    void requestInfo(Done done = {});
    // Requests members, applications and donations; `done` is called when all have arrived or failed.
    void requestDetail(Done done = {});
    void requestDayContribution(Done done = {});
    void refresh(Done done = {});      // info and detail; the club may no longer exist
    void reload(Done done = {});       // discards the old data first, for a new club
    void requestLogs(Done done = {});  // only the first time; pushes keep the log up to date
    void takeContributionAward(std::int32_t threshold, Done done = {});

    void found(const std::string& name, const std::string& manifesto, std::int32_t icon, Done done = {});

    void act(std::int32_t userId, UnionRules::RoleAction action, Done done = {});  // a push updates the jobs
    void answerApply(std::int32_t userId, bool agree, Done done = {});
    void changeDesc(const std::string& manifesto, Done done = {});  // a push updates the text
    void donate(std::int32_t option, Done done = {});               // option 1 to 3
    void leave(Done done = {});

private:
    struct Donations {
        bool open = true;  // the player can still donate
        std::int32_t count = 0, points = 0;
        std::optional<std::vector<std::int32_t>> taken{};  // thresholds of taken awards; none: not loaded
    };

    void reset();
    void left();
    void showDecision(const std::string& tip);
    void lost();  // dismissed, or the club no longer exists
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
