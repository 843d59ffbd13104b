#pragma once

#include "data/club/UnionInfo.h"
#include "server/world/RequestContext.h"

#include "club.pb.h"

#include <initializer_list>
#include <string>

namespace korvale::server {

using enum UnionMemberInfo::Job;

// The clubs that managers form together, seen from one account. The computer's managers have founded the first.
class Clubs {
public:
    using List = google::protobuf::RepeatedPtrField<wire::ClubMsg>;
    using Members = google::protobuf::RepeatedPtrField<wire::ClubMemberMsg>;

    explicit Clubs(RequestContext& visit);

    // All clubs in the order of the ranking. A club stays where it is in memory while it stands.
    List& all() { return *list_.mutable_clubs(); }
    wire::ClubMsg* find(std::int32_t clubId);
    wire::ClubMsg* of(const Account& account);
    wire::ClubMsg& own();  // throws Refusal without one

    Members& members(const wire::ClubMsg& club) const;
    Members& applicants(const wire::ClubMsg& club) const;
    wire::ClubMemberMsg* member(const wire::ClubMsg& club, std::int32_t userId) const;  // null: he isn't
    const wire::ClubMemberMsg* applicant(const wire::ClubMsg& club, std::int32_t userId) const;
    wire::ClubMemberMsg& self(const wire::ClubMsg& club) const { return *member(club, visit_.account.id); }
    Account& chairman(const wire::ClubMsg& club) const;
    wire::ClubMemberMsg describe(Account& account) const;
    Members upToDate(const Members& entries) const;
    static void remove(Members& from, std::int32_t userId);

    wire::ClubMsg& found(const std::string& name, const std::string& manifesto, std::int32_t icon, Account& chairman);
    void join(wire::ClubMsg& club, Account& account);
    void leave(wire::ClubMsg& club, std::int32_t userId);  // a club without members is gone
    void contribute(wire::ClubMsg& club, Account& account, std::int32_t points);
    void log(const wire::ClubMsg& club, UnionLogInfo::Type type, std::initializer_list<std::string> words);

    // Tells everybody in the club, the visitor after his answer.
    template <class M>
    void broadcast(const wire::ClubMsg& club, const M& message) {
        for (const wire::ClubMemberMsg& member : members(club))
            if (member.user_id() == visit_.account.id)
                visit_.push(message);
            else
                visit_.game.push(*visit_.game.accounts.byId(member.user_id()), message);
    }

    // Puts the clubs in order and brings up to date what follows from their members and points.
    void rank();

private:
    void foundFirst();
    void dissolve(const wire::ClubMsg& club);

    RequestContext& visit_;
    wire::ClubRankListRspMsg& list_;
};

}  // namespace korvale::server
