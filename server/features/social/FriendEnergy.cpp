/*
 * Handles giving and accepting energy among friends. Both requests work on the caller's own friend
 * entries, where one flag marks a gift sent today and another a gift already accepted. Giving sets
 * the first flag and passes the gift on; accepting sets the second, counts it in a daily limit and
 * adds the energy. A new day clears only the sent flags.
 */
#include "data/social/FriendData.h"
#include "server/features/Feature.h"
#include "server/features/social/Friendships.h"
#include "server/rules/Limits.h"

// Daily energy gifts between friends. Bots return each gift.
namespace korvale::server {
namespace {

constexpr std::int32_t gift = 2;

void give(RequestContext& context, const wire::BuddySendEnergyReqMsg& request) {
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(context.game, context.account), id);
        if (!info) throw Refusal{errors::NoSuchUser};
        // Also refuses an id that appears twice in one request, as the first pass has set the
        // flag.
        if (info->is_send()) throw Refusal{errors::GivenAlready};
        info->set_is_send(true);
        Account& other = *context.game.accounts.byId(id);
        giveEnergy(context.game, context.account, other);
        // The same call with the roles swapped, so the bot's gift waits to be accepted like
        // others.
        if (other.isBot()) giveEnergy(context.game, other, context.account);
    }
}

// Accepts at most maxFriends gifts a day, even if friends are replaced. Further gifts stay available.
void accept(RequestContext& context, const wire::BuddyAcceptEnergyReqMsg& request) {
    DailyLimit limit(context, "energy of friends");
    const std::int32_t left = FriendData::maxFriends - limit.used();
    if (left <= 0) throw Refusal{errors::FriendsEnergyTaken};
    std::int32_t taken = 0;
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(context.game, context.account), id);
        if (!info || info->is_accept()) throw Refusal{errors::TakenAlready};
        // With 2 gifts left and 3 ids, the first two are taken and the third is offered again; the
        // gain is then 4 energy.
        if (taken < left) {
            info->set_is_accept(true);
            ++taken;
        } else {
            wire::BuddySendEnergyPushMsg waits;  // offers the gift again, since the answer accepts all
            waits.set_send_user_id(id);
            context.push(waits);
        }
    }
    // Can't exceed the maximum, since `taken` stops at `left`.
    limit.use(FriendData::maxFriends, taken);
    Inventory(context).gain(goods::Energy, gift * taken, ObtainSource::BUDDY_ENERGY);
}

// Leaves is_accept alone, so waiting gifts aren't dropped here.
void beginDay(Game& game, Account& account) {
    for (wire::BuddyInfo& info : friendsOf(game, account)) info.set_is_send(false);
}

const Feature friendEnergy([](HandlerRegistry& on) {
    on.newDay(beginDay);
    on.request(give);
    on.request(accept);
});

}  // namespace
}  // namespace korvale::server
