/*
 * Keeps one Place for each requested screen id and takes it from the request to a visible module.
 * openWith() stores the data and loads the bundle, create() builds the module with its registered
 * factory, and the next frame shows it; later calls reuse the module. switchWith() and leaveWith()
 * go through whenReady(), which builds the next module before the current screens are closed.
 * Ending a scope cancels what is pending in it: loadingScope belongs to one screen, switching_ to
 * the latest switch.
 */
#include "ui/module/ModuleManager.h"

#include "data/device/SWFBytesLoader.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/Frames.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Log.h"
#include "runtime/skin/Library.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopLayerManager.h"

#include <algorithm>
#include <array>
#include <utility>

namespace korvale {
namespace {

constexpr const char* bundleFailed = "资源加载失败，请重试";

// Throws if the entry class isn't registered, because at() does. ensureCreated() turns exceptions
// into a message.
std::unique_ptr<IModule> make(const ModuleConfigInfo& config) {
    const auto skin = rt::library().create(config.skinPath);
    skin->setName(config.id);
    return ModuleManager::classes().at(config.enterClass)({config.id, skin});
}

}  // namespace

// The map is a local static because ModuleClass objects fill it during static initialization,
// whose order across source files isn't fixed. The first call creates it.
std::map<std::string, ModuleManager::Make, std::less<>>& ModuleManager::classes() {
    static std::map<std::string, Make, std::less<>> all;
    return all;
}

void ModuleManager::openWith(std::string_view id, const std::any& data, std::string_view returnModule, bool returning) {
    // The callbacks below keep this reference. It stays valid because map nodes don't move and no
    // method erases an entry.
    Place& place = places_[std::string(id)];
    place.opened = true;
    if (place.module) {
        place.module->setData(data);
        // An empty name leaves the return module that was set earlier.
        if (!returnModule.empty()) place.module->setReturnModule(std::string(returnModule));
        return show(*place.module, returning);
    }
    place.data = data;
    if (!returnModule.empty()) place.returnModule = returnModule;
    // A second request during loading only replaces the stored data. If a screen is opened with A
    // and then with B, its bundle is loaded once and create() passes on B.
    if (std::exchange(place.loading, true)) return;

    const ModuleConfigInfo* config = GameConfigManager::instance().module(id);
    if (!config) return fail(place, "no such module: " + std::string(id));
    if (!isBuilt(id)) return fail(place, config->enterClass + " isn't built");
    if (config->sourceSwf.empty()) return create(config->id, place);
    SWFBytesLoader::instance().load(place.loadingScope, config->sourceSwf, [=, this, &place](const std::string& error) {
        if (error.empty()) return create(config->id, place);
        fail(place, config->id + ": " + error, bundleFailed);
    });
}

// Handles screens that can't be opened, e.g. because their class or skin doesn't exist yet. Reopens the screen that the
// user has left for it.
void ModuleManager::fail(Place& place, const std::string& why, const std::string& message) {
    rt::logWarning("{}", why);
    place.opened = place.loading = false;
    tip.emit(message);
    // Taken out of the place so that a later attempt doesn't inherit it. Example: if MailModule
    // was opened with BagModule as its return module and fails, BagModule is opened again with
    // `returning` set, unless it is still shown.
    const std::string back = std::exchange(place.returnModule, "");
    const IModule* left = getModule(back);
    if (!back.empty() && !(left && left->isShown())) open(back, "", true);
}

// Builds the module at most once. The id must be in the configuration, since the result of the
// lookup is dereferenced unchecked.
bool ModuleManager::ensureCreated(const std::string& id, Place& place) {
    if (!place.module) try {
            place.module = make(*GameConfigManager::instance().module(id));
        } catch (const std::exception& e) {
            fail(place, id + ": " + e.what());
        }
    return place.module != nullptr;
}

void ModuleManager::create(const std::string& id, Place& place) {
    if (!ensureCreated(id, place)) return;
    place.loading = false;
    // Emptying the stored data keeps the place from holding on to it after the module has received
    // it.
    place.module->setData(std::exchange(place.data, {}));
    if (const std::string back = std::exchange(place.returnModule, ""); !back.empty())
        place.module->setReturnModule(back);
    rt::frames().next(place.loadingScope, [this, &place] { show(*place.module); });
}

void ModuleManager::show(IModule& module, bool returning) {
    module.show(returning);
}

void ModuleManager::close(std::string_view id, bool clearReturn) {
    const auto at = places_.find(id);
    if (at == places_.end()) return;
    Place& place = at->second;
    // Resetting `loading` matters as much as ending the scope: otherwise the next openWith() would
    // wait for a load that was cancelled.
    place.opened = place.loading = false;
    place.loadingScope.end();
    if (place.module) place.module->hide(clearReturn);
}

IModule* ModuleManager::getModule(std::string_view id) const {
    const auto at = places_.find(id);
    return at == places_.end() ? nullptr : at->second.module.get();
}

void ModuleManager::destroyModule(std::string_view id) {
    close(id, true);
    const auto at = places_.find(id);
    if (at == places_.end() || !at->second.module) return;
    // The module may be the caller, so it is destroyed after this call. If no other module needs its bundle, that is
    // unloaded.
    rt::frames().post([module = std::shared_ptr<IModule>(std::move(at->second.module))] {});
    const std::string& bundle = GameConfigManager::instance().module(id)->sourceSwf;
    // The module has been moved out above, so this screen doesn't count itself. The state is
    // tested first because openWith() also leaves entries for ids without a configuration, whose
    // lookup gives null.
    const bool needed = std::ranges::any_of(places_, [&bundle](const auto& place) {
        const auto& [other, state] = place;
        return (state.module || state.loading) && GameConfigManager::instance().module(other)->sourceSwf == bundle;
    });
    if (!needed) SWFBytesLoader::instance().unload(bundle);
}

std::vector<std::string> ModuleManager::openedList() const {
    std::vector<std::string> ids;
    for (auto& [id, place] : places_)
        if (place.opened) ids.push_back(id);
    return ids;
}

void ModuleManager::backToMain() {
    constexpr std::array<std::string_view, 2> home{ModuleIds::MainModule, ModuleIds::HomeUserInfoBarModule};
    // Drops a pending switch, so that its screen doesn't appear over the main screen later.
    switching_.end();
    // Taken before anything is closed. With BagModule and MainModule open, the loop closes
    // BagModule, and the last one opens only HomeUserInfoBarModule.
    const std::vector<std::string> opened = openedList();
    for (const std::string& id : opened)
        if (!rt::contains(home, id)) close(id, true);
    ModuleNotifier::e().onBackToMain.emit();
    PopLayerManager::instance().closeAll();
    for (const std::string_view id : home)
        if (!rt::contains(opened, id)) open(id);
}

bool ModuleManager::isBuilt(std::string_view id) const {
    const ModuleConfigInfo* config = GameConfigManager::instance().module(id);
    return config && classes().contains(config->enterClass);
}

void ModuleManager::switchWith(std::string_view id, const std::any& data) {
    // The id is copied into a string because the callback may run after the caller's view has
    // expired.
    whenReady(id, [=, this, id = std::string(id)] {
        backToMain();
        // backToMain() may just have opened the main screen. It is closed again, while its bar
        // stays under the new screen's control.
        close(ModuleIds::MainModule);
        openWith(id, data, ModuleIds::MainModule);
    });
}

void ModuleManager::leaveWith(std::string_view from, std::string_view id, const std::any& data) {
    whenReady(id, [=, this, from = std::string(from), id = std::string(id)] {
        close(from);
        openWith(id, data, from);
    });
}

// Runs `change` as soon as the next screen exists, so that no empty frame is shown. If it can't be created, the current
// screen stays.
void ModuleManager::whenReady(std::string_view id, std::function<void()> change) {
    if (!isBuilt(id)) return open(id);  // shows a message
    // Only the latest request counts: if B is requested while A is loading, A's change never runs.
    switching_.end();
    const ModuleConfigInfo& config = *GameConfigManager::instance().module(id);
    const auto come = [this, &config, change = std::move(change)](const std::string& error) {
        if (!error.empty()) return tip.emit(bundleFailed);
        // Creates the module without marking it as opened; that is left to openWith() in `change`,
        // which then finds the module and shows it at once.
        if (ensureCreated(config.id, places_[config.id])) change();
    };
    if (config.sourceSwf.empty()) return come("");
    SWFBytesLoader::instance().load(switching_, config.sourceSwf, come);
}

}  // namespace korvale
