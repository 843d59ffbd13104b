#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "startup/IModule.h"

#include <any>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// Opens and closes the game's screens by their ids. A module is made on its first open, with its bundle, and
// then kept: closing only hides it.
class ModuleManager : public rt::Current<ModuleManager> {
public:
    static ModuleManager& instance() { return current(); }

    // `returnModule` is opened when the player closes this one; `returning` tells the module that it is such a
    // return. A module that is shown, or on its way, takes the new data.
    void open(std::string_view id, const std::any& data = {}, const std::string& returnModule = "",
              bool returning = false);
    void close(std::string_view id, bool clearReturn = false);
    IModule* getModule(std::string_view id) const;  // null: not made yet
    void destroyModule(std::string_view id);
    std::vector<std::string> openedList() const;
    bool isBuilt(std::string_view id) const;  // what isn't answers an open with a tip

    // Closes all but the main screen and its bar, and opens these.
    void backToMain();
    // From wherever the player is to a screen that returns to the main one. What he sees stays until that can come.
    void switchTo(std::string_view id, const std::any& data = {}, const std::string& returnModule = "MainModule");

    // Texts for the player: why a screen doesn't open.
    rt::Signal<const std::string&> tip;

private:
    struct Place {
        std::unique_ptr<IModule> module;
        bool opened = false;
        bool loading = false;
        std::any data;  // for a module on its way
        std::string returnModule;
        rt::Scope coming;  // the load, or the first show in the next frame
    };
    void create(const std::string& id, Place& place);
    void fail(Place& place, const std::string& why, const std::string& words = "暂未开放");

    std::map<std::string, Place, std::less<>> places_;
    rt::Scope switching_;
};

}  // namespace korvale
