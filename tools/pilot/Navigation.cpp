/*
 * Takes the client from its start to the main screen and from there to single modules. login()
 * replays a fixed script through Pilot::run(), so each step is checked like a line of a user's
 * script. open() talks to ModuleManager directly and keeps its target in opened_.
 */
#include "runtime/base/Contains.h"
#include "server/world/Game.h"
#include "tools/pilot/Pilot.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/module/ModuleIds.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/PopLayerManager.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

namespace korvale::pilot {
namespace {
// fmt::format fills {} with the player's name, so a literal brace added here must be doubled.
constexpr const char* wayIn = R"(
click GameNoticePanel/closeBtn
type mcLogin/txtAccount {}
type mcLogin/txtPassWord secret
click mcLogin/btnLogin
gone loginReg
click btnLogin
wait MainModule
gone LoadPanel
)";
}

// The first swap sets 120 and keeps the server's old value in the local variable; the second puts
// it back. With a serverPort, server() would throw, so only `call` runs.
void Pilot::withClubs(const std::function<void()>& call) {
    int newbieStep = 120;
    const auto swapStep = [&](server::Game& game) { std::swap(game.settings.newbieStep, newbieStep); };
    if (!options_.serverPort) server().visit(swapStep);
    call();
    if (!options_.serverPort) server().visit(swapStep);
}

void Pilot::login(Arguments& words) {
    const std::string name = words.next("NAME");
    withClubs([&] {
        start();
        run(fmt::format(wayIn, name));
    });
    // Closes the panels that greet the player one after the other.
    for (int quiet = 0; quiet < 30; ++quiet) {
        if (PopLayerManager::instance().covered()) {
            ModuleManager::instance().backToMain();
            quiet = 0;
        }
        stepFrames(1);
    }
}

void Pilot::open(Arguments& words) {
    ModuleManager& modules = ModuleManager::instance();
    opened_ = words.rest();
    Arguments given(opened_);
    const std::string id = given.next("MODULE");
    std::any data;
    if (!given.empty()) data = std::int32_t(given.number("NUMBER"));
    // std::any yields a value only for its exact type, so an int32 can't be read as an
    // ActivityType.
    if (data.has_value() && id == ModuleIds::ActivityModule) data = ActivityType(std::any_cast<std::int32_t>(data));
    modules.openWith(id, data, ModuleIds::MainModule);
    await([&] {
        // Retries only while the module is listed but not shown; one that isn't listed ends the
        // wait.
        const auto opened = modules.openedList();
        const IModule* module = modules.getModule(id);
        if (rt::contains(opened, id) && !(module && module->isShown())) throw std::runtime_error(id + " doesn't come");
    });
    // Panels open above the current screen; a full screen replaces it.
    if (dynamic_cast<const FullScreenModuleControl*>(modules.getModule(id)))
        for (const std::string& other : modules.openedList())
            if (other != id && other != ModuleIds::HomeUserInfoBarModule && other != ModuleIds::UserInfoOtherBarModule)
                modules.close(other, true);
    stepFrames(1);
}

}  // namespace korvale::pilot
