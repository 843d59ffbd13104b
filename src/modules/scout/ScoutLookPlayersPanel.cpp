/*
 * Ranks the open players for the preview and shows them in a list with one tab for each position.
 * The ranking is computed once, when the panel is constructed, from the lineup of that moment;
 * changing the tab just swaps the list's data.
 */
#include "modules/scout/ScoutLookPlayersPanel.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace korvale {

ScoutPreview scoutPreview(const LineupInfo& lineup) {
    std::vector<std::pair<std::pair<bool, std::int32_t>, const PlayerConfigInfo*>> rated;
    for (const PlayerConfigInfo* player : PlayerConfig::instance().getOpenPlayers())
        rated.push_back(
            {{player->famous != 0, FightCapacityUtil::playerFightPower(PlayerInfo(player->configId), lineup)}, player});
    // Compares the title first and the power second, both descending, so a titled player of power
    // 10 precedes an untitled one of power 90. Equal entries keep the table's order.
    std::ranges::stable_sort(rated, std::greater{}, [](const auto& entry) { return entry.first; });
    ScoutPreview preview;
    for (const auto& [rank, player] : rated)
        if (player->pos >= 1 && player->pos <= std::ssize(preview))
            preview[std::size_t(player->pos) - 1].push_back(player);
    return preview;
}

ScoutLookPlayersPanel::ScoutLookPlayersPanel()
    : PopUpPanel("assets.ScoutLookPlayersPanel"),
      players_(scoutPreview(FormationData::instance().lineup())),
      list_(clip("mcContent"), {.colNum = 5, .padding = 3, .selectable = false},
            [](ItemCell& cell, const PlayerConfigInfo* player) {
                CellLook look = playerLook(*player);
                if (player->isNew) look.mark = CellMark::New;
                cell.show(look);
            }) {
    exit_.clicked.connect(scope_, [this] { close(); });
    tabs_.changed.connect(scope_, [this](int tab) { list_.setData(players_.at(std::size_t(tab))); });
}

}  // namespace korvale
