#pragma once

#include "pictures/SvgParts.h"
#include "server/pictures/Footballer.h"

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>

namespace korvale::server {

using Picture = std::shared_ptr<const std::string>;  // the bytes of a PNG file

// Draws what clients ask for by path: faces, crests, goods, cups, backgrounds. A path always gives the same
// picture, and all pictures of one player or club show the same face or crest. Safe from any thread.
class Pictures {
public:
    Pictures(const std::filesystem::path& parts, Footballers known) : drawings_(parts), known_(std::move(known)) {}

    // Nothing for a path outside the picture folders. Scale 2 gives twice the size that the screens are laid out for.
    Picture draw(const std::string& path, int scale = 1);

private:
    pictures::SvgParts drawings_;
    Footballers known_;
    std::mutex mutex_;
    std::map<std::pair<std::string, int>, Picture> drawn_;
};

// The drawing of a path as SVG elements that use the parts; its size in design units comes with it.
struct Drawing {
    int width = 0, height = 0;
    std::string box, elements;
};
Drawing compose(std::string_view path, const Footballers& known);

}  // namespace korvale::server
