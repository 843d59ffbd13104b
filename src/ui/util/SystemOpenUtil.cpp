#include "ui/util/SystemOpenUtil.h"

#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/OpenFunctions.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>
#include <array>

namespace korvale {

namespace {

constexpr std::string_view mainScreen = "MainModule";

// The screen of a function. A function opens that of its group, or else its own; some screens can show one alone.
struct Screen {
    std::string_view systemId, module;
    bool group, own, alone;
};
constexpr Screen screens[] = {
    {"XT00100", "LineupModule", true, false, false},
    {"XT00104", "LineupUpgradeModule", false, false, true},
    {"XT00110", "LineupModule", false, false, true},
    {"XT00200", "BagModule", true, false, true},
    {"XT00300", "StoreModule", true, false, true},
    {"XT00400", "CopyModule", true, false, true},
    {"XT00500", "PVPModule", true, false, true},
    {"XT00600", "ScoutModule", true, false, true},
    {"XT00601", "ScoutStoreModule", false, true, true},
    {"XT00700", "UnionModule", true, false, true},
    {"XT00801", "MailModule", false, true, true},
    {"XT00803", "SettingModule", false, true, true},
    {"XT00804", "FriendModule", false, true, true},
    {"XT00805", "DailySignModule", false, true, true},
    {"XT00806", "DailyRankModule", false, true, true},
    {"XT00807", "SevenDayModule", false, true, true},
    {"XT00900", "RechargeModule", false, true, true},
    {"XT00901", "VIPModule", false, true, true},
    {"XT01000", "ActivityModule", true, false, true},
    {"XT01200", "TaskModule", true, false, true},
    {"XT01301", "RecoveryModule", false, true, true},
    {"XT01400", "MessageModule", true, false, true},
    {"XT01501", "QuickBuyEuroModule", false, true, true},
    {"XT01502", "QuickBuyEnergyModule", false, true, true},
    {"XT01503", "QuickBuyStaminaModule", false, true, true},
    {"XT01600", "SuperLeague", true, false, true},
    {"XT01604", "SuperLeagueTransfeModule", false, true, true},
    {"XT01700", "GetherModule", true, false, true},
    {"XT01801", "LineupModule", true, true, false},
    {"XT01901", "AFCModule", true, true, false},
};

// The screens that open over the current one.
constexpr std::array<std::string_view, 4> overlays{"QuickBuyEuroModule", "QuickBuyEnergyModule",
                                                   "QuickBuyStaminaModule", "MessageModule"};

std::string_view find(std::string_view systemId, bool Screen::*list) {
    const auto at = std::ranges::find_if(screens, [&](auto& s) { return s.*list && s.systemId == systemId; });
    return at == std::end(screens) ? std::string_view() : at->module;
}

const ModuleOpenVo* recordOf(std::string_view systemId) {
    return ModuleOpenConfig::instance().getOpenRecord(systemId);
}

std::string nameOf(const ModuleOpenVo* record) {
    return record ? record->desc : "";
}

bool refuses(std::string_view systemId) {
    if (isFunctionOpen(systemId)) return false;
    SimpleTips::showTips(nameOf(recordOf(systemId)) + "尚未开启!");
    return true;
}

}  // namespace

std::string_view SystemOpenUtil::moduleIdOf(std::string_view systemId) {
    const ModuleOpenVo* record = recordOf(systemId);
    const std::string_view module = find(record ? record->moduleId : systemId, &Screen::group);
    return module.empty() ? find(systemId, &Screen::own) : module;
}

std::string_view SystemOpenUtil::childModuleId(std::string_view systemId) {
    return find(systemId, &Screen::alone);
}

void SystemOpenUtil::backToMain() {
    ModuleManager::instance().switchTo(mainScreen);
}

void SystemOpenUtil::switchModule(std::string_view systemId) {
    const std::string_view module = moduleIdOf(systemId);
    if (refuses(systemId) || module.empty()) return;
    const ModuleOpenVo* record = recordOf(systemId);
    ModuleManager::instance().switchWith(module,
                                         record ? std::any(SystemOpenData{record->tabId, record->id}) : std::any());
}

bool SystemOpenUtil::openModule(std::string_view systemId, std::string_view currentModuleId) {
    const std::string_view module = moduleIdOf(systemId);
    if (refuses(systemId) || module.empty()) return false;
    const ModuleOpenVo* record = recordOf(systemId);
    if (module == currentModuleId) {
        SimpleTips::showTips("已打开" + nameOf(record));
        return false;
    }
    ModuleManager& modules = ModuleManager::instance();
    if (!modules.isBuilt(module)) {
        modules.open(module);  // says so, and nothing closes for it
        return false;
    }
    const std::any data = record ? std::any(SystemOpenData{record->tabId, {}}) : std::any();
    const bool over = std::ranges::find(overlays, module) != overlays.end();
    if (over || currentModuleId.empty())
        modules.openWith(module, data, currentModuleId.empty() ? mainScreen : currentModuleId);
    else
        modules.leaveWith(currentModuleId, module, data);
    return true;
}

}  // namespace korvale
