/*
 * Takes a bundle from its file into the library: begin() reads it, decode() unpacks it, take()
 * registers it and end() reports to the waiting callers. A path stays in loading_ until its result
 * is final, and in loaded_ from take() to unload(). This is how load() tells whether to start, to
 * join a running load or to answer at once.
 */
#include "data/device/SWFBytesLoader.h"

#include "data/device/ResPathUtil.h"
#include "runtime/Background.h"
#include "runtime/base/Log.h"
#include "runtime/display/Stage.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"

namespace korvale {

void SWFBytesLoader::load(rt::Scope& scope, const std::string& path, Done done, Progress progress) {
    if (isLoaded(path)) return done("");
    std::shared_ptr<Load>& load = loading_[path];
    const bool fresh = !load;
    if (fresh) load = std::make_shared<Load>();
    load->done.once(scope, std::move(done));
    if (progress) load->progress.connect(scope, std::move(progress));
    // Comes last, so that the callbacks are connected before any result can arrive. `load` refers
    // to an entry of the map that end() removes, so don't use it after this call.
    if (fresh) begin(path);
}

void SWFBytesLoader::begin(const std::string& path) {
    rt::UrlLoader::current().load(scope_, ResPathUtil::instance().resolve(path),
                                  [this, path](rt::UrlResult& result) {
                                      if (!result) return end(path, result.error);
                                      decode(path, std::move(result.data));
                                  },
                                  {.progress = [load = loading_[path]](std::uint64_t received, std::uint64_t total) {
                                      // Without a known total there is no fraction to report; 250
                                      // of 1000 bytes give 0.25.
                                      if (total > 0) load->progress.emit(double(received) / double(total));
                                  }});
}

// Decodes on a background thread, because large bundles take longer than a frame.
void SWFBytesLoader::decode(const std::string& path, rt::Data file) {
    loading_.at(path)->decoding = rt::runInBackground(
        [path, file = std::move(file)]() mutable { return std::make_shared<const rt::Bundle>(path, std::move(file)); },
        rt::bound(scope_, [this, path](auto bundle) { take(path, std::move(bundle)); }));
}

void SWFBytesLoader::take(const std::string& path, std::future<std::shared_ptr<const rt::Bundle>> decoded) {
    try {
        // Rethrows here what the decoding threw, so a damaged file ends up in the handler below.
        auto bundle = decoded.get();
        rt::library().add(bundle);
        loaded_.emplace(path, std::move(bundle));
    } catch (const std::exception& e) {
        return end(path, e.what());
    }
    end(path, "");
}

void SWFBytesLoader::unload(const std::string& path) {
    const auto bundle = loaded_.extract(path);
    if (!bundle) return;
    rt::library().unload(bundle.mapped());
    // Textures are freed when the next frame is drawn. An idle screen draws none by itself.
    rt::frames().after(scope_, std::chrono::seconds(1), [] { rt::stage().requestDraw(); });
}

void SWFBytesLoader::end(const std::string& path, const std::string& error) {
    if (!error.empty()) {
        rt::logWarning("SWFBytesLoader:{}: {}", path, error);
        // Deletes a damaged cached copy, so that the file in the package is loaded instead.
        ResPathUtil& paths = ResPathUtil::instance();
        // This can't go round forever: after the eviction the path no longer counts as cached, so
        // a second failure is reported to the callers.
        if (paths.isCached(path) && paths.evictCached(path)) return begin(path);
    }
    // The entry is removed before the callers hear of the result, so a callback that calls load()
    // again after a failure starts a new load.
    const auto load = loading_.extract(path);
    load.mapped()->done.emit(error);
}

}  // namespace korvale
