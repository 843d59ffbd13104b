#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "runtime/display/Image.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace korvale {

struct GoodsInfo;

// Loads and caches the images outside the bundles by their paths: faces, crests, goods, backgrounds. Each is loaded
// once: from the cache on this device, or else from the selected server zone. If a cached file is older than a day, it
// is shown, and the server is asked for a newer one. To show an image in a skin, use PictureSlot; images of bundles
// come from rt::library().
class ImageCache : public rt::Current<ImageCache> {
public:
    static ImageCache& instance() { return current(); }

    // Called in a later frame, even if the image is already loaded. Null: it couldn't be loaded.
    using Loaded = std::function<void(const rt::ImagePtr&)>;
    void loadImage(rt::Scope& scope, const std::string& path, Loaded loaded);
    // Calls `done` once, when each image has been loaded or has failed. To wait for other images instead, end the scope
    // first.
    void waitForImages(rt::Scope& scope, std::span<const std::string> paths, std::function<void()> done);

    rt::ImagePtr find(std::string_view path) const;  // null while it isn't loaded
    bool isLoaded(std::string_view path) const { return find(path) != nullptr; }
    bool allLoaded(std::span<const std::string> paths) const;
    // For lists that are only shown once the icons of their goods are loaded.
    static std::vector<std::string> collectIconPaths(std::span<const GoodsInfo> goods);
    // Removes an image from the cache. Objects that show it keep it.
    void unload(std::string_view path);

private:
    using Waiting = rt::Signal<const rt::ImagePtr&>;

    struct Arrival {
        std::string path;
        bool fromDevice;
        rt::Data data;
        std::string error;  // empty: success
        rt::ImagePtr image;
    };
    void fetch(const std::string& path);
    void update(const std::string& path);
    void decode();
    void handle(Arrival& file);
    void finish(const std::string& path, rt::ImagePtr image);

    std::map<std::string, rt::ImagePtr, std::less<>> images_;
    std::map<std::string, std::shared_ptr<Waiting>> waiting_;  // the paths that are being loaded
    std::vector<Arrival> arrived_;
    rt::Scope scope_;
    std::jthread decoding_;
};

}  // namespace korvale
