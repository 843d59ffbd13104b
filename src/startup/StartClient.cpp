/*
 * Starts the game, or shows a single skin on the bare stage. For the game, the returned object
 * owns the client; for a skin the result is null, which is no error, and the skin stays on the
 * stage by itself.
 */
#include "startup/StartClient.h"

#include "data/tables/GameConfigManager.h"
#include "engine/Design.h"
#include "startup/ZaruvUruv.h"

#include <filesystem>

namespace korvale {
namespace {

void loadBundle(const std::string& name) {
    const std::string path = "swfAssets/" + name;
    const auto file = rt::application().package().read(path);
    if (!file) throw std::runtime_error("no bundle " + path);
    // Registered under the bare file name, without the folder.
    rt::library().load(name, *file);
}

// Shows a skin instead of the game: screens at their own position, smaller skins centred, larger ones unscaled.
void showSkin(const std::string& name) {
    // Loaded by itself first, because a directory is listed in no particular order. The loop below
    // then skips it.
    const std::string common = "HUD.swf";  // contains the theme that the other bundles use
    loadBundle(common);
    for (const auto& file : std::filesystem::directory_iterator(rt::application().package().root() / "swfAssets"))
        if (file.path().filename() != common) loadBundle(file.path().filename().string());

    const LayerFit fit = fitLayers(rt::stage().stageWidth(), rt::stage().stageHeight());
    rt::Container& layer = rt::stage().add(rt::make<rt::Container>());
    layer.setScale(fit.scale.x, fit.scale.y);
    layer.setPosition(fit.offset);
    rt::DisplayObject& skin = layer.add(rt::library().create(name));
    // Measured in the layer's coordinates, so the size compares directly with the design's,
    // whatever the scale.
    const rt::Rect bounds = skin.boundsIn(layer);
    if (bounds.width > design::width || bounds.height > design::height) {
        layer.setScale(1);
        layer.setPosition(0, 0);
        return;
    }
    // A skin that reaches into the last tenth both to the right and downwards counts as a screen
    // and keeps its position.
    if (bounds.right() > design::width * 0.9f && bounds.bottom() > design::height * 0.9f) return;
    // Subtracts the bounds' origin, because a drawing needn't begin at 0. One from -50 to 50 is
    // placed at half the design's width, not 50 to the left of it.
    skin.setPosition((design::width - bounds.width) / 2 - bounds.x, (design::height - bounds.height) / 2 - bounds.y);
}

}  // namespace

rt::Application::Options clientApplication() {
    return {.id = "korvale", .version = KORVALE_VERSION, .title = "Korvale"};
}

std::shared_ptr<void> startClient(const ClientOptions& options) {
    if (!options.skin.empty()) {
        showSkin(options.skin);
        return nullptr;
    }
    const auto game = std::make_shared<ZaruvUruv>(options.serverList);
    // Has to follow the construction of the game, which creates the GameConfigManager.
    GameConfigManager::instance().channelConfig.copyrightUrl = options.legalLine;
    return game;
}

}  // namespace korvale
