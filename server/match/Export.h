#pragma once

#include "server/match/Record.h"

#include <nlohmann/json.hpp>

#include <filesystem>

namespace korvale::server::match {

// Writes the match's segments into a folder and returns the JSON that lists them. `address` is the URL of that folder
// for clients.
nlohmann::json exportCourse(const Record& record, const std::filesystem::path& folder, const std::string& address);

}  // namespace korvale::server::match
