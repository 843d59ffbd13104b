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

// The pictures that lie outside the bundles, by their paths: faces, crests, goods, backgrounds. Each is loaded once,
// however many ask for it: from this device when it was here before, else from the chosen zone. A copy that is a day
// old is shown while the zone is asked whether it has another by now. To put one into a skin's place, see PictureSlot;
// pictures of the bundles come from rt::library().
class ImageCache : public rt::Current<ImageCache> {
public:
    static ImageCache& instance() { return current(); }

    // Told on a later frame, also of a picture that is there already. Null: it can't be had now.
    using Loaded = std::function<void(const rt::ImagePtr&)>;
    void loadImage(rt::Scope& scope, const std::string& path, Loaded loaded);
    // Told once, when all have come or failed. Who waits for others by then ends the scope first.
    void waitForImages(rt::Scope& scope, std::span<const std::string> paths, std::function<void()> done);

    rt::ImagePtr find(std::string_view path) const;  // null while it isn't loaded
    bool isLoaded(std::string_view path) const { return find(path) != nullptr; }
    bool allLoaded(std::span<const std::string> paths) const;
    // For lists that wait until the pictures of their goods have come.
    static std::vector<std::string> collectIconPaths(std::span<const GoodsInfo> goods);
    // Forgets a picture; who shows it keeps it.
    void unload(std::string_view path);

private:
    using Waiting = rt::Signal<const rt::ImagePtr&>;

    struct Arrival {
        std::string path;
        bool fromDevice;
        rt::Data data;
        std::string error;  // empty when all went well
        rt::ImagePtr image;
    };
    void fetch(const std::string& path);
    void renew(const std::string& path);
    void decode();
    void take(Arrival& file);
    void finish(const std::string& path, rt::ImagePtr image);

    std::map<std::string, rt::ImagePtr, std::less<>> images_;
    std::map<std::string, std::shared_ptr<Waiting>> waiting_;  // while a path is being loaded
    std::vector<Arrival> arrived_;
    rt::Scope scope_;
    std::jthread decoding_;
};

}  // namespace korvale
