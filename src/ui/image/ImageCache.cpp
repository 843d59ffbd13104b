/*
 * Brings images from the device or the server to those who asked for them. loadImage() answers
 * from images_ or adds the caller to the path's signal in waiting_. fetch() puts the file into
 * arrived_, decode() turns a batch of files into images on a background thread, and handle() and
 * finish() store the results and emit the signals. Failures take the same way with a null image,
 * so waiters hear of them too. The background work owns its batch and doesn't touch the members.
 */
#include "ui/image/ImageCache.h"

#include "data/Goods.h"
#include "data/device/ResPathUtil.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "runtime/Background.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "tarnBones/TarnTexture.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr std::chrono::hours maxAge{24};
// Most images have been drawn by then, and their decoded pixels can be released.
constexpr std::chrono::seconds pixelLifetime{1};

bool isBackground(const std::string& path) {
    return path.starts_with("imgAssets/bg/");
}

// Backgrounds of 1280 by 720 pixels are stored in square textures of this size: the right columns, which don't fit, are
// the rows from 721 on.
constexpr int foldedSize = 1024;

// Copies the left 1024 columns as they are, then turns the rows below back into columns: column
// 1024 comes from row 721 and column 1279 from row 976. Position y in such a row is the pixel's
// height in the background.
rt::ImagePtr unfoldBackground(const rt::Image& texture) {
    constexpr int width = 1280, height = 720, firstRow = 721;
    const auto background = std::make_shared<rt::Image>(width, height, texture.format(), texture.density());
    background->copy(texture, {0, 0, foldedSize, height}, {0, 0});
    const std::span<const std::uint8_t> from = texture.pixels();
    const std::span<std::uint8_t> to = background->writablePixels();
    const auto pixel = [](int x, int y, int rowLength) { return std::size_t(y * rowLength + x) * 4; };
    for (int x = foldedSize; x < width; ++x)
        for (int y = 0; y < height; ++y)
            std::ranges::copy(from.subspan(pixel(y, firstRow + x - foldedSize, foldedSize), 4),
                              to.subspan(pixel(x, y, width)).begin());
    return background;
}

// Backgrounds may be texture files.
rt::ImagePtr decodeFile(const rt::Data& file, const std::string& path) {
    const float density = isBackground(path) ? 1 : 2;  // pixels per design unit: 2 as in the bundles
    if (!rt::textOf(file).starts_with("ATF")) return rt::Image::decode(file, density);
    rt::ImagePtr texture = tarn::AtfData(file, path).toImage(density);
    const bool isFolded =
        isBackground(path) && texture->pixelWidth() == foldedSize && texture->pixelHeight() == foldedSize;
    return isFolded ? unfoldBackground(*texture) : texture;
}

}  // namespace

void ImageCache::loadImage(rt::Scope& scope, const std::string& path, Loaded loaded) {
    if (rt::ImagePtr image = find(path)) {
        rt::frames().next(scope, [image = std::move(image), loaded = std::move(loaded)] { loaded(image); });
        return;
    }
    // The first request for a path fetches it, and later ones join its signal. The listener is
    // connected before fetch(), so that it can't miss the answer.
    const auto [at, fresh] = waiting_.try_emplace(path);
    if (fresh) at->second = std::make_shared<Waiting>();
    at->second->connect(scope, std::move(loaded));
    if (fresh) fetch(path);
}

void ImageCache::waitForImages(rt::Scope& scope, std::span<const std::string> paths, std::function<void()> done) {
    // The loop ends before the first answer, because loadImage() answers in a later frame. A path
    // that is listed twice is counted twice and answered twice.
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
    const ResPathUtil& places = ResPathUtil::instance();
    // Whether the file is cached is noted before the load, since handle() treats a bad file from
    // the device differently from a bad download.
    rt::UrlLoader::current().load(scope_, places.resolveRemote(path),
                                  [this, path, fromDevice = places.isCached(path)](rt::UrlResult& file) {
                                      arrived_.push_back({path, fromDevice, std::move(file.data), file.error, {}});
                                      decode();
                                  });
}

void ImageCache::update(const std::string& path) {
    const ResPathUtil& places = ResPathUtil::instance();
    const auto age = places.cachedAge(path);
    if (age < maxAge) return;
    const auto arrive = [this, path](rt::UrlResult& file) {
        if (file.status == rt::notModified) return ResPathUtil::instance().touchCached(path);
        if (!file) return;  // the cached file remains in use; the next load tries again
        // As this counts as a download, handle() writes it to the cache, and finish() replaces the
        // image in images_ for later requests.
        arrived_.push_back({path, false, std::move(file.data), "", {}});
        decode();
    };
    // The additional maxAge allows for different clocks on device and server.
    rt::UrlLoader::current().load(scope_, places.resourceBase + path, arrive, {.changedWithin = age + maxAge});
}

// Decodes on a background thread, because a screen may request many images at once. Files that arrive meanwhile are
// decoded afterwards.
void ImageCache::decode() {
    if (decoding_.joinable() || arrived_.empty()) return;
    auto work = [files = std::exchange(arrived_, {})]() mutable {
        for (Arrival& file : files) {
            if (!file.error.empty()) continue;
            // Caught for each file, so that one unreadable image doesn't cost the rest of the
            // batch.
            try {
                file.image = decodeFile(file.data, file.path);
            } catch (const std::exception& e) {
                file.error = e.what();
            }
        }
        // A captured variable isn't moved implicitly on return; without std::move the whole batch
        // would be copied.
        return std::move(files);
    };
    decoding_ = rt::runInBackground(std::move(work), rt::bound(scope_, [this](std::future<std::vector<Arrival>> done) {
                                        // Assigning an empty jthread joins the worker and makes
                                        // joinable() false. Otherwise the decode() below would
                                        // return at once, and files that have arrived meanwhile
                                        // would be left lying.
                                        decoding_ = {};
                                        for (Arrival& file : done.get()) handle(file);
                                        decode();
                                    }));
}

// When a cached file is fetched again, finish() is skipped: the waiters stay in waiting_ and get
// the result of the new download instead of null.
void ImageCache::handle(Arrival& file) {
    ResPathUtil& places = ResPathUtil::instance();
    if (!file.image) {
        rt::logWarning("[{}] 加载失败: {}", file.path, file.error);
        // A corrupt file in the cache is deleted and downloaded again.
        if (file.fromDevice && places.evictCached(file.path)) return fetch(file.path);
    } else if (!file.fromDevice) {
        // Reached only with a decoded image, so a download that can't be decoded isn't stored.
        places.writeCache(file.data, file.path);
    } else {
        update(file.path);
    }
    finish(file.path, std::move(file.image));
}

void ImageCache::finish(const std::string& path, rt::ImagePtr image) {
    // Without an image an older entry stays, so a failed update doesn't remove the image in use.
    if (image) {
        images_[path] = image;
        rt::frames().after(scope_, pixelLifetime, [image] { image->releasePixels(); });
    }
    // The signal leaves waiting_ before it is emitted: a request made in between finds the image
    // or, after a failure, starts a new fetch. The lambda keeps the signal alive until then.
    const auto asked = waiting_.extract(path);
    if (!asked) return;
    rt::frames().next(scope_, [waiting = asked.mapped(), image = std::move(image)] { waiting->emit(image); });
}

}  // namespace korvale
