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
#include <vector>

namespace korvale {

// Files by their addresses, each loaded once and kept, alone or in named groups. Bundles also go into the class space.
class AssetManager : public rt::Current<AssetManager> {
public:
    using Loaded = std::function<void(const rt::Data* content)>;  // null: it can't be had
    static AssetManager& getInstance() { return current(); }

    // Answers at once for what is there.
    void getAsset(rt::Scope& scope, const std::string& url, Loaded loaded);
    // Tells once whether all have come. A group whose name is still under way isn't begun again.
    void getGroupAssets(rt::Scope& scope, const std::string& group, const std::vector<std::string>& urls,
                        std::function<void(bool whole)> done);

    const rt::Data* getContent(std::string_view url) const;

    rt::Signal<const std::string&> complete;  // an address has come, after those who waited for it

private:
    void finish(const std::string& url, rt::Data data, const std::string& error);

    std::map<std::string, rt::Data, std::less<>> contents_;
    std::set<std::string> groups_;  // under way; what waits in a load takes its group out when it goes
    std::map<std::string, std::shared_ptr<rt::Signal<const rt::Data*>>> loading_;
    rt::Scope scope_;
};

}  // namespace korvale
