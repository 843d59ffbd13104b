#pragma once

#include <filesystem>
#include <string>

namespace korvale::packer {

// Returns the font without Korean glyphs and without hinting, which the game doesn't use. Takes the first font of a
// collection. Throws std::runtime_error with the file's name.
std::string subsetFont(const std::filesystem::path& file);

}  // namespace korvale::packer
