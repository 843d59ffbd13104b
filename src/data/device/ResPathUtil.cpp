/*
 * Chooses between the cached copy of a resource and its original place. The lookups rely on
 * isCached(), which asks the disk once for each path and then answers from cached_, so whatever
 * changes the cache folder must also update that map. On "windows" no file counts as cached and
 * writeCache() stores nothing.
 */
#include "data/device/ResPathUtil.h"

#include <fmt/format.h>

namespace korvale {
namespace {

using FileTime = std::filesystem::file_time_type;

std::string pathIn(const rt::Folder& folder, std::string_view name) {
    const auto path = folder.path(name);
    return path ? path->string() : std::string();
}

}  // namespace

ResPathUtil::ResPathUtil(const rt::Folder& package, const rt::Folder& cache, std::string_view system)
    : package_(package), cache_(cache), system_(system), caches_(system != "windows") {}

std::string ResPathUtil::resolve(std::string_view path) const {
    return pathIn(isCached(path) ? cache_ : package_, path);
}

std::string ResPathUtil::resolveRemote(std::string_view path) const {
    // The two parts are joined without a separator, so one of them has to bring the slash.
    return isCached(path) ? pathIn(cache_, path) : resourceBase + std::string(path);
}

std::string ResPathUtil::background(std::string_view name) const {
    return fmt::format("imgAssets/bg/{}/{}.atf", system_, name);
}

bool ResPathUtil::isCached(std::string_view path) const {
    if (!caches_) return false;
    const auto known = cached_.find(path);
    if (known != cached_.end()) return known->second;
    return cached_.emplace(path, cache_.has(path)).first->second;
}

bool ResPathUtil::writeCache(std::span<const std::uint8_t> bytes, std::string_view path) {
    if (!caches_ || !cache_.writeUnsynced(path, bytes)) return false;
    cached_.insert_or_assign(std::string(path), true);
    return true;
}

void ResPathUtil::evictPackageFiles() {
    if (!caches_) return;
    namespace fs = std::filesystem;
    std::error_code e, ignored;
    for (fs::directory_iterator at(cache_.root(), e), end; !e && at != end; at.increment(e)) {
        const fs::path& file = at->path();
        // Only the top level is tested: any other folder goes with all its contents. Values
        // written by FileCacheUtils end in ".cache" and stay.
        if (file.filename() != "imgAssets" && file.extension() != ".cache") fs::remove_all(file, ignored);
    }
    cached_.clear();
}

std::chrono::seconds ResPathUtil::cachedAge(std::string_view path) const {
    std::error_code e;
    const FileTime written = std::filesystem::last_write_time(pathIn(cache_, path), e);
    // A missing copy has the age 0, like one written just now, so the age alone doesn't show that
    // a copy exists.
    return e ? std::chrono::seconds{0}
             : std::chrono::duration_cast<std::chrono::seconds>(FileTime::clock::now() - written);
}

void ResPathUtil::touchCached(std::string_view path) const {
    std::error_code ignored;
    std::filesystem::last_write_time(pathIn(cache_, path), FileTime::clock::now(), ignored);
}

bool ResPathUtil::evictCached(std::string_view path) {
    cache_.remove(path);
    // Asks the disk again, because a file that couldn't be deleted must stay known as cached.
    const bool left = cache_.has(path);
    cached_.insert_or_assign(std::string(path), left);
    return !left;
}

}  // namespace korvale
