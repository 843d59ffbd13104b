#pragma once

#include <span>
#include <vector>

namespace korvale::packer {

struct Tile {
    int width = 0, height = 0;  // in pixels
    int sheet = 0;
    int page = 0, x = 0, y = 0;
};
struct Page {
    int width = 0, height = 0;
};

// Gives every tile its place, with a gap between neighbours, and says how large the pages are. Small tiles of one sheet
// share pages, since they are shown together; one as large as a screen gets a page of its own.
std::vector<Page> arrange(std::span<Tile> tiles);

}  // namespace korvale::packer
