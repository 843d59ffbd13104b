/*
 * Manages friendships from search and recommendation to application, answer and removal. An
 * application to a bot makes a friendship at once; one to a person is stored in that account's
 * list of applicants and pushed to it. The answer later takes it from this list and, if agreed,
 * befriends both sides. Limits on the number of friends are checked for both accounts, when
 * applying and again when answering.
 */
#include "data/social/FriendData.h"
#include "server/features/Feature.h"
#include "server/features/social/Friendships.h"
#include "server/rivals/Managers.h"

#include <algorithm>
#include <iterator>

// The friend list, recommendations and applications. Bots accept all applications.
namespace korvale::server {
namespace {

constexpr int recommended = 8;

// The applications an account has received, not those it has sent.
Buddies& applicantsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyApplyListRspMsg>(account).mutable_buddy_info();
}

Account& userOf(RequestContext& context, std::int32_t id) {
    Account* account = context.game.accounts.byId(id);
    if (!account) throw Refusal{errors::NoSuchUser};
    return *account;
}

// New accounts start with applications of two bots.
void sendFirstApplicants(Game& game, Account& account, wire::BuddyApplyListRspMsg& list) {
    if (account.isBot()) return;
    // The remainder plus 1 keeps ids within 1 to botCount, the range of the bots. If botCount were
    // 100, account 1005 would get bots 13 and 25.
    for (const int n : {7, 19})
        *list.add_buddy_info() = buddyOf(game, *game.accounts.byId((account.id + n) % botCount + 1));
}

void notifyFriends(Game& game, Account& account, bool online) {
    wire::BuddyOnlieStatusRspMsg push;
    push.set_target_id(account.id);
    push.set_is_online(online);
    for (const wire::BuddyInfo& info : friendsOf(game, account)) game.push(*game.accounts.byId(info.buddy_id()), push);
}

// Renews the entries before the list is copied, so that the answer shows the current state of each
// friend.
void listFriends(RequestContext& context, const wire::BuddyListReqMsg&, wire::BuddyListRspMsg& answer) {
    for (wire::BuddyInfo& info : friendsOf(context.game, context.account)) renewBuddy(context.game, info);
    answer = context.part<wire::BuddyListRspMsg>();
}

// The filter leaves out accounts that are already friends.
void recommend(RequestContext& context, const wire::BuddyRecommendReqMsg&, wire::BuddyRecommendRspMsg& answer) {
    const auto stranger = [&](const Account& other) {
        return !findBuddy(friendsOf(context.game, context.account), other.id);
    };
    for (const Manager& other : Managers(context.game).similarInPower(context.account, recommended, stranger))
        *answer.add_buddy_info() = buddyOf(context.game, *other.account);
}

// Compares the whole nickname with each account in turn, bots included; with equal names, the
// first one found is returned.
void findByName(RequestContext& context, const wire::BuddyFindReqMsg& request, wire::BuddyFindRspMsg& answer) {
    for (const auto& [id, account] : context.game.accounts.all())
        if (context.game.readPart<wire::EnterGameRspMsg>(*account).user().nickname() == request.name()) {
            *answer.mutable_buddy_info() = buddyOf(context.game, *account);
            return;
        }
    throw Refusal{errors::NoSuchUser};
}

void apply(RequestContext& context, const wire::BuddyAddReqMsg& request) {
    Game& game = context.game;
    Account &self = context.account, &other = userOf(context, request.target_id());
    if (other.id == self.id) throw Refusal{errors::OwnFriend};
    if (findBuddy(friendsOf(game, self), other.id)) throw Refusal{errors::FriendAlready};
    if (hasAllFriends(game, self)) throw Refusal{errors::FriendsFull};
    if (hasAllFriends(game, other)) throw Refusal{errors::OthersFriendsFull};
    // Bots never get an entry in a list of applicants from here. The new friend sends a gift of
    // energy right away.
    if (other.isBot()) {
        befriend(game, self, other);
        return giveEnergy(game, other, self);
    }
    Buddies& applicants = applicantsOf(game, other);
    // Drops an earlier application of the same account, so that it is listed once, with current
    // data and in front.
    removeBuddy(applicants, self.id);
    wire::BuddyApplyPushMsg push;
    *push.mutable_buddy_info() = buddyOf(game, self);
    *applicants.Add() = push.buddy_info();
    // Moves the last entry to the front and keeps the order of the others: A B C N becomes N A B
    // C. Rotating the pointers avoids copying messages.
    std::rotate(applicants.pointer_begin(), std::prev(applicants.pointer_end()),
                applicants.pointer_end());  // the newest first
    game.push(other, push);
}

// Applications are removed even if a friend list is full.
void answerApplicants(RequestContext& context, const wire::BuddyAffirmHandleReqMsg& request,
                      wire::BuddyAffirmHandleRspMsg& answer) {
    Buddies& applicants = applicantsOf(context.game, context.account);
    *answer.mutable_target_id() = request.target_id();
    // The answer repeats all requested ids, even those skipped here. An id without an application
    // is ignored, so nobody becomes a friend without having applied.
    for (const std::int32_t id : request.target_id()) {
        if (!findBuddy(applicants, id)) continue;
        removeBuddy(applicants, id);
        // Both may have applied to each other; once one application is accepted, the other only
        // needs to be removed.
        if (request.handle_type() != FriendData::Agree || findBuddy(friendsOf(context.game, context.account), id))
            continue;
        Account& applicant = userOf(context, id);
        // Checked anew for each applicant, because every new friend takes a place. With one place
        // left and two applicants, the first is befriended and the second sets the error code. A
        // failure doesn't stop the loop, and the code of the last one remains.
        if (hasAllFriends(context.game, context.account))
            answer.set_err_code(errors::FriendsFull);
        else if (hasAllFriends(context.game, applicant))
            answer.set_err_code(errors::OthersFriendsFull);
        else
            befriend(context.game, context.account, applicant);
    }
}

void removeFriend(RequestContext& context, const wire::BuddyRemoveReqMsg& request) {
    unfriend(context.game, context.account, userOf(context, request.target_id()));
}

const Feature friends([](HandlerRegistry& on) {
    on.start(sendFirstApplicants);
    on.presence(notifyFriends);
    on.request(listFriends);
    on.request(recommend);
    on.request(findByName);
    on.request(apply);
    on.request(answerApplicants);
    on.request(removeFriend);
});

}  // namespace
}  // namespace korvale::server
