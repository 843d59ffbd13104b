/*
 * Finds out which areas differ between two frames, so that only those need drawing again. Two
 * cursors walk through the instances of both frames; equal ones advance together, while the bounds
 * of the others go into a small set of rectangles, which merges those that are close. The
 * comparison relies on batches that follow each other without gaps and cover the instances in
 * order.
 */
#include "runtime/gpu/DrawList.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>
#include <utility>

namespace rt::gpu {
namespace {

Rect wholePixels(const Rect& area) {
    const float x = std::floor(area.x), y = std::floor(area.y);
    return {x, y, std::ceil(area.right()) - x, std::ceil(area.bottom()) - y};
}

class DirtyRectangles {
public:
    explicit DirtyRectangles(const Rect& whole) : whole_(whole) {}

    void add(const Rect& area) {
        Rect added = wholePixels(area).intersected(whole_);
        if (added.empty()) return;
        for (std::size_t i = 0; i < all.size();) {
            // Overlapping or near areas are joined. Two squares of 100 x 100 with a gap of 50
            // between them waste 25,000 - 20,000 = 5,000 pixels, less than another rectangle
            // costs.
            if (extra(added, all[i]) > rectangleCost) {
                ++i;
                continue;
            }
            added = added.united(all[i]);
            all.erase(all.begin() + std::ptrdiff_t(i));
            // The grown rectangle may now reach some that were passed over before, so the search
            // restarts.
            i = 0;
        }
        all.push_back(added);
        if (all.size() > maxCount) mergeNearest();
    }
    bool coverMost() const {
        float covered = 0;
        // Summing is exact, since add leaves no two rectangles overlapping.
        for (const Rect& each : all) covered += each.area();
        return covered > whole_.area() * 0.75f;
    }

    std::vector<Rect> all;

private:
    static constexpr std::size_t maxCount = 4;
    static constexpr float rectangleCost = 20'000;  // in pixels: the overhead of drawing another rectangle

    // Unchanged pixels that would be redrawn if both were merged. 0 if they overlap.
    static float extra(const Rect& a, const Rect& b) {
        return a.overlaps(b) ? 0 : a.united(b).area() - a.area() - b.area();
    }
    void mergeNearest() {
        std::size_t first = 0, second = 1;
        for (std::size_t i = 0; i < all.size(); ++i)
            for (std::size_t j = i + 1; j < all.size(); ++j)
                if (extra(all[i], all[j]) < extra(all[first], all[second])) first = i, second = j;
        const Rect both = all[first].united(all[second]);
        // second is greater than first, so erasing it first keeps the other index valid.
        all.erase(all.begin() + std::ptrdiff_t(second));
        all.erase(all.begin() + std::ptrdiff_t(first));
        add(both);
    }

    const Rect whole_;
};

// A position in a list's instances, with the batch that contains it.
struct Cursor {
    const DrawList& list;
    std::size_t at = 0, batch = 0;

    bool ended() const { return at == list.instances.size(); }
    void step(std::size_t count, DirtyRectangles* changed = nullptr) {
        for (; count > 0; --count, ++at)
            if (changed) changed->add(boundOf(list.instances[at]));
        // Also skips empty batches, and so finds the right batch even for a count of 0.
        while (batch < list.batches.size() && at >= std::size_t(list.batches[batch].first + list.batches[batch].count))
            ++batch;
    }
};

bool sameInstance(const Instance& a, const Instance& b) {
    // Compares bytes, which works because the fields fill the struct without padding; unused takes
    // the last byte.
    return std::memcmp(&a, &b, sizeof a) == 0;
}

template <class T>
bool sameValue(const std::shared_ptr<T>& a, const std::shared_ptr<T>& b, auto same) {
    return a == b || (a && b && same(*a, *b));
}

bool sameBatch(const Batch& a, const Batch& b) {
    return a.texture == b.texture && a.stencil == b.stencil && a.stencilLevel == b.stencilLevel &&
           sameValue(a.filter, b.filter, std::equal_to()) && sameValue(a.mask, b.mask, sameInstance);
}

bool same(const Cursor& a, const Cursor& b, std::size_t aheadA, std::size_t aheadB) {
    const std::size_t i = a.at + aheadA, j = b.at + aheadB;
    if (i >= a.list.instances.size() || j >= b.list.instances.size()) return false;
    if (!sameInstance(a.list.instances[i], b.list.instances[j])) return false;
    Cursor x = a, y = b;
    x.step(aheadA);
    y.step(aheadB);
    return sameBatch(a.list.batches[x.batch], b.list.batches[y.batch]);
}

// Returns how many instances were removed and added here, up to the next equal pair.
std::pair<std::size_t, std::size_t> differing(const Cursor& before, const Cursor& now, std::size_t maxDistance) {
    // Nearest matches come first: if the next instances are equal again, one inserted is found
    // with both = 1 as {0, 1}, one replaced with both = 2 as {1, 1}.
    for (std::size_t both = 1; both <= maxDistance; ++both)
        for (std::size_t removed = 0; removed <= both; ++removed)
            if (same(before, now, removed, both - removed)) return {removed, both - removed};
    // Nothing matched nearby, so one of each is taken as changed, which keeps the caller's loop
    // moving.
    return {1, 1};
}

}  // namespace

Rect boundOf(const Instance& i) {
    const Rect clip{i.clip[0], i.clip[1], i.clip[2] - i.clip[0], i.clip[3] - i.clip[1]};
    if (i.kind == Instance::Kind::Mesh) {
        // The four points are (a, b), (c, d), (tx, ty) and (width, height).
        const auto [left, right] = std::minmax({i.a, i.c, i.tx, i.width});
        const auto [top, bottom] = std::minmax({i.b, i.d, i.ty, i.height});
        return Rect{left, top, right - left, bottom - top}.grown(1).intersected(clip);
    }
    const Rect bound = i.axes().bound({0, 0, i.width, i.height});
    if (i.b != 0 || i.c != 0) return bound.grown(1).intersected(clip);
    return wholePixels(bound).intersected(clip);  // the smoothed edge of an axis-aligned box stays inside its pixels
}

void DrawList::clear() {
    instances.clear();
    batches.clear();
    dirty.clear();
}

// Matches equal instances of both frames in order. All others were added, removed or changed.
std::vector<Rect> dirtyRectangles(const DrawList& before, const DrawList& now, const Rect& whole) {
    DirtyRectangles changed(whole);
    // A picture whose pixels changed can have an identical instance, which the comparison below
    // would pass over.
    for (const Rect& area : now.dirty) changed.add(area);
    int searches = 256;  // long-range searches; after so many differences they no longer pay off
    Cursor a{before}, b{now};
    while (!a.ended() && !b.ended()) {
        if (same(a, b, 0, 0)) {
            a.step(1);
            b.step(1);
            continue;
        }
        if (changed.coverMost()) return {whole};  // not worth comparing the rest
        // A distance of 16 costs up to 152 comparisons per search, one of 2 at most 5.
        const auto [removed, added] = differing(a, b, searches-- > 0 ? 16 : 2);
        a.step(removed, &changed);
        b.step(added, &changed);
    }
    // At least one list has ended, so what is left in the other has no partner.
    a.step(before.instances.size() - a.at, &changed);
    b.step(now.instances.size() - b.at, &changed);
    return std::move(changed.all);
}

}  // namespace rt::gpu
