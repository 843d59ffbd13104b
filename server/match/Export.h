#pragma once

#include "server/match/Record.h"

#include <nlohmann/json.hpp>

#include <filesystem>

namespace korvale::server::match {

// Returns the JSON that lists the match's segments for clients. `address` is the URL of the folder with their files,
// which are named by their numbers: 1.bin, 2.bin.
nlohmann::json courseOf(const Record& record, const std::string& address);
// The same, and writes the files into a folder.
nlohmann::json exportCourse(const Record& record, const std::filesystem::path& folder, const std::string& address);

}  // namespace korvale::server::match
