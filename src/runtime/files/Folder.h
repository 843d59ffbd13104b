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

// Files below one folder, by names like "lasting/version.cache". A name that leaves the folder names no file.
// Failures are logged; the answer says whether it went well.
class Folder {
public:
    explicit Folder(std::filesystem::path root) : root_(std::move(root)) {}

    const std::filesystem::path& root() const { return root_; }
    std::optional<std::filesystem::path> path(std::string_view name) const;

    bool has(std::string_view name) const;
    std::optional<Data> read(std::string_view name) const;

    // Whoever reads meanwhile, or after a crash, sees the old file or the new one, never a part.
    bool write(std::string_view name, std::span<const std::uint8_t> data) const;
    bool write(std::string_view name, std::string_view text) const { return write(name, dataOf(text)); }
    bool writePrivate(std::string_view name, std::span<const std::uint8_t> data) const;  // for the user alone
    bool append(std::string_view name, std::string_view text) const;
    bool remove(std::string_view name) const;

private:
    bool replace(std::string_view name, std::span<const std::uint8_t> data, bool onlyUser) const;

    std::filesystem::path root_;
};

// The folder where an application keeps its files on this device; it is created when it isn't there.
Folder applicationStorage(const std::string& application);

}  // namespace rt
