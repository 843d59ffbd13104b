/*
 * Packs rectangles into rows. allocate() searches the allowed pages for a free span, takes its
 * left end and, if the shelf was empty, splits off the unused height as a new shelf below.
 * release() undoes this by joining free neighbours. Within a page, shelves stay sorted by y and
 * free spans by x; the merging relies on that.
 */
#include "runtime/gpu/ShelfPacker.h"

#include <algorithm>
#include <climits>

namespace rt::gpu {

void ShelfPacker::addPages(int count) {
    for (; count > 0; --count) pages_.push_back({Shelf{0, pageSize_, {{0, pageSize_}}}});
}

std::optional<ShelfPacker::Spot> ShelfPacker::allocate(int width, int height,
                                                       const std::function<bool(int page)>& isAllowed) {
    // Takes the shelf that wastes the least height. An empty shelf can be cut to size, but is then lost for higher
    // rectangles; this counts as a waste of an eighth of the height.
    Shelf* best = nullptr;
    Span* span = nullptr;
    int page = 0, waste = INT_MAX;
    for (std::size_t p = 0; p < pages_.size(); ++p) {
        if (isAllowed && !isAllowed(int(p))) continue;
        for (Shelf& shelf : pages_[p]) {
            if (shelf.height < height) continue;
            // For a height of 40, an empty shelf counts as 5: a used one of 44 wins with 4, one of
            // 48 loses with 8.
            const int wasted = empty(shelf) ? height / 8 : (shelf.height - height);
            if (wasted >= waste) continue;
            const auto fits = std::ranges::find_if(shelf.free, [&](const Span& s) { return s.width >= width; });
            if (fits == shelf.free.end()) continue;
            best = &shelf;
            span = &*fits;
            page = int(p);
            waste = wasted;
        }
    }
    if (!best) return {};

    const Spot spot{page, span->x, best->y, width, height};
    // Determined before the span shrinks, because the shelf no longer looks empty after that.
    const bool cut = empty(*best) && best->height > height;
    span->x += width;
    span->width -= width;
    if (span->width == 0) best->free.erase(best->free.begin() + (span - best->free.data()));
    if (cut) {
        const Shelf rest{best->y + height, best->height - height, {{0, pageSize_}}};
        best->height = height;
        // Inserting can move the shelves in memory, so `best` mustn't be used afterwards.
        pages_[page].insert(pages_[page].begin() + (best - pages_[page].data()) + 1, rest);
    }
    return spot;
}

void ShelfPacker::release(const Spot& spot) {
    Page& page = pages_.at(spot.page);
    const auto shelf = std::ranges::find(page, spot.y, &Shelf::y);
    if (shelf == page.end()) return;
    auto& free = shelf->free;
    auto next = std::ranges::find_if(free, [&](const Span& s) { return s.x > spot.x; });
    // Joins both sides: with {0, 10} and {30, 70} free, releasing 20 at x = 10 leaves {0, 100}.
    next = free.insert(next, {spot.x, spot.width});
    if (next + 1 != free.end() && next->x + next->width == (next + 1)->x) {
        next->width += (next + 1)->width;
        free.erase(next + 1);
    }
    if (next != free.begin() && (next - 1)->x + (next - 1)->width == next->x) {
        (next - 1)->width += next->width;
        free.erase(next);
    }
    for (std::size_t i = 0; i + 1 < page.size();) {
        if (empty(page[i]) && empty(page[i + 1])) {
            // `i` stays where it is, so that a run of several empty shelves becomes one.
            page[i].height += page[i + 1].height;
            page.erase(page.begin() + std::ptrdiff_t(i) + 1);
        } else {
            ++i;
        }
    }
}

}  // namespace rt::gpu
