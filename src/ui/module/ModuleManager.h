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

// Opens and closes the game's screens by their ids. A module is made on its first open, with its bundle, and
// then kept: closing only hides it.
class ModuleManager : public rt::Current<ModuleManager> {
public:
    static ModuleManager& instance() { return current(); }

    // `returnModule` is opened when the player closes this one; `returning` tells the module that it is such a
    // return. A module that is shown, or on its way, takes the new data.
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
    IModule* getModule(std::string_view id) const;  // null: not made yet
    void destroyModule(std::string_view id);
    std::vector<std::string> openedList() const;
    bool isBuilt(std::string_view id) const;  // what isn't answers an open with a tip

    // Closes all but the main screen and its bar, and opens these.
    void backToMain();
    // From wherever the player is to a screen that returns to the main one, or from one screen to another that returns
    // to it. What he sees stays until that can come.
    void switchTo(std::string_view id) { switchWith(id, {}); }
    template <class Data>
    void switchTo(const ModuleId<Data>& id, std::type_identity_t<Data> data) {
        switchWith(id, std::any(std::move(data)));
    }
    void switchWith(std::string_view id, const std::any& data);
    void leaveWith(std::string_view from, std::string_view id, const std::any& data);

    // Texts for the player: why a screen doesn't open.
    rt::Signal<const std::string&> tip;

    // The screens of the program by their entry classes; see ModuleClass.
    using Make = std::function<std::unique_ptr<IModule>(ModuleSetup)>;
    static std::map<std::string, Make, std::less<>>& classes();

private:
    struct Place {
        std::unique_ptr<IModule> module;
        bool opened = false;
        bool loading = false;
        std::any data;  // for a module on its way
        std::string returnModule;
        rt::Scope coming;  // the load, or the first show in the next frame
    };
    bool ensureCreated(const std::string& id, Place& place);  // by now, or says that it can't be
    void create(const std::string& id, Place& place);
    void show(IModule& module, bool returning = false);
    void whenReady(std::string_view id, std::function<void()> change);
    void fail(Place& place, const std::string& why, const std::string& words = "暂未开放");

    std::map<std::string, Place, std::less<>> places_;
    rt::Scope switching_;
};

// Makes a screen known by its entry class, as gameconfig.xml names it. A screen's file ends with it:
//     const ModuleClass<BagControl> bag("BagControl");
template <class Control>
struct ModuleClass {
    explicit ModuleClass(const char* name) {
        ModuleManager::classes()[name] = [](ModuleSetup setup) { return std::make_unique<Control>(std::move(setup)); };
    }
};

}  // namespace korvale
