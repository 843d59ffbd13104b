#pragma once

#include "runtime/files/Folder.h"

#include <minizip/zip.h>

#include <map>
#include <string>

namespace rt {

// Creates a ZIP file with these files. `at`: path for a temporary file.
inline Data zipOf(const std::filesystem::path& at, const std::map<std::string, std::string>& files) {
    const zipFile zip = zipOpen64(at.c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, text] : files) {
        zip_fileinfo info{};
        zipOpenNewFileInZip(zip, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, 9);
        zipWriteInFileInZip(zip, text.data(), unsigned(text.size()));
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    return *readFile(at);
}

}  // namespace rt
