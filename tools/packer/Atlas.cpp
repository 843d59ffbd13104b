#include "tools/packer/Atlas.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace korvale::packer {
namespace {
constexpr int pageSide = 1024;  // pages up to this size share a texture, so that all is drawn together
// Pictures are also shown at a quarter of their size: neighbours must not share a pixel there.
constexpr int step = 4;

int room(int side) {
    return (side + step - 1) / step * step + step;
}
}  // namespace

std::vector<Page> arrange(std::span<Tile> tiles) {
    std::vector<std::size_t> order(tiles.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](std::size_t i) { return std::pair(tiles[i].sheet, -tiles[i].height); });

    std::vector<Page> pages;
    int shared = -1, sheet = 0, x = 0, y = 0, row = 0;  // the page that is being filled in rows, and where
    for (const std::size_t i : order) {
        Tile& tile = tiles[i];
        const int width = room(tile.width), height = room(tile.height);
        if (width > pageSide || height > pageSide) {
            tile.page = int(pages.size());
            pages.push_back({tile.width, tile.height});
            continue;
        }
        if (x + width > pageSide) x = 0, y += row, row = 0;
        if (shared < 0 || sheet != tile.sheet || y + height > pageSide) {
            shared = int(pages.size());
            sheet = tile.sheet;
            pages.emplace_back();
            x = y = row = 0;
        }
        tile.page = shared, tile.x = x, tile.y = y;
        x += width;
        row = std::max(row, height);
        Page& page = pages[std::size_t(shared)];
        page = {std::max(page.width, x), std::max(page.height, y + row)};
    }
    return pages;
}

}  // namespace korvale::packer
