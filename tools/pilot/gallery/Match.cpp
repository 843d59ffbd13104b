#include "data/device/SWFBytesLoader.h"
#include "data/device/SoundManager.h"
#include "data/tables/PlayerConfig.h"
#include "modules/match/MatchGame.h"
#include "runtime/system/Application.h"
#include "server/match/Files.h"
#include "tools/pilot/gallery/Gallery.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace korvale::pilot {

namespace {

// A match of the stand-in server's, its files in a folder.
nlohmann::json writeCourse(const server::match::Record& record, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    nlohmann::json course{{"baseUrl", folder.string()},
                          {"firstHalfFrame", record.frameCount(0)},
                          {"secondHalfFrame", record.frameCount(1)}};
    int number = 0;
    for (const server::match::Segment& segment : record.segments) {
        const server::match::Teams& teams = record.terms.halves[std::size_t(segment.stretch.half)];
        const std::string name = fmt::format("{}.bin", ++number);
        const auto file = server::match::segmentFile(segment, teams);
        std::ofstream(folder / name, std::ios::binary)
            .write(reinterpret_cast<const char*>(file.data()), std::streamsize(file.size()));
        course[segment.stretch.half == 0 ? "firstHalf" : "secondHalf"].push_back(
            name + "@@@" + server::match::statisticsText(segment, teams));
    }
    return course;
}

MatchTeamData eleven(int side, std::int32_t formation, const char* name, const char* badge, std::size_t from) {
    std::vector<MatchPlayerId> men;
    for (const PlayerConfigInfo* player : PlayerConfig::instance().getOpenPlayers())
        if (from > 0 ? --from, false : men.size() < 11) men.push_back({player->configId, 0});
    return MatchTeamFactory::createTeam(side, formation, name, badge, men, {});
}

}  // namespace

void showMatch(Sheet& sheet) {
    const server::match::Teams teams{{{.formation = 433, .strength = 1.3}, {.formation = 442}}};
    const auto record = server::match::play({.seed = 7, .halves = {teams, teams}});
    auto match = MatchReplayBuilder::buildFromBattle(eleven(side::Home, 433, "曙光竞技", "imgAssets/club/101.png", 0),
                                                     eleven(side::Away, 442, "北岸联", "imgAssets/club/102.png", 11),
                                                     writeCourse(record, rt::application().storage().root() / "match"));
    sheet.keep(std::make_shared<SWFBytesLoader>());
    sheet.keep(std::make_shared<SoundManager>());
    // When it is over, the page is empty.
    const auto game = std::make_shared<std::unique_ptr<MatchGame>>(std::make_unique<MatchGame>(std::move(match)));
    (*game)->complete.connect([game = game.get()] { rt::frames().post([game] { game->reset(); }); });
    sheet.keep(game);
}

}  // namespace korvale::pilot
