#pragma once

#include "pictures/SvgParts.h"
#include "server/pictures/PictureTables.h"

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>

namespace korvale::server {

using Picture = std::shared_ptr<const std::string>;  // the bytes of a PNG file

// Draws and caches pictures by path: faces, crests, goods, cups, backgrounds. The same player or club looks the same in
// all pictures. Thread-safe.
class Pictures {
public:
    Pictures(const std::filesystem::path& parts, PictureTables tables) : drawings_(parts), tables_(std::move(tables)) {}

    // Returns null for unknown paths. `scale` is relative to the design size.
    Picture draw(const std::string& path, int scale = 1);

private:
    pictures::SvgParts drawings_;
    PictureTables tables_;
    std::mutex mutex_;
    std::map<std::pair<std::string, int>, Picture> drawn_;
};

// A picture as SVG elements, with its design size and viewBox.
struct Drawing {
    int width = 0, height = 0;
    std::string box, elements;
};
Drawing compose(std::string_view path, const PictureTables& tables);

}  // namespace korvale::server
