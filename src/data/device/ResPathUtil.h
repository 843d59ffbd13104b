#pragma once

#include "runtime/base/Current.h"
#include "runtime/files/Folder.h"

#include <chrono>
#include <map>
#include <span>
#include <string>
#include <string_view>

namespace korvale {

// Finds where a resource is loaded from: the cached copy if there is one, else the application's package or the server
// of the chosen zone.
class ResPathUtil : public rt::Current<ResPathUtil> {
public:
    ResPathUtil(const rt::Folder& package, const rt::Folder& cache, std::string_view system);
    static ResPathUtil& instance() { return current(); }

    std::string resolve(std::string_view path) const;        // for files of the application's package
    std::string resolveRemote(std::string_view path) const;  // for downloaded files

    std::string background(std::string_view name) const;  // the background image of a screen: "teamblur"

    bool isCached(std::string_view path) const;
    // Call this only with complete, decodable files. Returns whether the file was cached.
    bool writeCache(std::span<const std::uint8_t> bytes, std::string_view path);
    bool evictCached(std::string_view path);  // deletes a damaged copy; returns whether it is gone
    // Deletes the copies of the package's files, which belong to another version of the program. Pictures stay.
    void evictPackageFiles();
    // The time since a copy was written or found to be up to date.
    std::chrono::seconds cachedAge(std::string_view path) const;
    void touchCached(std::string_view path) const;

    std::string resourceBase;  // URL of the chosen zone's resources

private:
    rt::Folder package_, cache_;
    std::string system_;
    bool caches_;
    mutable std::map<std::string, bool, std::less<>> cached_;  // remembers which files exist
};

}  // namespace korvale
