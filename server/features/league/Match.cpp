#include "runtime/base/Contains.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"

#include "kept/matches.pb.h"
#include "match.pb.h"

#include <algorithm>

// Matches that are watched, and what their manager changes meanwhile. The score stands: it was told before the
// kick-off, and paid for.
namespace korvale::server {
namespace {

constexpr int substitutions = 3;

const PlayerConfigInfo& footballer(wire::EnterGameRspMsg& state, const std::string& id) {
    const wire::Player* player = findPlayer(state, id);
    const auto* info = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
    if (!info) throw Refusal{errors::NoSuchPlayer};
    return *info;
}

// A form moves one step up or down, most often back to the middle.
int nextForm(int form, std::mt19937& random) {
    const int draw = int(random() % 4);
    return draw == 0 ? std::min(form + 1, 1) : draw == 1 ? std::max(form - 1, -1) : 0;
}

void watchMatch(RequestContext& visit, const wire::BattleProcessReqMsg& request, wire::BattleProcessRspMsg& answer) {
    auto record = visit.game.battles.find(request.battle_id());
    if (!record) throw Refusal{errors::RecordGone};
    auto& watched = visit.part<kept::Watched>();
    watched.Clear();
    if (record->left_user().user_id() == visit.account.id) {
        watched.set_battle_id(request.battle_id());
        watched.set_since(visit.game.now());
    }
    answer = std::move(*record);
}

void changeMan(RequestContext& visit, const std::string& upId, const std::string& downId) {
    auto& state = visit.part<wire::EnterGameRspMsg>();
    const auto &up = footballer(state, upId), &down = footballer(state, downId);
    if (up.pos != down.pos) throw Refusal{errors::LineupIncomplete};
    wire::PlayerIdInfo player;
    player.set_player_id(up.configId);
    player.set_evolve(findPlayer(state, upId)->evolve());
    if (!visit.game.battles.substitute(visit.part<kept::Watched>(), down.configId, player))
        throw Refusal{errors::LineupIncomplete};
}

void changeMen(RequestContext& visit, const wire::SubstituteReqMsg& request, wire::SubstituteRspMsg& answer) {
    auto& watched = visit.part<kept::Watched>();
    if (!watched.has_battle_id()) throw Refusal{errors::MatchIsOver};
    const int count = request.up_player_ids_size();
    if (count != request.down_player_ids_size() || watched.substitutions() + count > substitutions)
        throw Refusal{errors::LineupIncomplete};
    for (int i = 0; i < count; ++i) changeMan(visit, request.up_player_ids(i), request.down_player_ids(i));
    watched.set_substitutions(watched.substitutions() + count);
    answer.set_left_time(substitutions - watched.substitutions());
}

// Tactics can be changed at half-time only.
void changeTactics(RequestContext& visit, const wire::ChallengeTacticsReqMsg& request) {
    const auto& watched = visit.part<kept::Watched>();
    if (!watched.has_battle_id()) throw Refusal{errors::MatchIsOver};
    const auto& own = visit.part<wire::EnterGameRspMsg>().tactics_info();
    if (!rt::contains(own, request.tacitcs_id(), &wire::TacticsInfo::id)) throw Refusal{errors::NotReachedYet};
    visit.game.battles.changeTactics(watched, attitudeOf(request.tacitcs_id()));
}

// While a match runs somebody's form changes now and then; afterwards everybody's may.
void changeForms(RequestContext& visit, const wire::UpdatePlayerStatusReqMsg& request,
                 wire::UpdatePlayerStatusRspMsg& answer) {
    auto& state = visit.part<wire::EnterGameRspMsg>();
    const bool over = request.type() == 1;
    if (over) visit.part<kept::Watched>().Clear();
    const auto& eleven = state.lineup().players();
    if (eleven.empty()) return;
    const int one = int(visit.game.random() % std::uint32_t(eleven.size()));
    for (int i = over ? 0 : one; i < (over ? eleven.size() : one + 1); ++i) {
        wire::Player* player = findPlayer(state, eleven[i]);
        if (!player) continue;
        player->set_status(nextForm(player->status(), visit.game.random));
        wire::PlayerStatus& told = *answer.add_players();
        told.set_player_uuid(player->id());
        told.set_status(player->status());
    }
}

const Feature match([](HandlerRegistry& on) {
    on.request(watchMatch);
    on.request(changeMen);
    on.request(changeTactics);
    on.request(changeForms);
});

}  // namespace
}  // namespace korvale::server
