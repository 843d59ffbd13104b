/*
 * Starts the services that screens rely on, without a game server, and shows one named page on top
 * of them. showGallery looks up the page in the table, then builds a Gallery, whose constructor
 * loads bundles and tables, creates the session and finally lets the page function fill the sheet.
 * The returned pointer owns all of this, so dropping it takes down the page and the services
 * together.
 */
#include "tools/pilot/gallery/Gallery.h"

#include "data/device/FileCacheUtils.h"
#include "data/device/ResPathUtil.h"
#include "data/session/Session.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "engine/Director.h"
#include "protocol/Net.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/system/Application.h"
#include "runtime/text/TextField.h"
#include "sdk/GameSDK.h"
#include "ui/Widgets.h"
#include "ui/module/PopLayerManager.h"

#include "account.pb.h"

#include <algorithm>
#include <array>
#include <optional>

namespace korvale::pilot {
namespace {

struct Page {
    std::string_view name;
    void (*show)(Sheet&);
};
// A new page needs a row here as well as its function. The order affects only the list of names in
// the error message.
constexpr std::array pages{
    Page{"widgets", showWidgets}, Page{"lists", showLists},      Page{"things", showThings},
    Page{"players", showPlayers}, Page{"records", showRecords},  Page{"shops", showShops},
    Page{"tips", showThingTips},  Page{"box", showAwardBox},     Page{"guide", showGuideLabels},
    Page{"card", showPlayerCard}, Page{"rewards", showRewards},  Page{"cards", showLargeCards},
    Page{"pitch", showPitch},     Page{"choices", showChoices},  Page{"match", showMatch},
    Page{"tree", showTree},       Page{"reward", showOneReward}, Page{"twelve", showManyRewards},
};

const Page& find(std::string_view name) {
    const auto page = std::ranges::find(pages, name, &Page::name);
    if (page != pages.end()) return *page;
    std::string names;
    for (const Page& each : pages) names += fmt::format(" {}", each.name);
    throw std::invalid_argument("the pages are" + names);
}

// The services that a screen needs: engine, tables, bundles, message boxes, tips, and an empty account.
struct Gallery {
    // The order of the members matters. Several receive earlier ones in their initialisers, such
    // as protocol, which takes sockets and host, and sheet, which takes ground. Destruction runs
    // backwards, so the sheet lets go of its widgets while the services still exist.
    Director director;
    GameSDK sdk{"windows"};
    FileCacheUtils files{rt::application().storage(), "windows"};
    ResPathUtil paths{rt::application().package(), files.cache(), "windows"};
    GameTables tables;
    PopLayerManager popLayer;
    PopPanelQueue popQueue;
    NetHost host;  // requests get no answer, and no message box reports that
    SocketManager sockets{host};
    ProtocolManager protocol{sockets, host};
    Net net{protocol};
    korvale::Widgets widgets;
    // Optional because it is created in the constructor body, after the tables have been loaded.
    std::optional<Session> session;
    std::shared_ptr<rt::Container> ground = rt::make<rt::Container>();
    Sheet sheet{*ground};

    Gallery(const Page& page, const std::string& server) {
        // The server address is expected without a slash at its end.
        paths.resourceBase = server + "/";
        director.layers.init2d({layer::ground, layer::modules, layer::pop, layer::top});
        for (const std::string bundle :
             {"HUD.swf", "Sheet.swf", "PlayerDevelopAssets.swf"})  // the first one contains the theme
            rt::library().load(bundle, rt::application().package().read("swfAssets/" + bundle).value());
        // An empty error string means success. Any other text is thrown and so ends the
        // construction of the gallery.
        ConfigLoader().loadAll(tablesInFolder(rt::sourceFolder() + "/configs"), [](const std::string& error) {
            if (!error.empty()) throw std::runtime_error(error);
        });
        session.emplace(wire::EnterGameRspMsg());
        // The background goes in before the page adds its widgets, so it lies beneath them.
        ground->add(rt::library().skin("sheet.ground"));
        director.addToLayer(layer::modules, ground);
        page.show(sheet);
    }
};

}  // namespace

void Sheet::say(float x, float y, std::string_view words) {
    const auto note = rt::make<rt::TextField>(rt::TextStyle{.size = 16, .colour = 0x8FA2B2});
    note->setText(words);
    note->setPosition(x, y);
    ground_.add(note);
}

// The page is looked up before the Gallery is built, so an unknown name throws before any service
// has started.
std::shared_ptr<void> showGallery(std::string_view page, const std::string& server) {
    return std::make_shared<Gallery>(find(page), server);
}

}  // namespace korvale::pilot
