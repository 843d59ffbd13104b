#pragma once

#include "server/match/Record.h"

#include <nlohmann/json.hpp>

#include <filesystem>

namespace korvale::server::match {

// The export of a match: leaves its segments in a folder, under the address that clients are told, and gives what names
// them.
nlohmann::json exportCourse(const Record& record, const std::filesystem::path& folder, const std::string& address);

}  // namespace korvale::server::match
