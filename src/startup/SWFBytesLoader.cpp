/*
 * Loads bundles into the library and shares one request among callers that want the same path at
 * the same time. The first caller creates the entry in loading_ and starts the request, and later
 * ones only join its signals. end() removes the entry and tells them the result. Only a success is
 * remembered, so a load after a failure tries again.
 */
#include "startup/SWFBytesLoader.h"

#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "startup/ResPathUtil.h"

namespace korvale {

void SWFBytesLoader::load(rt::Scope& scope, const std::string& path, Done done, Progress progress) {
    // For a loaded bundle, done runs before load() returns.
    if (isLoaded(path)) return done("");
    std::shared_ptr<Load>& load = loading_[path];
    const bool fresh = !load;
    if (fresh) load = std::make_shared<Load>();
    load->done.once(scope, std::move(done));
    if (progress) load->progress.connect(scope, std::move(progress));
    if (fresh) begin(path);
}

void SWFBytesLoader::begin(const std::string& path) {
    // The request belongs to the loader's own scope, so it goes on for the others when the caller
    // that started it has gone.
    rt::UrlLoader::current().load(scope_, ResPathUtil::instance().resolve(path),
                                  [this, path](rt::UrlResult& result) {
                                      std::string error = result.error;
                                      try {
                                          if (error.empty()) rt::library().load(path, std::move(result.data));
                                      } catch (const std::exception& e) {
                                          error = e.what();
                                      }
                                      end(path, error);
                                  },
                                  {.progress = [load = loading_[path]](std::uint64_t received, std::uint64_t total) {
                                      if (total > 0) load->progress.emit(double(received) / double(total));
                                  }});
}

void SWFBytesLoader::end(const std::string& path, const std::string& error) {
    if (error.empty())
        loaded_.insert(path);
    else
        rt::logWarning("SWFBytesLoader:{}: {}", path, error);
    // The entry leaves the map before the listeners run, so one that calls load() again after a
    // failure starts a new request. The extracted node keeps the signals alive meanwhile.
    const auto load = loading_.extract(path);
    load.mapped()->done.emit(error);
}

}  // namespace korvale
