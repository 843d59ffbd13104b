#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <chrono>
#include <map>
#include <span>
#include <string>
#include <string_view>

namespace korvale {

// The place that a resource is loaded from: the copy on this device when there is one, else the application's package
// or the address of the chosen zone.
class ResPathUtil : public rt::Current<ResPathUtil> {
public:
    ResPathUtil(const rt::Folder& package, const rt::Folder& cache, std::string_view system);
    static ResPathUtil& instance() { return current(); }

    std::string resolve(std::string_view path) const;        // of what comes with the application
    std::string resolveRemote(std::string_view path) const;  // of what is downloaded

    std::string background(std::string_view name) const;  // the picture behind a screen: "teamblur"

    bool isCached(std::string_view path) const;
    // Only whole, decodable files belong here. False when nothing was kept.
    bool writeCache(std::span<const std::uint8_t> bytes, std::string_view path);
    bool evictCached(std::string_view path);  // a copy that can't be read; false when it is still there
    // How long ago a copy was written or found to be as good as new.
    std::chrono::seconds cachedAge(std::string_view path) const;
    void touchCached(std::string_view path) const;

    std::string resourceBase;  // of the chosen zone

private:
    rt::Folder package_, cache_;
    std::string system_;
    bool caches_;
    mutable std::map<std::string, bool, std::less<>> cached_;  // the device is asked once a path
};

}  // namespace korvale
