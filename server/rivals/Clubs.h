#pragma once

#include "data/club/UnionInfo.h"
#include "server/world/RequestContext.h"

#include "club.pb.h"

#include <initializer_list>
#include <string>

namespace korvale::server {

using enum UnionMemberInfo::Job;

// The clubs of managers, accessed for one account. Bots have founded the first ones.
class Clubs {
public:
    using List = google::protobuf::RepeatedPtrField<wire::ClubMsg>;
    using Members = google::protobuf::RepeatedPtrField<wire::ClubMemberMsg>;

    explicit Clubs(RequestContext& context);

    // All clubs in ranking order. References to a club stay valid until it is dissolved.
    List& all() { return *list_.mutable_clubs(); }
    wire::ClubMsg* find(std::int32_t clubId);
    wire::ClubMsg* of(const Account& account);
    wire::ClubMsg& own();  // the account's club; throws Refusal without one

    Members& members(const wire::ClubMsg& club) const;
    Members& applicants(const wire::ClubMsg& club) const;
    wire::ClubMemberMsg* member(const wire::ClubMsg& club, std::int32_t userId) const;  // null: not a member
    const wire::ClubMemberMsg* applicant(const wire::ClubMsg& club, std::int32_t userId) const;
    wire::ClubMemberMsg& self(const wire::ClubMsg& club) const { return *member(club, context_.account.id); }
    Account& chairman(const wire::ClubMsg& club) const;
    wire::ClubMemberMsg describe(Account& account) const;
    Members upToDate(const Members& entries) const;
    static void remove(Members& from, std::int32_t userId);

    wire::ClubMsg& found(const std::string& name, const std::string& manifesto, std::int32_t icon, Account& chairman);
    void join(wire::ClubMsg& club, Account& account);
    void leave(wire::ClubMsg& club, std::int32_t userId);  // an empty club is dissolved
    void contribute(wire::ClubMsg& club, Account& account, std::int32_t points);
    void log(const wire::ClubMsg& club, UnionLogInfo::Type type, std::initializer_list<std::string> words);

    // Sends a message to all members; the requesting account gets it after its answer.
    template <class M>
    void broadcast(const wire::ClubMsg& club, const M& message) {
        for (const wire::ClubMemberMsg& member : members(club))
            if (member.user_id() == context_.account.id)
                context_.push(message);
            else
                context_.game.push(*context_.game.accounts.byId(member.user_id()), message);
    }

    // Sorts the clubs, and updates their ranks, levels and member counts.
    void rank();

private:
    void foundFirst();
    void dissolve(const wire::ClubMsg& club);

    RequestContext& context_;
    wire::ClubRankListRspMsg& list_;
};

}  // namespace korvale::server
