/*
 * Records which signed players a manager has entered into the groups of the manual, and pays out a
 * group's rewards as it fills up. Fixed data comes from groupOf, the manager's progress from
 * stateOf. Both handlers check against these first, then change the progress and push the changed
 * record with sendState.
 */
#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>

// The collection: signed players by team, and rewards for collecting them.
namespace korvale::server {
namespace {

const ManualVo& groupOf(std::int32_t id) {
    const auto& groups = ManualConfig::instance().manuals();
    const auto group = std::ranges::find(groups, id, &ManualVo::id);
    if (group == groups.end()) throw Refusal{errors::NoSuchThing};
    return *group;
}

// Creates the record when a group is first used, so callers needn't tell a new group from a known
// one. The reference leads into the stored list, and changes to it are kept.
wire::ManualMsg& stateOf(RequestContext& context, std::int32_t id) {
    auto& states = *context.part<wire::ManualInfoRspMsg>().mutable_manual();
    const auto state = std::ranges::find(states, id, &wire::ManualMsg::id);
    if (state != states.end()) return *state;
    wire::ManualMsg& added = *states.Add();
    added.set_id(id);
    return added;
}

void sendState(RequestContext& context, const wire::ManualMsg& state) {
    wire::ManualInfoPushRspMsg push;
    *push.add_manual() = state;
    context.push(std::move(push));
}

void collect(RequestContext& context, const wire::ManualActivateReqMsg& request) {
    const std::int32_t player = request.player_id();
    if (!std::ranges::count(groupOf(request.id()).players, player)) throw Refusal{errors::NoSuchPlayer};
    // The player has to be owned as well as belong to the group. Owned players are compared by
    // srcid, because the group lists kinds of players and not single ones.
    if (!std::ranges::count(context.part<wire::EnterGameRspMsg>().players(), player, &wire::Player::srcid))
        throw Refusal{errors::NoSuchPlayer};
    wire::ManualMsg& state = stateOf(context, request.id());
    if (std::ranges::count(state.player_id(), player)) throw Refusal{errors::TakenAlready};
    state.add_player_id(player);
    sendState(context, state);
}

// Rewards have to be claimed in order.
void takeAward(RequestContext& context, const wire::ManualTakeRewardReqMsg& request) {
    const ManualVo& group = groupOf(request.id());
    wire::ManualMsg& state = stateOf(context, request.id());
    // Claimed indexes are stored in order, so their number is the next step. With 0 and 1 claimed,
    // step is 2: a request for 1 was taken already, one for 3 isn't earned yet.
    const auto step = std::size_t(state.index_size());
    if (request.index() != int(step))
        throw Refusal{request.index() < int(step) ? errors::TakenAlready : errors::NotEarnedYet};
    if (step >= group.award.size() || group.award[step].empty()) throw Refusal{errors::NoSuchThing};
    // finish holds the number of collected players needed for each step, and must reach at least
    // as far as award.
    if (state.player_id_size() < group.finish[step]) throw Refusal{errors::NotEarnedYet};
    state.add_index(request.index());
    Inventory(context).gain(group.award[step], ObtainSource::MANUAL_AWARD_BOX);
    sendState(context, state);
}

const Feature collection([](HandlerRegistry& on) {
    // Starts out empty; stateOf adds the records later.
    on.start([](Game&, Account&, wire::ManualInfoRspMsg&) {});
    on.request(collect);
    on.request(takeAward);
});

}  // namespace
}  // namespace korvale::server
