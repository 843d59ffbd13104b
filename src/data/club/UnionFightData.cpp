/*
 * Keeps the line-up of the club for the club fight, together with results, ranking, sign-up state
 * and preparation. The line-up is a list of slots for each battlefield type, rebuilt whenever the
 * server sends the places. Between such messages, confirmed sign-ups and moves are applied to the
 * slots directly. Where the local copy can't follow a change, or the server refuses it,
 * requestInfo fetches the places again.
 */
#include "data/club/UnionFightData.h"

#include "data/Entries.h"
#include "data/club/UnionData.h"
#include "data/club/UnionFightNotifier.h"
#include "data/user/UserData.h"

#include "club.pb.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// Limits how far a position from a message can extend the list in slotAt.
constexpr std::int32_t maxSubstitutes = 200;

UserInfo userOf(const wire::ClubSignupMember& member) {
    return {.id = member.user_id(),
            .name = member.user_name(),
            .icon = std::to_string(member.icon()),
            .fight = member.fight(),
            .lv = member.level()};
}

}  // namespace

UnionFightData::UnionFightData() {
    // Creates the slots before a message arrives, so that lookups by position already work.
    emptySlots();
    net().on<wire::ClubFightPushInfoRspMsg>(scope_, [this](const wire::ClubFightPushInfoRspMsg& push) {
        // A push updates single matches, whereas requestFightResult fills the results from a
        // complete answer.
        readEntries(push.fight_info(), [this](const wire::ClubFightInfoMsg& match) { fightResult_.update(match); });
        announce(UnionFightNotifier::e().onUnionFightRst);
    });
    // The server also sends it unrequested when another member changes something.
    net().on<wire::ClubSignupInfoRspMsg>(scope_, [this](const wire::ClubSignupInfoRspMsg& message) {
        // An answer with an error leaves the present line-up untouched.
        if (message.err_code() == 0) readPlaces(message);
    });
}

void UnionFightData::emptySlots() {
    for (std::size_t type = 0; type < slots_.size(); ++type) {
        // Types within unionFightPlaces have a fixed number of slots. A type beyond them gets one
        // slot for each member the club can have.
        const bool fights = type < unionFightPlaces.size();
        const std::int32_t count = fights ? unionFightPlaces[type] : UnionData::instance().maxMemberNum();
        slots_[type].clear();
        // The position equals the index in the list, which slotAt relies on.
        for (std::int32_t i = 0; i < count; ++i) slots_[type].push_back({std::int32_t(type), i});
    }
}

const UnionFightMemberInfo* UnionFightData::findMember(std::int32_t userId) const {
    // slotOf changes nothing itself, and the result becomes const again on return.
    return const_cast<UnionFightData*>(this)->slotOf(userId);
}

UnionFightMemberInfo* UnionFightData::slotOf(std::int32_t userId) {
    // Searches from the last type to the first: with four types, it visits 3, 2, 1 and 0. The
    // decrement belongs in the condition, since an unsigned index can't go below zero. The id 0
    // finds nothing.
    for (std::size_t type = slots_.size(); userId != 0 && type-- > 0;) {
        const auto slot = std::ranges::find(slots_[type], userId, [](const auto& place) { return place.user.id; });
        if (slot != slots_[type].end()) return &*slot;
    }
    return nullptr;
}

// A growing club gets more substitutes than positions are known, so new ones are added as needed.
UnionFightMemberInfo* UnionFightData::slotAt(std::int32_t type, std::int32_t position) {
    if (type < 0 || type >= std::ssize(slots_) || position < 0) return nullptr;
    Slots& slots = slots_[std::size_t(type)];
    // With 35 substitutes, position 40 adds slots 35 to 40. Positions from 200 on add none and
    // give null below, as do positions beyond the fixed slots of a battlefield.
    if (type == GameDefine::UNION_FIGHT_SUBSTITUTES && position < maxSubstitutes)
        while (std::ssize(slots) <= position) slots.push_back({type, std::int32_t(slots.size())});
    return position < std::ssize(slots) ? &slots[std::size_t(position)] : nullptr;
}

std::int32_t UnionFightData::firstFreePosition(std::int32_t type) const {
    const Slots& slots = getSlots(type);
    const auto free = std::ranges::find(slots, false, &UnionFightMemberInfo::isOccupied);
    // The lowest free position, or -1 if all are taken.
    return free == slots.end() ? -1 : free->position;
}

std::int32_t UnionFightData::signedCount(std::int32_t type) const {
    return std::int32_t(std::ranges::count(getSlots(type), true, &UnionFightMemberInfo::isOccupied));
}

const UnionFightRankInfo* UnionFightData::selfRank() const {
    const UnionDetailInfo* club = UnionData::instance().info();
    // Without a club it searches for 0, the id with which the server reports that there is no
    // club.
    const auto own = std::ranges::find(rankList_, club ? club->id : 0, &UnionFightRankInfo::clubId);
    return own == rankList_.end() ? nullptr : &*own;
}

void UnionFightData::readPlaces(const wire::ClubSignupInfoRspMsg& message) {
    // The message replaces the whole line-up, so a slot it doesn't mention ends up empty.
    emptySlots();
    // The index in this array is the battlefield type, so the order must match that of slots_.
    const std::array lists{&message.master(), &message.huge_star(), &message.star(), &message.substitute()};
    for (std::size_t type = 0; type < lists.size(); ++type)
        readEntries(*lists[type], [&](const wire::ClubSignupMember& member) {
            UnionFightMemberInfo* slot = slotAt(std::int32_t(type), member.position());
            // Substitutes rarely get here, since slotAt adds slots for them. On the other
            // battlefields the position must exist already.
            if (!slot) throw BadEntry(fmt::format("battlefield {} has no slot {}", type, member.position()));
            slot->user = userOf(member);
        });
    announce(UnionFightNotifier::e().onUnionFightInfo);
}

void UnionFightData::requestInfo(Done done) {
    // The handler is empty because the one registered in the constructor reads this message,
    // whether it was requested or not.
    ask(
        wire::ClubSignupInfoReqMsg(), [](const wire::ClubSignupInfoRspMsg&) {}, std::move(done));
}

// Two members swap positions. If a member has none, the local copy is outdated and is requested again.
void UnionFightData::place(std::int32_t userId, std::int32_t type, std::int32_t position) {
    UnionFightMemberInfo *from = slotOf(userId), *to = slotAt(type, position);
    if (!from || !to) return requestInfo();
    // If the target is empty, the swap amounts to a move and frees the old slot. Only the users
    // change places; type and position stay with the slot.
    std::swap(from->user, to->user);
    announce(UnionFightNotifier::e().onUnionFightInfo);
}

// Enters the player after the server agrees. A refusal suggests an outdated line-up, so it is
// requested again.
void UnionFightData::signup(std::int32_t type, std::int32_t position, Done done) {
    wire::ClubSignupReqMsg request;
    request.set_type(type);
    request.set_position(position);
    ask(
        request,
        [this, type, position](const wire::ClubSignupRspMsg&) {
            UnionFightMemberInfo* slot = slotAt(type, position);
            const UnionMemberInfo* self = UnionData::instance().self();
            // The player is missing from the club data until its member list has arrived. The
            // server's line-up then supplies the entry.
            if (!slot || !self) return requestInfo();
            slot->user = *self;
            announce(UnionFightNotifier::e().onUnionFightInfo);
        },
        reloadOnRefusal([this] { requestInfo(); }, std::move(done)));
}

// Moves the player himself, so the request names no user and his id is added for the local swap.
void UnionFightData::signupMove(std::int32_t type, std::int32_t position, Done done) {
    wire::ClubSignupMoveReqMsg request;
    request.set_type(type);
    request.set_position(position);
    ask(
        request,
        [this, type, position](const wire::ClubSignupMoveRspMsg&) {
            place(UserData::instance().userInfo.id, type, position);
        },
        reloadOnRefusal([this] { requestInfo(); }, std::move(done)));
}

// Moves the given member. Type comes before user here but after it in place; all are plain
// integers, so the compiler won't notice a mix-up.
void UnionFightData::signupChange(std::int32_t type, std::int32_t userId, std::int32_t position, Done done) {
    wire::ClubSignupChangeReqMsg request;
    request.set_type(type);
    request.set_user_id(userId);
    request.set_position(position);
    ask(
        request, [this, type, userId, position](const wire::ClubSignupChangeRspMsg&) { place(userId, type, position); },
        reloadOnRefusal([this] { requestInfo(); }, std::move(done)));
}

void UnionFightData::requestFightResult(Done done) {
    ask(
        wire::ClubFightRstReqMsg(),
        [this](const wire::ClubFightRstRspMsg& answer) {
            fightResult_.fill(answer);
            announce(UnionFightNotifier::e().onUnionFightRst);
        },
        std::move(done));
}

void UnionFightData::requestScoreRank(Done done) {
    ask(
        wire::ClubScoreRankReqMsg(),
        [this](const wire::ClubScoreRankRspMsg& answer) {
            rankList_ = readAll<UnionFightRankInfo>(answer.ranks());
            // Clubs of equal rank keep the order in which the server sent them.
            std::ranges::stable_sort(rankList_, {}, &UnionFightRankInfo::rank);
            announce(UnionFightNotifier::e().onUnionFightRankUpdate);
        },
        std::move(done));
}

void UnionFightData::requestRealTime(Done done) {
    ask(wire::ClubRealTimeReqMsg(),
        [this](const wire::ClubRealTimeRspMsg& answer) {
            // The exchange stores the new state and returns the previous one. After the first
            // answer there is none to compare with, so no places are requested.
            const auto before = std::exchange(signupState_, UnionSignupStateInfo(answer));
            // A new sign-up clears the positions of the last one.
            if (before && before->signState != signupState_->signState) requestInfo();
        },
        std::move(done), {.errorBox = false});
}

// Announces nothing, so a caller learns through `done` that the new data is there.
void UnionFightData::requestPreparation(Done done) {
    ask(
        wire::ClubPreparationReqMsg(),
        [this](const wire::ClubPreparationRspMsg& answer) { preparation_.emplace(answer); }, std::move(done));
}

}  // namespace korvale
