#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "ui/module/IModule.h"
#include "ui/module/ModuleIds.h"

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace korvale {

// Opens and closes the game's screens by id. The first open loads the bundle and creates the module; closing only hides
// it.
class ModuleManager : public rt::Current<ModuleManager> {
public:
    static ModuleManager& instance() { return current(); }

    // `returnModule` is opened when the user closes this screen. `returning` tells the module that the user has come
    // back to it. If the module is already shown or being loaded, it gets the new data.
    void open(std::string_view id, std::string_view returnModule = "", bool returning = false) {
        openWith(id, {}, returnModule, returning);
    }
    template <class Data>
    void open(const ModuleId<Data>& id, std::type_identity_t<Data> data, std::string_view returnModule = "") {
        openWith(id, std::any(std::move(data)), returnModule);
    }
    void openWith(std::string_view id, const std::any& data, std::string_view returnModule = "",
                  bool returning = false);
    void close(std::string_view id, bool clearReturn = false);
    IModule* getModule(std::string_view id) const;  // null: not created yet
    void destroyModule(std::string_view id);
    std::vector<std::string> openedList() const;
    bool isBuilt(std::string_view id) const;  // if not, open() only shows a message

    // Closes everything except the main screen and its bar, and opens these two.
    void backToMain();
    // switchTo() opens a screen that returns to the main screen; leaveWith() opens one that returns to `from`. The
    // current screen stays until the new one is loaded.
    void switchTo(std::string_view id) { switchWith(id, {}); }
    template <class Data>
    void switchTo(const ModuleId<Data>& id, std::type_identity_t<Data> data) {
        switchWith(id, std::any(std::move(data)));
    }
    void switchWith(std::string_view id, const std::any& data);
    void leaveWith(std::string_view from, std::string_view id, const std::any& data);

    // Tells the user why a screen can't be opened.
    rt::Signal<const std::string&> tip;

    // The factories of all screens, by entry class; see ModuleClass.
    using Make = std::function<std::unique_ptr<IModule>(ModuleSetup)>;
    static std::map<std::string, Make, std::less<>>& classes();

private:
    struct Place {
        std::unique_ptr<IModule> module;
        bool opened = false;
        bool loading = false;
        std::any data;  // for a module that is being loaded
        std::string returnModule;
        rt::Scope loadingScope;  // the loading, or the first show in the next frame
    };
    bool ensureCreated(const std::string& id, Place& place);  // false: creation has failed, and the user was notified
    void create(const std::string& id, Place& place);
    void show(IModule& module, bool returning = false);
    void whenReady(std::string_view id, std::function<void()> change);
    void fail(Place& place, const std::string& why, const std::string& message = "暂未开放");

    std::map<std::string, Place, std::less<>> places_;
    rt::Scope switching_;
};

// Registers a screen under the entry class that gameconfig.xml names. Each screen's source file ends with it:
//     const ModuleClass<BagControl> bag("BagControl");
template <class Control>
struct ModuleClass {
    explicit ModuleClass(const char* name) {
        ModuleManager::classes()[name] = [](ModuleSetup setup) { return std::make_unique<Control>(std::move(setup)); };
    }
};

}  // namespace korvale
