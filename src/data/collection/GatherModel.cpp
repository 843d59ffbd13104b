/*
 * Keeps the user's progress in the player collection and tells where there is something to do. The
 * groups and their award steps come from ManualConfig, the progress from the server, and the two
 * are joined by group id. Progress enters through setManuals(), whether it was pushed or
 * requested, and listeners are told afterwards. The tips are computed from this on each call.
 */
#include "data/collection/GatherModel.h"

#include "data/Notifiers.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/ManualConfig.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace korvale {
namespace {

// With index 5, groups 3 to 7 are visible, so hasTipBefore() looks at 0 to 2 and hasTipBehind()
// starts at 8.
constexpr std::int32_t onScreen = 2;  // groups visible on each side of the current one
constexpr std::int32_t lastGroup = std::numeric_limits<std::int32_t>::max();

}  // namespace

GatherModel::GatherModel() {
    net().on<wire::ManualInfoPushRspMsg>(scope_, [this](const auto& push) { setManuals(push.manual()); });
}

void GatherModel::setManuals(const google::protobuf::RepeatedPtrField<wire::ManualMsg>& manuals) {
    // Merges by id: groups that the message doesn't contain keep their progress.
    for (const wire::ManualMsg& manual : manuals) manuals_[manual.id()] = manual;
    announce(GatherNotifier::e().onUpdateManuals);
}

std::optional<bool> GatherModel::isActivated(std::int32_t playerId) const {
    std::optional<bool> activated;  // by the last group with this player
    for (const ManualVo& group : ManualConfig::instance().manuals())
        if (std::ranges::count(group.players, playerId))
            activated = std::ranges::count(getManual(group.id).player_id(), playerId) > 0;
    return activated;
}

const wire::ManualMsg& GatherModel::getManual(std::int32_t groupId) const {
    // Stands in for groups without progress, so that callers get a valid reference and see no
    // players and no awards. It is static because the reference outlives the call.
    static const wire::ManualMsg untouched;
    const auto at = manuals_.find(groupId);
    return at == manuals_.end() ? untouched : at->second;
}

std::optional<std::int32_t> GatherModel::nextAward(const ManualVo& group) const {
    const auto& taken = getManual(group.id).index();
    // Goes by the last index in the list, not by its length: after 0 and 1 comes 2. A step whose
    // required number of players is 0 or less isn't an award, and ends the series.
    const std::int32_t next = taken.empty() ? 0 : *taken.rbegin() + 1;
    if (next < 0 || next >= std::ssize(group.finish) || group.finish[std::size_t(next)] <= 0) return {};
    return next;
}

bool GatherModel::canTakeAward(const ManualVo& group) const {
    const auto next = nextAward(group);
    return next && getManual(group.id).player_id_size() >= group.finish[std::size_t(*next)];
}

bool GatherModel::hasTip(const ManualVo& group) const {
    const auto& entered = getManual(group.id).player_id();
    return canTakeAward(group) ||
           std::ranges::any_of(FormationData::instance().players(), [&](const PlayerPtr& player) {
               return std::ranges::count(group.players, player->srcID) && !std::ranges::count(entered, player->srcID);
           });
}

bool GatherModel::hasTip(std::int32_t from, std::int32_t to) const {
    // Counts positions in the configuration's order, not group ids. It starts at -1 because it is
    // raised before the first test, and both ends of the range are included. With index 2,
    // hasTipBefore() passes -1 as the end, so no group matches.
    std::int32_t place = -1;
    return std::ranges::any_of(ManualConfig::instance().manuals(), [&](const ManualVo& group) {
        ++place;
        return from <= place && place <= to && hasTip(group);
    });
}

bool GatherModel::hasTip() const {
    return hasTip(0, lastGroup);
}

bool GatherModel::hasTipBefore() const {
    return hasTip(0, index - onScreen - 1);
}

bool GatherModel::hasTipBehind() const {
    return hasTip(index + onScreen + 1, lastGroup);
}

void GatherModel::request(Done done) {
    wire::ManualInfoReqMsg request;
    request.set_placeholder(0);
    ask(request, [this](const wire::ManualInfoRspMsg& answer) { setManuals(answer.manual()); }, std::move(done),
        {.errorBox = false});
}

void GatherModel::activate(std::int32_t groupId, std::int32_t playerId, Done done) {
    wire::ManualActivateReqMsg request;
    request.set_id(groupId);
    request.set_player_id(playerId);
    // The answer changes nothing here, since the new progress arrives by the push that the
    // constructor subscribes to. After a refusal the local progress may be out of date, so it is
    // requested again. The call needs "this->" because the local message hides the method's name.
    ask(
        request, [](const wire::ManualActivateRspMsg&) {},
        reloadOnRefusal([this] { this->request(); }, std::move(done)));
}

void GatherModel::takeAward(std::int32_t groupId, std::int32_t award, Done done) {
    wire::ManualTakeRewardReqMsg request;
    request.set_id(groupId);
    request.set_index(award);
    ask(
        request, [](const wire::ManualTakeRewardRspMsg&) {},
        reloadOnRefusal([this] { this->request(); }, std::move(done)));
}

}  // namespace korvale
