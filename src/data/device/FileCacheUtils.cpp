/*
 * Stores each value as a text file named after its key, in one of two folders. A failed write
 * emits unsaved and isn't reported to the caller.
 */
#include "data/device/FileCacheUtils.h"

#include <algorithm>

namespace korvale {
namespace {
// Keys that differ only in '.' and '_' share a file: "a.b" and "a_b" both give "a_b.cache".
// ResPathUtil::evictPackageFiles() recognises these files by their extension and keeps them.
std::string fileName(std::string_view key) {
    std::string name(key);
    std::replace(name.begin(), name.end(), '.', '_');
    return name + ".cache";
}

// On "windows" both areas are the storage folder itself, so a key has the same file with and
// without `persistent`.
rt::Folder area(const rt::Folder& storage, std::string_view system, const char* name) {
    return system == "windows" ? storage : rt::Folder(storage.root() / "files" / name);
}
}  // namespace

FileCacheUtils::FileCacheUtils(const rt::Folder& storage, std::string_view system)
    : cache_(area(storage, system, "zurn")), persistent_(area(storage, system, "lasting")) {}

std::optional<std::string> FileCacheUtils::getValue(std::string_view key, bool persistent) const {
    const auto data = folder(persistent).read(fileName(key));
    if (!data) return std::nullopt;
    return std::string(rt::textOf(*data));
}

std::string FileCacheUtils::getValue(std::string_view key, const std::string& fallback, bool persistent) {
    if (auto value = getValue(key, persistent)) return *std::move(value);
    setValue(key, fallback, persistent);
    return fallback;
}

void FileCacheUtils::setValue(std::string_view key, std::string_view value, bool persistent) {
    if (!folder(persistent).write(fileName(key), value)) unsaved.emit();
}

bool FileCacheUtils::hasValue(std::string_view key, bool persistent) const {
    return folder(persistent).has(fileName(key));
}

}  // namespace korvale
