#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

using Data = std::vector<std::uint8_t>;
using SharedData = std::shared_ptr<const Data>;

inline std::string_view textOf(std::span<const std::uint8_t> data) {
    return {reinterpret_cast<const char*>(data.data()), data.size()};
}
inline std::span<const std::uint8_t> dataOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

std::optional<Data> readFile(const std::filesystem::path& path);

// Files below one folder, by names like "lasting/version.cache". Names that lead out of the folder are rejected.
// Failures are logged, and reported by the return value.
class Folder {
public:
    explicit Folder(std::filesystem::path root) : root_(std::move(root)) {}

    const std::filesystem::path& root() const { return root_; }
    std::optional<std::filesystem::path> path(std::string_view name) const;

    bool has(std::string_view name) const;
    std::optional<Data> read(std::string_view name) const;

    // Replaces the file atomically: readers find the old content or the new one, even after a crash.
    bool write(std::string_view name, std::span<const std::uint8_t> data) const;
    bool write(std::string_view name, std::string_view text) const { return write(name, dataOf(text)); }
    bool writePrivate(std::string_view name, std::span<const std::uint8_t> data) const;  // only the user can read it
    // Doesn't wait for the disk, which takes up to some 10 ms: after a power failure, the file may be damaged. For data
    // that can be downloaded again.
    bool writeUnsynced(std::string_view name, std::span<const std::uint8_t> data) const;
    bool remove(std::string_view name) const;

private:
    struct WriteOptions {
        bool onlyUser = false, synced = true;
    };
    bool replace(std::string_view name, std::span<const std::uint8_t> data, WriteOptions options) const;

    std::filesystem::path root_;
};

// The folder for an application's files on this device. It is created if necessary.
Folder applicationStorage(const std::string& application);

}  // namespace rt
