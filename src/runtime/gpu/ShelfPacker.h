#pragma once

#include <functional>
#include <optional>
#include <vector>

namespace rt::gpu {

// Finds room for rectangles on square pages, and takes it back. A page is cut into shelves as high as what
// stands on them; a shelf that has become empty joins its empty neighbours.
class ShelfPacker {
public:
    struct Spot {
        int page = 0, x = 0, y = 0, width = 0, height = 0;
    };

    explicit ShelfPacker(int pageSize) : pageSize_(pageSize) {}

    int pages() const { return int(pages_.size()); }
    void addPages(int count);
    // Nothing where none of the pages that may be used has room.
    std::optional<Spot> take(int width, int height, const std::function<bool(int page)>& mayUse = {});
    void giveBack(const Spot& spot);

private:
    struct Span {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Span> free;
    };
    using Page = std::vector<Shelf>;

    bool empty(const Shelf& shelf) const { return shelf.free.size() == 1 && shelf.free[0].width == pageSize_; }

    int pageSize_;
    std::vector<Page> pages_;
};

}  // namespace rt::gpu
