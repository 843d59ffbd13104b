/*
 * Plays a match between two made-up teams, turns the record into a replay and runs that in a
 * MatchGame until it completes. The sheet keeps the game and the two services created before it.
 */
#include "data/device/SWFBytesLoader.h"
#include "data/device/SoundManager.h"
#include "data/tables/squad/PlayerConfig.h"
#include "modules/match/MatchGame.h"
#include "runtime/system/Application.h"
#include "server/match/Export.h"
#include "tools/pilot/gallery/Gallery.h"

#include <filesystem>

namespace korvale::pilot {
namespace {

// Skips the first `from` open players and takes the next eleven, or fewer if the list ends. With 0
// and 11 the two teams share no list entry.
MatchTeamData eleven(int side, std::int32_t formation, const char* name, const char* badge, std::size_t from) {
    std::vector<MatchPlayerId> men;
    for (const PlayerConfigInfo* player : PlayerConfig::instance().getOpenPlayers())
        if (from > 0 ? --from, false : men.size() < 11) men.push_back({player->configId, 0});
    return MatchTeamFactory::createTeam(side, formation, name, badge, men, {});
}

}  // namespace

void showMatch(Sheet& sheet) {
    // The formations here have to agree with those given to eleven() below.
    const server::match::Teams teams{{{.formation = 433, .strength = 1.3}, {.formation = 442}}};
    const auto record = server::match::play({.seed = 7, .teams = teams});
    const std::filesystem::path folder = rt::application().storage().root() / "match";
    auto match = MatchReplayBuilder::buildFromBattle(eleven(side::Home, 433, "曙光竞技", "imgAssets/club/101.png", 0),
                                                     eleven(side::Away, 442, "北岸联", "imgAssets/club/102.png", 11),
                                                     server::match::exportCourse(record, folder, folder.string()));
    sheet.keep(std::make_shared<SWFBytesLoader>());
    sheet.keep(std::make_shared<SoundManager>());
    // The page is empty after the match.
    const auto game = std::make_shared<std::unique_ptr<MatchGame>>(std::make_unique<MatchGame>(std::move(match)));
    (*game)->complete.connect([game = game.get()] { rt::frames().post([game] { game->reset(); }); });
    // The handler holds a raw pointer to the slot kept here. It posts the reset because the match
    // owns the signal that is being emitted and must not be destroyed during it.
    sheet.keep(game);
}

}  // namespace korvale::pilot
