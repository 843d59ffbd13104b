/*
 * Checks and stores the line-ups that a manager sends, and raises formations for a price. The same
 * request serves the normal and the super league line-up, and the command id tells them apart.
 * save runs check before it writes to either, so a refused line-up leaves the stored one as it
 * was. fill then copies the ids of starters and bench.
 */
#include "data/tables/squad/FormationLayout.h"
#include "protocol/CommandIds.h"
#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>
#include <set>

// Saving the line-up or the separate one for the super league, and upgrading formations.
namespace korvale::server {
namespace {

// Refuses duplicate players, and players in slots of another position.
void check(RequestContext& context, const wire::FormationPlayerReqMsg& lineup) {
    Inventory own(context);
    const auto* slots = FormationLayout::getPositions(lineup.formation_id());
    // The number of starters must match the slots exactly, which also lets the loop below index
    // both lists together.
    if (!slots || std::size_t(lineup.player_ids_size()) != slots->size()) throw Refusal{errors::LineupIncomplete};
    if (lineup.fetter_player_ids_size() > FetterConfig::instance().getBenchOpenCount(own.level()))
        throw Refusal{errors::LineupIncomplete};
    // Holds srcids and not the ids of single players, and is shared by starters and bench. Two
    // copies of one footballer are therefore refused even if one of them sits on the bench.
    std::set<std::int32_t> footballers;
    const auto place = [&](const std::string& id, std::int32_t pos) {
        const wire::Player* player = findPlayer(context.part<wire::EnterGameRspMsg>(), id);
        const auto* info = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
        if (!info) throw Refusal{errors::NoSuchPlayer};
        // Position 0 stands for the bench, where anyone may sit. The position is tested first, so
        // a misplaced player is never entered in the set.
        if ((pos && info->pos != pos) || !footballers.insert(player->srcid()).second)
            throw Refusal{errors::LineupIncomplete};
    };
    for (std::size_t i = 0; i < slots->size(); ++i) place(lineup.player_ids(int(i)).player_id(), (*slots)[i]);
    for (const std::string& id : lineup.fetter_player_ids()) place(id, 0);
}

wire::FormInfo* findFormation(wire::EnterGameRspMsg& state, std::int32_t id) {
    const auto form = std::ranges::find(*state.mutable_format(), id, &wire::FormInfo::id);
    return form == state.mutable_format()->end() ? nullptr : &*form;
}

void fill(const wire::FormationPlayerReqMsg& request, auto& players, auto& bench) {
    // Without this, the new players would be added behind the old ones; the bench is replaced as a
    // whole.
    players.Clear();
    for (const auto& entry : request.player_ids()) *players.Add() = entry.player_id();
    bench = request.fetter_player_ids();
}

void saveForLeague(RequestContext& context, const wire::FormationPlayerReqMsg& request) {
    const wire::TacticsInfo& tactics = Inventory(context).tactics(request.tactics_id());
    auto& lineup = context.part<wire::GetSuperLeagueFormationInfoRspMsg>();
    lineup.set_formation_id(request.formation_id());
    lineup.set_tactics_id(tactics.id());
    // The level is stored as a number, so it stays as it was on saving until the line-up is saved
    // again.
    lineup.set_tactics_level(tactics.lv());
    fill(request, *lineup.mutable_online_player(), *lineup.mutable_substitution_player());
}

void save(RequestContext& context, const wire::FormationPlayerReqMsg& request) {
    check(context, request);
    if (context.id == RequestCmd::SUPER_LEAGUE_FORMATION_PLAYERS_REQ) return saveForLeague(context, request);
    wire::Result_Lineup& lineup = *context.part<wire::EnterGameRspMsg>().mutable_lineup();
    lineup.set_form_id(request.formation_id());
    fill(request, *lineup.mutable_players(), *lineup.mutable_substitution_players());
}

void raiseFormation(RequestContext& context, const wire::FormationUpReqMsg& request) {
    wire::FormInfo* form = findFormation(context.part<wire::EnterGameRspMsg>(), request.formation_id());
    if (!form) throw Refusal{errors::NoSuchThing};
    // Prices are looked up by the level to be reached: a formation at level 3 asks for the price
    // of 4. No price means there is no such level.
    const auto* price = FormationConfig::instance().getUpConsume(form->lv() + 1);
    if (!price) throw Refusal{errors::AtTheTop};
    // Comes before the raise, so that a payment that throws leaves the level alone.
    Inventory(context).pay(*price);
    form->set_lv(form->lv() + 1);
}

const Feature lineup([](HandlerRegistry& on) {
    on.request(save);
    on.request(raiseFormation);
});

}  // namespace
}  // namespace korvale::server
