/*
 * Serves the replay of a match and what a manager may do around it: substitutions, tactics and the
 * players' form. watchMatch comes first, since it notes the match in kept::Watched, and
 * substitutions and tactics are refused without that note. Substitutions do change the stored
 * match, and the season gets the figures from before and after for a recount. changeForms with
 * type 1 ends the match and removes the note.
 */
#include "data/match/MatchRules.h"
#include "runtime/base/Contains.h"
#include "server/features/Feature.h"
#include "server/rivals/Opponents.h"
#include "server/rivals/Season.h"

#include "kept/matches.pb.h"
#include "match.pb.h"

#include <algorithm>

// Watching matches, and changing the team meanwhile. The score stays, because it was reported and rewarded before.
namespace korvale::server {
namespace {

// Refuses ids that the account doesn't own or the config doesn't know, so callers needn't check
// for null.
const PlayerConfigInfo& footballer(wire::EnterGameRspMsg& state, const std::string& id) {
    const wire::Player* player = findPlayer(state, id);
    const auto* info = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
    if (!info) throw Refusal{errors::NoSuchPlayer};
    return *info;
}

// The next random form, from -1 to 1: one step up, one step down, or 0.
int nextForm(int form, std::mt19937& random) {
    // Draws 2 and 3 both give 0, so about half of the calls reset the form. A form of 1 stays at 1
    // on a step up, and -1 moves to 0.
    const int draw = int(random() % 4);
    return draw == 0 ? std::min(form + 1, 1) : draw == 1 ? std::max(form - 1, -1) : 0;
}

void watchMatch(RequestContext& context, const wire::BattleProcessReqMsg& request, wire::BattleProcessRspMsg& answer) {
    auto record = context.game.battles.find(request.battle_id());
    if (!record) throw Refusal{errors::RecordGone};
    auto& watched = context.part<kept::Watched>();
    watched.Clear();
    // Only the manager on the left side may change the team. A record watched by anyone else
    // leaves no note, and the note of an earlier match is gone already.
    if (record->left_user().user_id() == context.account.id) {
        watched.set_battle_id(request.battle_id());
        watched.set_since(context.game.now());
    }
    answer = std::move(*record);
}

void substitute(RequestContext& context, const std::string& upId, const std::string& downId) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    const auto &up = footballer(state, upId), &down = footballer(state, downId);
    if (up.pos != down.pos) throw Refusal{errors::LineupIncomplete};
    wire::PlayerIdInfo player;
    player.set_player_id(up.configId);
    // findPlayer can't return null here: footballer() has found the same id.
    player.set_evolve(findPlayer(state, upId)->evolve());
    if (!context.game.battles.substitute(context.part<kept::Watched>(), down.configId, player))
        throw Refusal{errors::LineupIncomplete};
}

void substitutePlayers(RequestContext& context, const wire::SubstituteReqMsg& request, wire::SubstituteRspMsg& answer) {
    auto& watched = context.part<kept::Watched>();
    if (!watched.has_battle_id()) throw Refusal{errors::MatchIsOver};
    const int count = request.up_player_ids_size();
    // The request is refused as a whole: with 2 of 3 changes used, say, asking for 2 more makes
    // none.
    if (count != request.down_player_ids_size() || watched.substitutions() + count > maxSubstitutions)
        throw Refusal{errors::LineupIncomplete};
    Battles& battles = context.game.battles;
    // Must be read before the loop, which alters the stored match.
    const TeamResult before = battles.homeFigures(watched.battle_id());
    for (int i = 0; i < count; ++i) substitute(context, request.up_player_ids(i), request.down_player_ids(i));
    Season(context.game)
        .recount(watched.battle_id(), context.account.id, before, battles.homeFigures(watched.battle_id()));
    watched.set_substitutions(watched.substitutions() + count);
    answer.set_left_time(maxSubstitutions - watched.substitutions());
}

// Accepts new tactics for the second half, but doesn't change the match: the client has already loaded its record, and
// a replay must show the same.
void changeTactics(RequestContext& context, const wire::ChallengeTacticsReqMsg& request) {
    const auto& watched = context.part<kept::Watched>();
    if (!watched.has_battle_id()) throw Refusal{errors::MatchIsOver};
    const auto& own = context.part<wire::EnterGameRspMsg>().tactics_info();
    if (!rt::contains(own, request.tacitcs_id(), &wire::TacticsInfo::id)) throw Refusal{errors::NotReachedYet};
}

// During a match, changes the form of one random player; after it, of all players.
void changeForms(RequestContext& context, const wire::UpdatePlayerStatusReqMsg& request,
                 wire::UpdatePlayerStatusRspMsg& answer) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    const bool over = request.type() == 1;
    if (over) context.part<kept::Watched>().Clear();
    const auto& eleven = state.lineup().players();
    // Also keeps the modulo below from dividing by 0.
    if (eleven.empty()) return;
    const int one = int(context.game.random() % std::uint32_t(eleven.size()));
    // After the match this runs over the whole lineup, otherwise from one to one + 1, a single
    // player.
    for (int i = over ? 0 : one; i < (over ? eleven.size() : one + 1); ++i) {
        wire::Player* player = findPlayer(state, eleven[i]);
        if (!player) continue;
        player->set_status(nextForm(player->status(), context.game.random));
        wire::PlayerStatus& entry = *answer.add_players();
        entry.set_player_uuid(player->id());
        entry.set_status(player->status());
    }
}

const Feature match([](HandlerRegistry& on) {
    on.request(watchMatch);
    on.request(substitutePlayers);
    on.request(changeTactics);
    on.request(changeForms);
});

}  // namespace
}  // namespace korvale::server
