#include "data/user/OpenFunctions.h"

#include "data/Functions.h"
#include "data/league/CopyData.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/GuideFlags.h"
#include "data/user/ServerClock.h"
#include "data/user/UserData.h"

#include <algorithm>

namespace korvale {

bool isFunctionOpen(std::string_view functionId) {
    const ModuleOpenVo* function = ModuleOpenConfig::instance().getOpenRecord(functionId);
    if (!function) return true;
    if (UserData::instance().userInfo.lv() < function->level) return false;
    if (function->weeks.size() < 7 &&
        std::ranges::find(function->weeks, ServerClock::dayUTC()) == function->weeks.end())
        return false;
    const std::int32_t beaten = CopyData::instance().highestStarredClubId();
    if (function->copyId > 0 && beaten < function->copyId) return false;
    // The journey is opened by its guide, which starts before the next club. Players who have beaten that club without
    // the guide get it, too.
    return functionId != functions::journey || GuideFlags::instance().isFlagSet(guides::journey) ||
           beaten > function->copyId;
}

std::string getOpenedAtLevel(std::int32_t level) {
    const ModuleOpenConfig& functions = ModuleOpenConfig::instance();
    if (const LevelTipVo* tip = functions.getLevelTip(level))
        for (const std::string& id : tip->moduleIds())
            if (functions.getOpenRecord(id) && functions.getOpenLevel(id) == level && isFunctionOpen(id)) return id;
    return "";
}

}  // namespace korvale
