/*
 * Finds the open full screens by walking the module layer from top to bottom and looking up each
 * child's name as a module id. The first hit is the screen in sight; the rest are the covered
 * ones.
 */
#include "ui/module/ScreenInSight.h"

#include "engine/LayerManager.h"
#include "ui/module/FullScreenModuleControl.h"

#include <ranges>
#include <utility>

namespace korvale {
namespace {

// Returns the open full screens, topmost first. Their layer also contains bars and other objects.
auto openScreens() {
    const rt::Container& all = LayerManager::instance().getLayerByName(layer::modules);
    return all.children() | std::views::reverse | std::views::transform([](const auto& skin) {
               // Whatever isn't a full screen becomes null in the cast, and the filter below drops
               // it.
               const IModule* module = ModuleManager::instance().getModule(skin->name());
               return std::pair(skin.get(), dynamic_cast<const FullScreenModuleControl*>(module));
           }) |
           std::views::filter([](const auto& screen) { return screen.second != nullptr; });
}

}  // namespace

const FullScreenModuleControl* screenInSight() {
    for (const auto& [skin, screen] : openScreens()) return screen;
    return nullptr;
}

void hideCoveredScreens() {
    bool covered = false;
    // exchange() returns false for the topmost screen only, which also makes it visible again if
    // an earlier call has hidden it.
    for (const auto& [skin, screen] : openScreens()) skin->setVisible(!std::exchange(covered, true));
}

}  // namespace korvale
