#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <thread>

namespace rt {
class Bundle;
}

namespace korvale {

// Loads asset bundles into the library, each once, so that their skins can be created by name.
class SWFBytesLoader : public rt::Current<SWFBytesLoader> {
public:
    using Done = std::function<void(const std::string& error)>;  // empty on success
    using Progress = std::function<void(double fraction)>;

    static SWFBytesLoader& instance() { return current(); }

    // Calls `done` at once if the bundle is loaded. Calls for the same bundle share one download. After a failure,
    // the next call tries again.
    void load(rt::Scope& scope, const std::string& path, Done done, Progress progress = {});
    bool isLoaded(const std::string& path) const { return loaded_.contains(path); }
    void unload(const std::string& path);  // objects on the stage keep their images

private:
    struct Load {
        rt::Signal<const std::string&> done;
        rt::Signal<double> progress;
        std::jthread decoding;
    };
    void begin(const std::string& path);
    void decode(const std::string& path, rt::Data file);
    void take(const std::string& path, std::future<std::shared_ptr<const rt::Bundle>> decoded);
    void end(const std::string& path, const std::string& error);

    std::map<std::string, std::shared_ptr<const rt::Bundle>> loaded_;
    std::map<std::string, std::shared_ptr<Load>> loading_;
    rt::Scope scope_;
};

}  // namespace korvale
