/*
 * Loads files and shares each load among all who ask for the same URL meanwhile. The first
 * getAsset() starts the load, and later ones wait on the same signal. finish() stores the content,
 * runs the reader for its extension, calls those waiting and then emits `complete`. Groups are
 * built on getAsset() and count their open files.
 */
#include "engine/AssetManager.h"

#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"

#include <utility>

namespace korvale {

void AssetManager::getAsset(rt::Scope& scope, const std::string& url, Loaded loaded) {
    if (const rt::Data* content = getContent(url)) return loaded(content);
    auto& waiting = loading_[url];
    const bool fresh = !waiting;
    if (fresh) waiting = std::make_shared<rt::Signal<const rt::Data*>>();
    waiting->once(scope, std::move(loaded));
    // The load runs in the manager's own scope, so it continues for the others if the first
    // caller's scope ends.
    if (fresh)
        rt::UrlLoader::current().load(
            scope_, url, [this, url](rt::UrlResult& result) { finish(url, std::move(result.data), result.error); });
}

void AssetManager::addBundle(const std::string& url, const rt::Data& content) {
    rt::library().load(url, content);
}

void AssetManager::finish(const std::string& url, rt::Data data, const std::string& error) {
    const rt::Data* content = nullptr;
    if (error.empty()) {
        // The pointer stays valid while other files are added, since a std::map doesn't move its
        // elements.
        content = &(contents_[url] = std::move(data));
        // "a/b.swf" gives "swf". Without a dot, rfind() returns npos, which wraps to 0, and the
        // whole URL is looked up.
        const auto reader = readers_.find(url.substr(url.rfind('.') + 1));
        if (reader != readers_.end()) rt::guarded([&] { reader->second(url, *content); });
    } else {
        rt::logWarning("{}: {}", url, error);
    }
    // Removed before the callbacks run, so that one of them can request a failed URL again and
    // start a new load.
    const auto waiting = loading_.extract(url);
    waiting.mapped()->emit(content);
    if (content) complete.emit(url);
}

void AssetManager::getGroupAssets(rt::Scope& scope, const std::string& group, const std::vector<std::string>& urls,
                                  std::function<void(bool)> done) {
    if (!groups_.insert(group).second) return;
    struct GroupLoad {
        std::set<std::string>& groups;
        std::string name;
        std::size_t open;
        bool allLoaded = true;
        std::function<void(bool)> done;
        // Runs when the last callback holding the group is gone. Without it, an abandoned group
        // would block its name for good.
        ~GroupLoad() {
            if (open > 0) groups.erase(name);  // the caller's scope ended first
        }
        void end() {
            if (--open > 0) return;
            // Freed first, so that `done` can load a group of the same name.
            groups.erase(name);
            done(allLoaded);
        }
    };
    // The extra count belongs to this function and is released at its end. Two files that are
    // already there take it from 3 to 1 within the loop, and the last end() calls `done`. An empty
    // list starts at 1 and so still reports success.
    const std::shared_ptr<GroupLoad> load(new GroupLoad{groups_, group, urls.size() + 1, true, std::move(done)});
    for (const std::string& url : urls)
        getAsset(scope, url, [load](const rt::Data* content) {
            load->allLoaded = load->allLoaded && content;
            load->end();
        });
    load->end();
}

const rt::Data* AssetManager::getContent(std::string_view url) const {
    const auto at = contents_.find(url);
    return at == contents_.end() ? nullptr : &at->second;
}

}  // namespace korvale
