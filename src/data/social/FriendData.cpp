/*
 * Keeps the friend list and the received friend requests in step with the server. Changes arrive
 * in two ways: as pushes, handled in the constructor, and as answers to the requests that the
 * other methods send. A loaded list replaces the held one, while a push or a confirmed action
 * edits single entries. The energy and online flags live in the entries of friends_, so the id
 * lists for sending and taking energy are computed from them on demand.
 */
#include "data/social/FriendData.h"

#include "data/ErrorCodes.h"
#include "data/Notifiers.h"
#include "runtime/base/Contains.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr std::size_t takenAtOnce = 15;

// The predicate holds the id by value, so it may outlive the argument.
auto idIs(std::int32_t userId) {
    return [userId](const wire::BuddyInfo& buddy) { return buddy.buddy_id() == userId; };
}

std::vector<std::int32_t> buddiesWhere(const std::vector<wire::BuddyInfo>& buddies, auto holds) {
    std::vector<std::int32_t> ids;
    for (const wire::BuddyInfo& buddy : buddies)
        if (holds(buddy)) ids.push_back(buddy.buddy_id());
    return ids;
}

}  // namespace

FriendData::FriendData() {
    // The handlers keep this reference, so the notifier must outlive them.
    auto& notifier = FriendNotifier::e();
    net().on<wire::BuddyPushRspMsg>(scope_, [this, &notifier](const wire::BuddyPushRspMsg& push) {
        const std::int32_t id = push.buddy_info().buddy_id();
        // Erasing first prevents duplicates: a friend who is already listed moves to the end with
        // his new data.
        std::erase_if(friends_, idIs(id));
        friends_.push_back(push.buddy_info());
        // The new friend's pending request is settled, so it goes before listeners hear of him.
        std::erase_if(applys_, idIs(id));
        notifier.onAddFriendPush.emit(id);
    });
    net().on<wire::BuddyRemovePushMsg>(scope_, [this, &notifier](const wire::BuddyRemovePushMsg& push) {
        std::erase_if(friends_, idIs(push.target_id()));
        notifier.onDelFriendPush.emit(push.target_id());
    });
    net().on<wire::BuddyApplyPushMsg>(scope_, [this, &notifier](const wire::BuddyApplyPushMsg& push) {
        const std::int32_t id = push.buddy_info().buddy_id();
        // A repeated request replaces the earlier one and moves to the front, which keeps the
        // latest first.
        std::erase_if(applys_, idIs(id));
        applys_.insert(applys_.begin(), push.buddy_info());
        notifier.onOtherUserApplyFriendPush.emit(id);
    });
    net().on<wire::BuddySendEnergyPushMsg>(scope_, [this, &notifier](const wire::BuddySendEnergyPushMsg& push) {
        // False makes the energy takeable again: energyToTakeIds() picks the friends whose
        // is_accept is false.
        mark({push.send_user_id()}, &wire::BuddyInfo::set_is_accept, false);
        notifier.onFriendGiveSelfEnergyPush.emit(push.send_user_id());
    });
    net().on<wire::BuddyOnlieStatusRspMsg>(scope_, [this, &notifier](const wire::BuddyOnlieStatusRspMsg& push) {
        mark({push.target_id()}, &wire::BuddyInfo::set_is_online, push.is_online());
        // For a stranger, mark() has changed nothing, so there is no event either.
        if (isFriend(push.target_id())) notifier.onFriendOnlinePush.emit(push.target_id());
    });
}

bool FriendData::isFriend(std::int32_t userId) const {
    return std::ranges::any_of(friends_, idIs(userId));
}

std::vector<std::int32_t> FriendData::energyToSendIds() const {
    return buddiesWhere(friends_, [](const wire::BuddyInfo& buddy) { return !buddy.is_send(); });
}

std::vector<std::int32_t> FriendData::energyToTakeIds() const {
    return buddiesWhere(friends_, [](const wire::BuddyInfo& buddy) { return !buddy.is_accept(); });
}

void FriendData::requestFriendList(Done done) {
    ask(wire::BuddyListReqMsg(),
        [this](const wire::BuddyListRspMsg& answer) {
            friends_.assign(answer.buddy_info().begin(), answer.buddy_info().end());
            // Set together with the list, so that an empty list can be told from one not yet
            // loaded.
            knowsFriends_ = true;
        },
        notifyWhenDone(FriendNotifier::e().onGetFriendList, std::move(done)), {.errorBox = false});
}

void FriendData::requestApplyList(Done done) {
    ask(wire::BuddyApplyListReqMsg(),
        [this](const wire::BuddyApplyListRspMsg& answer) {
            applys_.assign(answer.buddy_info().begin(), answer.buddy_info().end());
            knowsApplys_ = true;
        },
        notifyWhenDone(FriendNotifier::e().onGetFriendApplyList, std::move(done)), {.errorBox = false});
}

void FriendData::handleApply(std::int32_t userId, bool agree, Done done) {
    // `everybody` is expanded to the requests listed now. With 7 and 9 listed, {7, 9} is sent, and
    // a request from 12 that arrives before the answer stays in the list.
    const std::vector<std::int32_t> ids =
        userId == everybody ? buddiesWhere(applys_, [](auto&) { return true; }) : std::vector{userId};
    wire::BuddyAffirmHandleReqMsg request;
    request.mutable_target_id()->Assign(ids.begin(), ids.end());
    request.set_handle_type(agree ? Agree : Refuse);
    const auto answered = [this, ids] {
        std::erase_if(applys_, [&](const wire::BuddyInfo& buddy) { return rt::contains(ids, buddy.buddy_id()); });
        announce(FriendNotifier::e().onHandleFriendApply);
    };
    ask(
        request, [answered](const wire::BuddyAffirmHandleRspMsg&) { answered(); },
        [answered, done = std::move(done)](Outcome outcome) {
            // These two errors drop the requests from the list as a success does; after other
            // errors they stay. This happens before `done`, so the caller sees the updated list.
            if (outcome.errCode() == errors::FriendsFull || outcome.errCode() == errors::OthersFriendsFull) answered();
            if (done) done(outcome);
        });
}

void FriendData::addFriend(std::int32_t userId) {
    wire::BuddyAddReqMsg request;
    request.set_target_id(userId);
    ask(request, [](const wire::BuddyAddRspMsg&) { TipNotifier::e().onTip.emit("好友请求发送成功"); });
}

void FriendData::removeFriend(std::int32_t userId, Done done) {
    wire::BuddyRemoveReqMsg request;
    request.set_target_id(userId);
    // friends_ may still contain the user when `done` runs, because the handler of the removal
    // push erases him.
    ask(
        request, [](const wire::BuddyRemoveRspMsg&) {}, std::move(done));
}

void FriendData::sendEnergy(std::vector<std::int32_t> ids, Done done) {
    wire::BuddySendEnergyReqMsg request;
    request.mutable_target_ids()->Assign(ids.begin(), ids.end());
    ask(
        request, [this, ids](const wire::BuddySendEnergyRspMsg&) { mark(ids, &wire::BuddyInfo::set_is_send, true); },
        notifyWhenDone(FriendNotifier::e().onGiveFriendEnergy, std::move(done)));
}

void FriendData::acceptEnergy(std::vector<std::int32_t> ids, Done done) {
    // Cut before the ids are sent and captured, so that only requested friends are marked. Of 20
    // ids, the last five keep their flag and are offered again by energyToTakeIds().
    if (ids.size() > takenAtOnce) ids.resize(takenAtOnce);
    wire::BuddyAcceptEnergyReqMsg request;
    request.mutable_target_ids()->Assign(ids.begin(), ids.end());
    ask(
        request,
        [this, ids](const wire::BuddyAcceptEnergyRspMsg&) { mark(ids, &wire::BuddyInfo::set_is_accept, true); },
        notifyWhenDone(FriendNotifier::e().onTakeFriendEnergy, std::move(done)));
}

// The setter is a parameter, so one loop serves the sent, accepted and online flags. Ids that
// aren't friends are skipped.
void FriendData::mark(const std::vector<std::int32_t>& ids, void (wire::BuddyInfo::*set)(bool), bool value) {
    for (wire::BuddyInfo& buddy : friends_)
        if (rt::contains(ids, buddy.buddy_id())) (buddy.*set)(value);
}

}  // namespace korvale
