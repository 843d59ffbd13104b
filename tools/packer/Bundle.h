#pragma once

#include "tools/pictures/Canvas.h"

#include <filesystem>
#include <string>
#include <vector>

namespace korvale::packer {

// Collects what belongs to one bundle and writes it as a ZIP file. What is wrong is thrown as
// std::runtime_error that begins with the file.
class Bundle {
public:
    explicit Bundle(const std::filesystem::path& drawings) : drawings_(drawings) {}

    // Skins (.xml) and sounds are taken as they are, fonts without what the game never draws. An SVG file is a sheet:
    // each <symbol> is a picture named by its id, as large as its viewBox unless it says otherwise. A PNG file is a
    // picture named by the file, drawn at twice its size.
    void add(const std::filesystem::path& file);
    void write(const std::filesystem::path& zip, pictures::Canvas::Packing packing) const;

private:
    struct Picture {
        std::string name;
        int width, height;               // in pixels
        std::filesystem::path png = {};  // empty: a symbol
    };
    void addSheet(const std::filesystem::path& file);

    std::filesystem::path drawings_;
    std::vector<std::filesystem::path> sheets_, plain_;
    std::vector<Picture> pictures_;
};

}  // namespace korvale::packer
