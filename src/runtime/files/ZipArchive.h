#pragma once

#include "runtime/files/Folder.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace rt {

// A ZIP file in memory. Throws std::runtime_error if the data isn't a ZIP file.
class ZipArchive {
public:
    explicit ZipArchive(Data data);
    ~ZipArchive();
    ZipArchive(ZipArchive&&) noexcept;
    ZipArchive& operator=(ZipArchive&&) noexcept;

    struct Entry {
        std::uint64_t directoryAt, number;
        std::uint64_t size, packedSize;
    };
    const std::map<std::string, Entry, std::less<>>& entries() const;

    // Throws std::runtime_error if the file is missing or damaged.
    Data read(std::string_view name) const;

private:
    struct File;
    std::unique_ptr<File> file_;
};

}  // namespace rt
