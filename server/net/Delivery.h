#pragma once

#include <optional>
#include <string>

namespace korvale::server {

// The ways in which files arrive at clients.
enum class Delivery { whole, late, gone, cut, garbled };

inline std::optional<std::string> delivered(std::string file, Delivery how) {
    if (how == Delivery::gone) return {};
    if (how == Delivery::garbled) return "<html>502</html>";
    if (how == Delivery::cut) file.resize(file.size() / 2);
    return file;
}

}  // namespace korvale::server
