#include "ui/module/ScreenInSight.h"

#include "engine/LayerManager.h"
#include "ui/module/FullScreenModuleControl.h"

#include <ranges>
#include <utility>

namespace korvale {
namespace {

// The full screens that stand, topmost first. Bars and other parts of the layer are no screens.
auto standingScreens() {
    const rt::Container& all = LayerManager::instance().getLayerByName(layer::modules);
    return all.children() | std::views::reverse | std::views::transform([](const auto& skin) {
               const IModule* module = ModuleManager::instance().getModule(skin->name());
               return std::pair(skin.get(), dynamic_cast<const FullScreenModuleControl*>(module));
           }) |
           std::views::filter([](const auto& screen) { return screen.second != nullptr; });
}

}  // namespace

const FullScreenModuleControl* screenInSight() {
    for (const auto& [skin, screen] : standingScreens()) return screen;
    return nullptr;
}

void hideCoveredScreens() {
    bool covered = false;
    for (const auto& [skin, screen] : standingScreens()) skin->setVisible(!std::exchange(covered, true));
}

}  // namespace korvale
