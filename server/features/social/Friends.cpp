#include "data/social/FriendData.h"
#include "server/features/Feature.h"
#include "server/features/social/Friendships.h"
#include "server/rivals/Managers.h"

#include <algorithm>
#include <iterator>

// Friends: who they are, who might be one, and applications. The computer's managers accept everybody.
namespace korvale::server {
namespace {

constexpr int recommended = 8;

Buddies& applicantsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyApplyListRspMsg>(account).mutable_buddy_info();
}

Account& userOf(RequestContext& visit, std::int32_t id) {
    Account* account = visit.game.accounts.byId(id);
    if (!account) throw Refusal{errors::NoSuchUser};
    return *account;
}

// Two have heard of a new manager.
void sendFirstApplicants(Game& game, Account& account, wire::BuddyApplyListRspMsg& list) {
    if (account.isBot()) return;
    for (const int n : {7, 19})
        *list.add_buddy_info() = buddyOf(game, *game.accounts.byId((account.id + n) % botCount + 1));
}

void tellPresence(Game& game, Account& account, bool online) {
    wire::BuddyOnlieStatusRspMsg news;
    news.set_target_id(account.id);
    news.set_is_online(online);
    for (const wire::BuddyInfo& info : friendsOf(game, account)) game.push(*game.accounts.byId(info.buddy_id()), news);
}

void listFriends(RequestContext& visit, const wire::BuddyListReqMsg&, wire::BuddyListRspMsg& answer) {
    for (wire::BuddyInfo& info : friendsOf(visit.game, visit.account)) renewBuddy(visit.game, info);
    answer = visit.part<wire::BuddyListRspMsg>();
}

void recommend(RequestContext& visit, const wire::BuddyRecommendReqMsg&, wire::BuddyRecommendRspMsg& answer) {
    const auto stranger = [&](const Account& other) {
        return !findBuddy(friendsOf(visit.game, visit.account), other.id);
    };
    for (const Manager& other : Managers(visit.game).similarInPower(visit.account, recommended, stranger))
        *answer.add_buddy_info() = buddyOf(visit.game, *other.account);
}

void findByName(RequestContext& visit, const wire::BuddyFindReqMsg& request, wire::BuddyFindRspMsg& answer) {
    for (const auto& [id, account] : visit.game.accounts.all())
        if (visit.game.readPart<wire::EnterGameRspMsg>(*account).user().nickname() == request.name()) {
            *answer.mutable_buddy_info() = buddyOf(visit.game, *account);
            return;
        }
    throw Refusal{errors::NoSuchUser};
}

void apply(RequestContext& visit, const wire::BuddyAddReqMsg& request) {
    Game& game = visit.game;
    Account &self = visit.account, &other = userOf(visit, request.target_id());
    if (other.id == self.id) throw Refusal{errors::OwnFriend};
    if (findBuddy(friendsOf(game, self), other.id)) throw Refusal{errors::FriendAlready};
    if (hasAllFriends(game, self)) throw Refusal{errors::FriendsFull};
    if (hasAllFriends(game, other)) throw Refusal{errors::OthersFriendsFull};
    if (other.isBot()) {
        befriend(game, self, other);
        return giveEnergy(game, other, self);
    }
    Buddies& applicants = applicantsOf(game, other);
    removeBuddy(applicants, self.id);
    wire::BuddyApplyPushMsg news;
    *news.mutable_buddy_info() = buddyOf(game, self);
    *applicants.Add() = news.buddy_info();
    std::rotate(applicants.pointer_begin(), std::prev(applicants.pointer_end()),
                applicants.pointer_end());  // the newest first
    game.push(other, news);
}

// The applications are gone also where there is no room for a friend.
void answerApplicants(RequestContext& visit, const wire::BuddyAffirmHandleReqMsg& request,
                      wire::BuddyAffirmHandleRspMsg& answer) {
    Buddies& applicants = applicantsOf(visit.game, visit.account);
    *answer.mutable_target_id() = request.target_id();
    for (const std::int32_t id : request.target_id()) {
        if (!findBuddy(applicants, id)) continue;
        removeBuddy(applicants, id);
        if (request.handle_type() != FriendData::Agree || findBuddy(friendsOf(visit.game, visit.account), id)) continue;
        Account& applicant = userOf(visit, id);
        if (hasAllFriends(visit.game, visit.account))
            answer.set_err_code(errors::FriendsFull);
        else if (hasAllFriends(visit.game, applicant))
            answer.set_err_code(errors::OthersFriendsFull);
        else
            befriend(visit.game, visit.account, applicant);
    }
}

void removeFriend(RequestContext& visit, const wire::BuddyRemoveReqMsg& request) {
    unfriend(visit.game, visit.account, userOf(visit, request.target_id()));
}

const Feature friends([](HandlerRegistry& on) {
    on.start(sendFirstApplicants);
    on.presence(tellPresence);
    on.request(listFriends);
    on.request(recommend);
    on.request(findByName);
    on.request(apply);
    on.request(answerApplicants);
    on.request(removeFriend);
});

}  // namespace
}  // namespace korvale::server
