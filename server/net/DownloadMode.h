#pragma once

#include <optional>
#include <string>

namespace korvale::server {

// The ways in which files arrive at clients.
enum class DownloadMode { whole, late, gone, cut, garbled };

inline std::optional<std::string> delivered(std::string file, DownloadMode how) {
    if (how == DownloadMode::gone) return {};
    if (how == DownloadMode::garbled) return "<html>502</html>";
    if (how == DownloadMode::cut) file.resize(file.size() / 2);
    return file;
}

}  // namespace korvale::server
