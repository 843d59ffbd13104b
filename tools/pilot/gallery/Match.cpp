#include "data/device/SWFBytesLoader.h"
#include "data/device/SoundManager.h"
#include "data/tables/PlayerConfig.h"
#include "modules/match/MatchGame.h"
#include "tests/modules/match/SampleMatch.h"
#include "tools/pilot/gallery/Gallery.h"

namespace korvale::pilot {

void showMatch(Sheet& sheet) {
    const std::filesystem::path folder = "/tmp/scene-match";
    std::filesystem::create_directories(folder);
    std::vector<MatchPlayerId> home, away;
    int i = 0;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players()) {
        const std::int32_t id = player.configId;
        if (player.pos < 1 || player.icon.empty()) continue;
        ++i;
        if (i > 40 && i <= 51) home.push_back({id, 0});
        if (i > 60 && i <= 71) away.push_back({id, 0});
    }
    const auto course = SampleMatch::write(
        folder, {{1, side::Home, -1, 240}, {1, side::Away, 0, 150}, {2, side::Away, -1, 240}, {2, side::Home, 0, 150}});
    auto match = MatchReplayBuilder::buildFromBattle(
        MatchTeamFactory::createTeam(side::Home, 442, "曙光竞技", "imgAssets/userIcon/big3.png", home, {}),
        MatchTeamFactory::createTeam(side::Away, 442, "北岸联", "imgAssets/userIcon/big5.png", away, {}), course);
    sheet.keep(std::make_shared<SWFBytesLoader>());
    sheet.keep(std::make_shared<SoundManager>());
    sheet.keep(std::make_shared<MatchGame>(std::move(match)));
}

}  // namespace korvale::pilot
