/*
 * Walks a draw list from the topmost instance down and collects the interiors of opaque boxes as
 * occluders, so that what lies below them can be dropped or cut into visible strips. The rest goes
 * to `out` in reverse, in batches that are split where interiors and edges need different
 * programs. At the end both lists are turned around and the batches get new start indexes. `out`
 * is emptied first, so it must not be the list that is read.
 */
#include "runtime/gpu/OcclusionCulling.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace rt::gpu {
namespace {

constexpr std::size_t maxOccluders = 12;
constexpr float large = 10'000;  // pixels; smaller rectangles aren't worth an instance of their own

Rect clipOf(const Instance& i) {
    return {i.clip[0], i.clip[1], i.clip[2] - i.clip[0], i.clip[3] - i.clip[1]};
}

bool isUpright(const Instance& i) {
    return i.kind != Instance::Kind::Mesh && i.b == 0 && i.c == 0;
}

// The interior of a box in whole pixels, without edge, outline and rounded corners.
Rect inside(const Instance& box) {
    if (box.kind != Instance::Kind::Box || !isUpright(box) || box.a <= 0 || box.d <= 0) return {};
    constexpr float corner = 0.3f;  // of the radius: a square inset by this much stays inside the arc
    // With a radius of 20 the inset is 6. The corner of the inset box is then 14 from the arc's
    // centre on both axes, a distance of 19.8, just within the radius.
    const float inset = corner * std::ranges::max(box.shape) + box.lineWidth;
    const Rect bounds = box.axes().bound({0, 0, box.width, box.height}), clip = clipOf(box);
    const float x = inset * box.a, y = inset * box.d;
    // Rounds inwards, so that partly covered pixels stay with the edge: a range from 16.4 to 194.6
    // becomes 17 to 194.
    const float left = std::ceil(std::max(bounds.x + x, clip.x)), top = std::ceil(std::max(bounds.y + y, clip.y));
    const float right = std::floor(std::min(bounds.right() - x, clip.right()));
    const float bottom = std::floor(std::min(bounds.bottom() - y, clip.bottom()));
    const Rect fill{left, top, right - left, bottom - top};
    return fill.empty() || fill.area() < large ? Rect{} : fill;
}

bool isOpaque(const Instance& box) {
    return box.first[3] == colourUnit && box.second[3] == colourUnit;
}

// Adds the parts of an area outside `hole`, up to four.
void addOutside(const Rect& area, const Rect& hole, std::vector<Rect>& parts) {
    // The upper and lower strips take the full width, the side strips just the height of the cut.
    // An area of 100 x 100 with a hole of 40 x 50 at (20, 30) gives 3000 + 1000 + 2000 + 2000
    // pixels. The callers check first that both overlap.
    const Rect cut = area.intersected(hole);
    const auto add = [&](const Rect& part) {
        if (!part.empty()) parts.push_back(part);
    };
    add({area.x, area.y, area.width, cut.y - area.y});
    add({area.x, cut.y, cut.x - area.x, cut.height});
    add({cut.right(), cut.y, area.right() - cut.right(), cut.height});
    add({area.x, cut.bottom(), area.width, area.bottom() - cut.bottom()});
}

// Visits the instances from top to bottom; `out` is reversed at the end.
class Culler {
public:
    Culler(const DrawList& list, const Rect& area, DrawList& out) : list_(list), area_(area), out_(out) {}

    void cull() {
        out_.clear();
        for (std::size_t b = list_.batches.size(); b-- > 0;) {
            const Batch& batch = list_.batches[b];
            // Output batches copy the state of their source, so pieces of two sources can't share
            // one.
            open_ = false;
            for (int i = batch.first + batch.count; i-- > batch.first;) cull(batch, list_.instances[std::size_t(i)]);
        }
        std::ranges::reverse(out_.instances);
        std::ranges::reverse(out_.batches);
        // The instances of the batches lie one after another, so counts of 3 and 2 give the starts
        // 0 and 3.
        int first = 0;
        for (Batch& batch : out_.batches) {
            batch.first = first;
            first += batch.count;
        }
    }

private:
    using Part = Batch::Part;

    void cull(const Batch& batch, const Instance& instance) {
        // Masks are drawn completely, because they change the stencil.
        if (batch.stencil == Stencil::Increment || batch.stencil == Stencil::Decrement)
            return add(batch, instance, Part::All);
        const Rect bound = boundOf(instance);
        if (!bound.overlaps(area_)) return;
        // The pieces that are still visible; they don't overlap. If the occluders cut all of them
        // away, nothing is added.
        parts_.assign(1, bound);
        const bool upright = isUpright(instance);
        for (const Rect& occluder : occluders_) {
            if (occluder.intersected(bound) == bound) return;
            if (upright && bound.intersected(occluder).area() >= large) cut(occluder);
        }
        // The programs for interiors know no mask, so a masked box gets no separate interior and
        // doesn't become an occluder.
        const Rect inner = batch.mask ? Rect{} : inside(instance);
        if (parts_.size() == 1 && inner.empty()) return add(batch, instance, Part::All);
        const Part innerPart = instance.first == instance.second ? Part::EvenInside : Part::Inside;
        // The order is free, because parts don't overlap. Starts with those that fit the last batch.
        const bool innerFirst = open_ && out_.batches.back().part == innerPart;
        for (const bool inside : {innerFirst, !innerFirst}) {
            scratch_.clear();
            for (const Rect& part : parts_) {
                const bool both = part.overlaps(inner);
                if (inside && both) scratch_.push_back(part.intersected(inner));
                if (!inside && both) addOutside(part, inner, scratch_);
                if (!inside && !both) scratch_.push_back(part);
            }
            for (const Rect& part : scratch_) {
                Instance piece = instance;
                // Only the clip changes. Size and axes stay those of the whole box, so corners and
                // gradient don't shift.
                piece.clip = {part.x, part.y, part.right(), part.bottom()};
                add(batch, piece, inside ? innerPart : Part::All);
            }
        }
        // Added after the instance itself, so it hides just those visited later, which lie below.
        // A box under a stencil test may be drawn in part, so it can't hide anything.
        if (!inner.empty() && isOpaque(instance) && batch.stencil == Stencil::Off) addOccluder(inner);
    }

    void cut(const Rect& occluder) {
        scratch_.clear();
        for (const Rect& part : parts_) {
            if (part.overlaps(occluder))
                addOutside(part, occluder, scratch_);
            else
                scratch_.push_back(part);
        }
        std::swap(parts_, scratch_);
    }

    void add(const Batch& batch, const Instance& instance, Part part) {
        if (!open_ || out_.batches.back().part != part) {
            out_.batches.push_back(batch);
            out_.batches.back().count = 0;
            out_.batches.back().part = part;
            open_ = true;
        }
        ++out_.batches.back().count;
        out_.instances.push_back(instance);
    }

    void addOccluder(const Rect& occluder) {
        // When the list is full, a larger rectangle replaces the smallest. Losing one costs some
        // overdraw, but doesn't change the picture.
        if (occluders_.size() < maxOccluders) return occluders_.push_back(occluder);
        const auto smallest = std::ranges::min_element(occluders_, {}, &Rect::area);
        if (smallest->area() < occluder.area()) *smallest = occluder;
    }

    const DrawList& list_;
    const Rect area_;
    DrawList& out_;
    bool open_ = false;  // the last batch of `out` belongs to the current one of the list
    std::vector<Rect> occluders_, parts_, scratch_;
};

}  // namespace

void cullOccluded(const DrawList& list, const Rect& area, DrawList& out) {
    Culler(list, area, out).cull();
}

}  // namespace rt::gpu
