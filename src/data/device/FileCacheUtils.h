#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"
#include "runtime/files/Folder.h"

#include <optional>
#include <string>
#include <string_view>

namespace korvale {

// Small text values stored on the device, one file each.
class FileCacheUtils : public rt::Current<FileCacheUtils> {
public:
    FileCacheUtils(const rt::Folder& storage, std::string_view system);
    static FileCacheUtils& instance() { return current(); }

    // `persistent` values survive when the cache is cleared.
    std::optional<std::string> getValue(std::string_view key, bool persistent = false) const;
    // Stores and returns `fallback` if the key has no value.
    std::string getValue(std::string_view key, const std::string& fallback, bool persistent = false);
    void setValue(std::string_view key, std::string_view value, bool persistent = false);
    bool hasValue(std::string_view key, bool persistent = false) const;

    rt::Signal<> unsaved;  // a value couldn't be written: the disk is full, or the folder is read-only

    // The folder of downloaded files.
    const rt::Folder& cache() const { return cache_; }

private:
    const rt::Folder& folder(bool persistent) const { return persistent ? persistent_ : cache_; }

    rt::Folder cache_, persistent_;
};

}  // namespace korvale
