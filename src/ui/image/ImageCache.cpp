#include "ui/image/ImageCache.h"

#include "data/Goods.h"
#include "data/tables/PropConfigUtil.h"
#include "runtime/Frames.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "startup/ResPathUtil.h"

#include <algorithm>
#include <utility>

namespace korvale {

namespace {

// Pictures come at twice the size at which they are shown, like those of the bundles; backgrounds at that size.
float densityOf(const std::string& path) {
    return path.starts_with("imgAssets/bg/") ? 1 : 2;
}

}  // namespace

void ImageCache::loadImage(rt::Scope& scope, const std::string& path, Loaded loaded) {
    if (rt::ImagePtr image = find(path)) {
        rt::frames().next(scope, [image = std::move(image), loaded = std::move(loaded)] { loaded(image); });
        return;
    }
    const auto [at, fresh] = waiting_.try_emplace(path);
    if (fresh) at->second = std::make_shared<Waiting>();
    at->second->connect(scope, std::move(loaded));
    if (fresh) fetch(path);
}

void ImageCache::waitForImages(rt::Scope& scope, std::span<const std::string> paths, std::function<void()> done) {
    const auto left = std::make_shared<std::size_t>(paths.size());
    if (paths.empty()) rt::frames().next(scope, std::move(done));
    for (const std::string& path : paths)
        loadImage(scope, path, [left, done](const rt::ImagePtr&) {
            if (--*left == 0) done();
        });
}

rt::ImagePtr ImageCache::find(std::string_view path) const {
    const auto at = images_.find(path);
    return at == images_.end() ? nullptr : at->second;
}

bool ImageCache::allLoaded(std::span<const std::string> paths) const {
    return std::ranges::all_of(paths, [this](const std::string& path) { return isLoaded(path); });
}

std::vector<std::string> ImageCache::collectIconPaths(std::span<const GoodsInfo> goods) {
    std::vector<std::string> paths;
    for (const GoodsInfo& each : goods) rt::guarded([&] { paths.push_back(PropConfigUtil::getIconUrl(each.srcID)); });
    return paths;
}

void ImageCache::unload(std::string_view path) {
    if (const auto at = images_.find(path); at != images_.end()) images_.erase(at);
}

void ImageCache::fetch(const std::string& path) {
    ResPathUtil& places = ResPathUtil::instance();
    const bool fromDevice = places.isCached(path);
    rt::UrlLoader::current().load(scope_, places.resolveRemote(path), [this, path, fromDevice](rt::UrlResult& file) {
        rt::ImagePtr image = take(path, file, fromDevice);
        // A copy that went bad on this device doesn't stand in the way of a good one.
        if (!image && fromDevice && ResPathUtil::instance().dropCached(path)) return fetch(path);
        finish(path, std::move(image));
    });
}

rt::ImagePtr ImageCache::take(const std::string& path, const rt::UrlResult& file, bool fromDevice) const {
    try {
        if (!file) throw std::runtime_error(file.error);
        rt::ImagePtr image = rt::Image::decode(file.data, densityOf(path));
        if (!fromDevice) ResPathUtil::instance().writeCache(file.data, path);
        return image;
    } catch (const std::exception& e) {
        rt::logWarning("[{}] 加载失败: {}", path, e.what());
        return nullptr;
    }
}

void ImageCache::finish(const std::string& path, rt::ImagePtr image) {
    const auto waiting = waiting_.extract(path).mapped();
    if (image) images_[path] = image;
    rt::frames().next(scope_, [waiting, image = std::move(image)] { waiting->emit(image); });
}

}  // namespace korvale
