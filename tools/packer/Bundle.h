#pragma once

#include "pictures/Canvas.h"

#include <filesystem>
#include <string>
#include <vector>

namespace korvale::packer {

// Collects the files of a bundle and writes them as a ZIP file. Throws std::runtime_error with the file's name.
class Bundle {
public:
    explicit Bundle(const std::filesystem::path& drawings) : drawings_(drawings) {}

    // Copies skins (.xml) and sounds, and removes unused glyphs from fonts. An SVG file is a sheet: each <symbol>
    // becomes an image named by its id, with the size of its viewBox or its own width and height. A PNG file becomes an
    // image named by the file.
    void add(const std::filesystem::path& file);
    void write(const std::filesystem::path& zip, pictures::Canvas::Packing packing) const;

private:
    struct Picture {
        std::string name;
        int width, height;               // in pixels
        std::filesystem::path png = {};  // empty for a symbol
    };
    void addSheet(const std::filesystem::path& file);

    std::filesystem::path drawings_;
    std::vector<std::filesystem::path> sheets_, plain_;
    std::vector<Picture> pictures_;
};

}  // namespace korvale::packer
