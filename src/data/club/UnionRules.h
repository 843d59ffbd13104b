#pragma once

#include "data/club/UnionInfo.h"

#include <cstddef>
#include <cstdint>

// The rules of clubs, shared by client and server.
namespace korvale::UnionRules {

inline constexpr std::int32_t foundingPrice = 300;  // diamonds
inline constexpr std::int32_t emblems = 10, maxDeputies = 3;
inline constexpr std::size_t maxNameLength = 6, maxManifestoLength = 25;  // in characters

// The actions of a player who applies to a club.
enum ApplyAction : std::int32_t { Apply = 1, Withdraw };

// The actions of a member on another one; the values are those in messages.
enum class RoleAction : std::int32_t { GiveLeadership = 1, Dismiss, GiveDeputyship, MakeDeputy, MakeMember };

constexpr bool mayAct(std::int32_t job, RoleAction action, std::int32_t othersJob) {
    using enum UnionMemberInfo::Job;
    const bool leads = job == JOB_Leader, isAbove = job == JOB_Deputy_Leader && othersJob == JOB_Member;
    switch (action) {
        case RoleAction::GiveLeadership:
            return leads;
        case RoleAction::Dismiss:
            return leads || isAbove;
        case RoleAction::GiveDeputyship:
            return isAbove;
        case RoleAction::MakeDeputy:
            return leads && othersJob == JOB_Member;
        case RoleAction::MakeMember:
            return leads && othersJob == JOB_Deputy_Leader;
    }
    return false;
}

}  // namespace korvale::UnionRules
