#pragma once

#include "data/squad/PlayerInfo.h"
#include "ui/module/ModuleIds.h"
#include "ui/util/SystemOpenUtil.h"

#include <cstdint>
#include <string>
#include <utility>

namespace korvale {

// Opens the line-up screen on a tab, with a selected player:
//
//     ModuleManager::instance().open(LineupTab::module, {LineupTab::Players, player});
struct LineupTab {
    static constexpr ModuleId<LineupTab> module{ModuleIds::LineupModule.name};
    enum Tab : std::int32_t { Eleven, Formations, Players };

    LineupTab(std::int32_t tab = Eleven, PlayerPtr player = {}, bool superLeague = false)
        : tab(tab), player(std::move(player)), superLeague(superLeague) {}
    LineupTab(const SystemOpenData& function) : tab(function.tab), child(function.child) {}

    std::int32_t tab;
    PlayerPtr player;
    std::string child;         // see SystemOpenData
    bool superLeague = false;  // shows the attributes in that line-up, and locks the other tabs
};

}  // namespace korvale
