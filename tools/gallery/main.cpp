/*
 * Draws the registered pages into PNG files without opening a window. It sets up the application
 * and the client's managers once, then gives each chosen page a fresh ground and sheet, steps the
 * application on a manual clock and saves a picture. Pages come from a static list filled before
 * main starts, so they must not touch tables or skins until they are drawn.
 */
#include "tools/gallery/Gallery.h"

#include "data/Session.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "engine/Director.h"
#include "protocol/Net.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/system/Application.h"
#include "runtime/text/TextField.h"
#include "server/Server.h"
#include "startup/FileCacheUtils.h"
#include "startup/PopLayerManager.h"
#include "startup/ResPathUtil.h"
#include "startup/StartClient.h"
#include "ui/image/ImageCache.h"
#include "ui/msgbox/NetBoxes.h"

#include "account.pb.h"

#include <fmt/format.h>

#include <filesystem>
#include <iostream>
#include <optional>
#include <thread>

namespace korvale::gallery {

void Sheet::say(float x, float y, std::string_view text) {
    auto words = rt::make<rt::TextField>(rt::TextStyle{.size = 16, .colour = 0x8FA2B2});
    words->setText(text);
    words->setPosition(x, y);
    ground_.add(words);
}

namespace {

// What a screen finds when it opens: the engine, the tables, the common bundles, pictures from a server of its own.
struct Client {
    // The order of the members matters: they are built from top to bottom and destroyed in
    // reverse, and later ones take references to earlier ones, such as the protocol to the sockets
    // and both to the host.
    server::Server server;
    Director director;
    FileCacheUtils files{rt::application().storage(), "windows"};  // keeps no pictures
    ResPathUtil paths{rt::application().package(), files.cache(), "windows"};
    GameTables tables;
    PopLayerManager popLayer;
    ImageCache images;
    NetBoxes host;
    SocketManager sockets{host};
    ProtocolManager protocol{sockets, host};
    Net net{protocol};
    // Optional so that it can be created at the end of the constructor, once the tables are
    // loaded.
    std::optional<Session> session;  // of a club that has nothing yet

    Client() {
        // Pictures are fetched from the server above, whose port is asked for at run time.
        paths.resourceBase = fmt::format("http://127.0.0.1:{}/", server.httpPort());
        director.layers.init2d({layer::ground, layer::modules, layer::pop, layer::top});
        const LayerFit fit = fitLayers(rt::stage().stageWidth(), rt::stage().stageHeight());
        director.layers.update2d(fit.scaleX, fit.scaleY);
        for (const char* bundle : {"HUD.swf", "PlayerDevelopAssets.swf"})
            rt::library().load(bundle, rt::application().package().read(std::string("swfAssets/") + bundle).value());
        ConfigLoader loader;
        // The first error is thrown from within the callback, which ends the whole run.
        loader.loadAll(tablesInFolder(rt::sourceFolder() + "/configs"), [](const std::string& error) {
            if (!error.empty()) throw std::runtime_error(error);
        });
        session.emplace(wire::EnterGameRspMsg());
    }
};

void draw(const Page::Entry& page, rt::ManualClock& clock, const std::filesystem::path& file) {
    const auto ground = rt::make<rt::Container>();
    const auto night = rt::make<rt::Shape>();
    night->rect({0, 0, 1280, 720}, rt::Colour{0x0A1622, 1});
    ground->add(night);
    // The ground must be on a layer before the page draws, and the block below ends the sheet,
    // with the views it keeps, before the ground is removed.
    Director::instance().addToLayer(layer::modules, ground);
    {
        Sheet sheet(*ground);
        page.second(sheet);
        // Steps at least 60 frames of 33 ms, about two seconds of the program's time, and goes on
        // while something from outside is awaited, so that late pictures still appear.
        for (int i = 0; i < 60 || rt::frames().awaitsOutside(); ++i) {
            clock.advance(std::chrono::milliseconds(33));
            rt::application().step();
            // The manual clock passes no real time, so this short sleep gives other threads a
            // chance to deliver their results.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        const auto png = rt::application().shot()->encodePng();
        rt::Folder(file.parent_path()).write(file.filename().string(), png);
    }
    // Takes the ground off the shared layer, or the next page would be drawn over this one.
    ground->removeFromParent();
}

int run(int count, char** words) {
    if (count < 2) {
        std::cout << "korvale-gallery FOLDER [PAGE…]: draws pages of widgets as pictures.\n";
        for (const auto& [name, draw] : Page::all()) std::cout << "  " << name << "\n";
        return 2;
    }
    // The clock and the application are made before the client, whose members use the application,
    // and so they outlive it.
    rt::ManualClock clock;
    rt::Application::Options options = clientApplication();
    options.window = false;
    // Keeps the stored data inside the output folder.
    options.storage = std::filesystem::path(words[1]) / "storage";
    rt::Application application(options, clock);
    Client client;
    // Without page names every page is drawn; otherwise those named after the folder, in the order
    // of their registration.
    for (const Page::Entry& page : Page::all())
        if (count == 2 || std::find(words + 2, words + count, page.first) != words + count)
            draw(page, clock, std::filesystem::path(words[1]) / (page.first + ".png"));
    return 0;
}

}  // namespace
}  // namespace korvale::gallery

int main(int count, char** words) {
    // Errors in setting up or drawing give 1, while a call without a folder lists the pages and
    // gives 2.
    try {
        return korvale::gallery::run(count, words);
    } catch (const std::exception& e) {
        std::cerr << e.what() << "\n";
        return 1;
    }
}
