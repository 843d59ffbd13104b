#pragma once

#include <functional>
#include <optional>
#include <vector>

namespace rt::gpu {

// Allocates rectangles on square atlas pages. A page is divided into shelves as high as their content; adjacent empty
// shelves are merged.
class ShelfPacker {
public:
    struct Spot {
        int page = 0, x = 0, y = 0, width = 0, height = 0;
    };

    explicit ShelfPacker(int pageSize) : pageSize_(pageSize) {}

    void addPages(int count);
    // Empty if none of the allowed pages has space.
    std::optional<Spot> allocate(int width, int height, const std::function<bool(int page)>& isAllowed = {});
    void release(const Spot& spot);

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
