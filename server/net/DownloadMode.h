#pragma once

#include <optional>
#include <string>

namespace korvale::server {

// Simulated download errors. The caller has to delay the file for `late`.
enum class DownloadMode { whole, late, gone, cut, garbled };

inline std::optional<std::string> simulateDownload(std::string file, DownloadMode mode) {
    if (mode == DownloadMode::gone) return {};
    if (mode == DownloadMode::garbled) return "<html>502</html>";
    if (mode == DownloadMode::cut) file.resize(file.size() / 2);
    return file;
}

}  // namespace korvale::server
