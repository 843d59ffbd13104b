#pragma once

#include <filesystem>
#include <string>

namespace korvale::packer {

// The font as the game draws it: without Korean letters, and without the hints for coarse pixels that it never uses.
// Of a collection the first. Throws std::runtime_error that begins with the file.
std::string subsetFont(const std::filesystem::path& file);

}  // namespace korvale::packer
