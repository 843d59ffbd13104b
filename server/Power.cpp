#include "data/squad/PlayerMessages.h"
#include "server/Belongings.h"

// Fighting power by the client's own rules, so that a screen never shows another figure than the server plays with.
namespace korvale::server {

std::int32_t powerOf(wire::EnterGameRspMsg& state) {
    const BagData bags(state);  // the rules look up medals and gear there
    LineupInfo lineup(LineupInfo::Kind::Main);
    lineup.formID = state.lineup().form_id();
    for (const wire::FormInfo& formation : state.format())
        if (formation.id() == lineup.formID) lineup.formLv = readLevel(formation.lv());
    lineup.tacticsId = state.tactics_id();
    for (const wire::TacticsInfo& own : state.tactics_info())
        (*lineup.tactics)[own.id()] = {readLevel(own.lv()), own.mastery()};

    const auto player = [&](const std::string& id) -> PlayerPtr {
        const wire::Player* own = findPlayer(state, id);
        return own ? readPlayer<OwnGear>(*own) : nullptr;
    };
    for (int slot = 0; slot < std::min(state.lineup().players_size(), int(lineup.players.size())); ++slot)
        lineup.players[std::size_t(slot)] = player(state.lineup().players(slot));
    for (const std::string& id : state.lineup().substitution_players())
        if (PlayerPtr substitute = player(id)) lineup.benchPlayers.push_back(std::move(substitute));
    return lineup.fightPower();
}

}  // namespace korvale::server
