#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "runtime/files/Folder.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace korvale {

// Loads files by URL, alone or in named groups, and keeps them. Bundles are also added to the skin library.
class AssetManager : public rt::Current<AssetManager> {
public:
    using Loaded = std::function<void(const rt::Data* content)>;  // null: loading failed
    static AssetManager& getInstance() { return current(); }

    // Calls `loaded` at once if the file is already there.
    void getAsset(rt::Scope& scope, const std::string& url, Loaded loaded);
    // Calls `done` once, after the last file. Does nothing while a group of the same name is loading.
    void getGroupAssets(rt::Scope& scope, const std::string& group, const std::vector<std::string>& urls,
                        std::function<void(bool allLoaded)> done);

    const rt::Data* getContent(std::string_view url) const;

    // Reads each file with this extension ("zip") when it has been loaded, before the callbacks. Returns false if the
    // extension already has a reader. Exceptions are reported, and the file's content is kept.
    using Reader = std::function<void(const std::string& url, const rt::Data& content)>;
    bool registerNewType(const std::string& extension, Reader reader) {
        return readers_.emplace(extension, std::move(reader)).second;
    }

    rt::Signal<const std::string&> complete;  // a URL was loaded; emitted after the callbacks of getAsset()

private:
    void finish(const std::string& url, rt::Data data, const std::string& error);
    static void addBundle(const std::string& url, const rt::Data& content);

    std::map<std::string, Reader> readers_{{"swf", addBundle}};
    std::map<std::string, rt::Data, std::less<>> contents_;
    std::set<std::string> groups_;  // groups being loaded
    std::map<std::string, std::shared_ptr<rt::Signal<const rt::Data*>>> loading_;
    rt::Scope scope_;
};

}  // namespace korvale
