#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A function of the game, its position in the menu and its unlock conditions.
struct ModuleOpenVo {
    std::string id;        // "XT00504"
    std::string moduleId;  // its group in the main menu
    std::int32_t tabId = 0;
    std::string desc;                 // name of the function
    std::int32_t level = 0;           // required manager level
    std::int32_t copyId = 0;          // career club that the player must have beaten; 0: none
    std::vector<std::int32_t> weeks;  // weekdays on which it is available, 0 = Sunday

    static void fields(auto field) {
        field("id", &ModuleOpenVo::id);
        field("moduleId", &ModuleOpenVo::moduleId);
        field("tabId", &ModuleOpenVo::tabId);
        field("desc", &ModuleOpenVo::desc);
        field("level", &ModuleOpenVo::level);
        field("copyId", &ModuleOpenVo::copyId);
        field("weeks", &ModuleOpenVo::weeks);
    }
};

// The three functions that the level-up pop-up shows at a level.
struct LevelTipVo {
    std::int32_t level = 0;
    std::string moduleId0, moduleId1, moduleId2;

    std::array<std::string, 3> moduleIds() const { return {moduleId0, moduleId1, moduleId2}; }

    static void fields(auto field) {
        field("level", &LevelTipVo::level);
        field("moduleId0", &LevelTipVo::moduleId0);
        field("moduleId1", &LevelTipVo::moduleId1);
        field("moduleId2", &LevelTipVo::moduleId2);
    }
};

// The functions of the game and their unlock conditions.
class ModuleOpenConfig : public TableManager<ModuleOpenConfig> {
public:
    void loadTable(const XmlElement& root);
    void loadLevelTips(const XmlElement& root);

    const Table<std::string, ModuleOpenVo>& functions() const { return functions_; }
    const ModuleOpenVo* getOpenRecord(std::string_view functionId) const { return functions_.find(functionId); }
    std::int32_t getOpenLevel(std::string_view functionId) const;  // 0 for a function without a row
    std::int32_t getMinOpenLevel(std::initializer_list<std::string_view> functionIds) const;  // -1 for an empty list

    const LevelTipVo* getLevelTip(std::int32_t level) const { return tips_.find(level); }
    std::array<std::string, 3> getLevelTipIds(std::int32_t level) const;  // throws for a level without a tip

    static std::string getFunctionIcon(std::string_view functionId);  // asset name; empty if it has none
    static bool hasOpenGuide(std::string_view functionId);            // whether a guide starts after it is unlocked

private:
    Table<std::string, ModuleOpenVo> functions_;
    Table<std::int32_t, LevelTipVo> tips_;
};

}  // namespace korvale
