/*
 * Finds the screen of a function by its system id and opens it. moduleIdOf() searches a fixed
 * table, first by the group in the function's record, then by the function itself. switchModule()
 * and openModule() both stop with a message if the function is locked, and hand the record's tab
 * and id to the module manager. openModule() also considers the current screen: it opens over it
 * or replaces it, and returns whether it did so.
 */
#include "ui/util/SystemOpenUtil.h"

#include "data/Functions.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/OpenFunctions.h"
#include "runtime/base/Contains.h"
#include "ui/module/ModuleManager.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

// The screen of a function. `group`: used for all functions of its group; `own`: used for this one; `alone`: can show
// only this one.
struct Screen {
    std::string_view systemId, module;
    bool group, own, alone;
};
// A row counts only in the lists whose flag is set. One module may stand in several rows, as
// LineupModule does, and one row in several lists. Within a list the first row with the id is
// used.
constexpr Screen screens[] = {
    {functions::groups::lineup, ModuleIds::LineupModule, true, false, false},
    {functions::formationTraining, ModuleIds::LineupUpgradeModule, false, false, true},
    {functions::formations, ModuleIds::LineupModule, false, false, true},
    {functions::groups::bag, ModuleIds::BagModule, true, false, true},
    {functions::groups::stores, ModuleIds::StoreModule, true, false, true},
    {functions::groups::copies, ModuleIds::CopyModule, true, false, true},
    {functions::groups::versus, ModuleIds::PVPModule, true, false, true},
    {functions::scouts, ModuleIds::ScoutModule, true, false, true},
    {functions::scoutStore, ModuleIds::ScoutStoreModule, false, true, true},
    {functions::groups::club, ModuleIds::UnionModule, true, false, true},
    {functions::mail, ModuleIds::MailModule, false, true, true},
    {functions::settings, ModuleIds::SettingModule, false, true, true},
    {functions::friends, ModuleIds::FriendModule, false, true, true},
    {functions::dailySign, ModuleIds::DailySignModule, false, true, true},
    {functions::dailyRank, ModuleIds::DailyRankModule, false, true, true},
    {functions::sevenDays, ModuleIds::SevenDayModule, false, true, true},
    {functions::recharge, ModuleIds::RechargeModule, false, true, true},
    {functions::vip, ModuleIds::VIPModule, false, true, true},
    {functions::groups::activities, ModuleIds::ActivityModule, true, false, true},
    {functions::groups::tasks, ModuleIds::TaskModule, true, false, true},
    {functions::recycling, ModuleIds::RecoveryModule, false, true, true},
    {functions::chat, ModuleIds::MessageModule, true, false, true},
    {functions::buyEuro, ModuleIds::QuickBuyEuroModule, false, true, true},
    {functions::buyEnergy, ModuleIds::QuickBuyEnergyModule, false, true, true},
    {functions::buyStamina, ModuleIds::QuickBuyStaminaModule, false, true, true},
    {functions::superLeague, ModuleIds::SuperLeagueModule, true, false, true},
    {functions::transfers, ModuleIds::SuperLeagueTransfeModule, false, true, true},
    {functions::groups::collection, ModuleIds::GetherModule, true, false, true},
    {functions::strengthening, ModuleIds::LineupModule, true, true, false},
    {functions::journey, ModuleIds::AFCModule, true, true, false},
};

// The screens that open over the current one.
constexpr std::array<std::string_view, 4> overlays{ModuleIds::QuickBuyEuroModule, ModuleIds::QuickBuyEnergyModule,
                                                   ModuleIds::QuickBuyStaminaModule, ModuleIds::MessageModule};

// `list` selects the flag to search by, so one function serves all three lists. The result is
// empty if no row has both the id and the flag.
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

// Tells the player that a locked function isn't open yet, and returns true if the caller has to
// stop. Without a record the message has no name in front.
bool refusesLocked(std::string_view systemId) {
    if (isFunctionOpen(systemId)) return false;
    SimpleTips::showTips(nameOf(recordOf(systemId)) + "尚未开启!");
    return true;
}

}  // namespace

std::string_view SystemOpenUtil::moduleIdOf(std::string_view systemId) {
    const ModuleOpenVo* record = recordOf(systemId);
    // The record's `moduleId` is looked up as a system id among the group rows. Without a record
    // the function's own id takes its place: mail has no group row, so the next line finds
    // MailModule by its `own` flag.
    const std::string_view module = find(record ? record->moduleId : systemId, &Screen::group);
    return module.empty() ? find(systemId, &Screen::own) : module;
}

std::string_view SystemOpenUtil::childModuleId(std::string_view systemId) {
    // Reads a different list than moduleIdOf(), so the answers can differ: `formations` has a row
    // only here, while `strengthening` has none here.
    return find(systemId, &Screen::alone);
}

void SystemOpenUtil::backToMain() {
    ModuleManager::instance().switchTo(ModuleIds::MainModule);
}

void SystemOpenUtil::switchModule(std::string_view systemId) {
    const std::string_view module = moduleIdOf(systemId);
    // The lock is checked first, so a locked function gives its message even if it has no screen.
    // An open function without a screen is ignored silently.
    if (refusesLocked(systemId) || module.empty()) return;
    const ModuleOpenVo* record = recordOf(systemId);
    ModuleManager::instance().switchWith(module,
                                         record ? std::any(SystemOpenData{record->tabId, record->id}) : std::any());
}

bool SystemOpenUtil::openModule(std::string_view systemId, std::string_view currentModuleId) {
    const std::string_view module = moduleIdOf(systemId);
    if (refusesLocked(systemId) || module.empty()) return false;
    const ModuleOpenVo* record = recordOf(systemId);
    // Modules are compared, not functions. A function whose module is already the current one only
    // gets the message, even if its record names another tab.
    if (module == currentModuleId) {
        SimpleTips::showTips("已打开" + nameOf(record));
        return false;
    }
    ModuleManager& modules = ModuleManager::instance();
    // Comes before the data is prepared, since a module that isn't built doesn't get any. The
    // result false tells the caller that its screen is still there.
    if (!modules.isBuilt(module)) {
        modules.open(module);  // only shows a message, and the current screen stays
        return false;
    }
    const std::any data = record ? std::any(SystemOpenData{record->tabId, record->id}) : std::any();
    // Decides what happens to the current screen. From the store, MessageModule is opened with the
    // store named as the current module, while MailModule goes through leaveWith(), which is told
    // to leave the store. If no current module is given there is nothing to leave, and MainModule
    // is named instead.
    const bool over = rt::contains(overlays, module);
    if (over || currentModuleId.empty())
        modules.openWith(module, data, currentModuleId.empty() ? ModuleIds::MainModule : currentModuleId);
    else
        modules.leaveWith(currentModuleId, module, data);
    return true;
}

}  // namespace korvale
