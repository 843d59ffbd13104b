#include "runtime/gpu/OcclusionCulling.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace rt::gpu {
namespace {

constexpr std::size_t maxCovers = 12;
constexpr float large = 10'000;  // pixels: less isn't worth a rectangle of its own

Rect clipOf(const Instance& i) {
    return {i.clip[0], i.clip[1], i.clip[2] - i.clip[0], i.clip[3] - i.clip[1]};
}

bool isUpright(const Instance& i) {
    return i.kind != Instance::Kind::Mesh && i.b == 0 && i.c == 0;
}

// Where a box is all fill: whole pixels that neither its edge nor its line nor a round corner reaches.
Rect inside(const Instance& box) {
    if (box.kind != Instance::Kind::Box || !isUpright(box) || box.a <= 0 || box.d <= 0) return {};
    constexpr float corner = 0.3f;  // of its radius: there a square touches the arc
    const float inset = corner * std::ranges::max(box.shape) + box.lineWidth;
    const Rect whole = box.axes().bound({0, 0, box.width, box.height}), clip = clipOf(box);
    const float x = inset * box.a, y = inset * box.d;
    const float left = std::ceil(std::max(whole.x + x, clip.x)), top = std::ceil(std::max(whole.y + y, clip.y));
    const float right = std::floor(std::min(whole.right() - x, clip.right()));
    const float bottom = std::floor(std::min(whole.bottom() - y, clip.bottom()));
    const Rect fill{left, top, right - left, bottom - top};
    return fill.empty() || fill.area() < large ? Rect{} : fill;
}

bool hides(const Instance& box) {
    return box.first[3] == colourUnit && box.second[3] == colourUnit;
}

// The parts of an area outside of another one, up to four.
void addOutside(const Rect& area, const Rect& hole, std::vector<Rect>& parts) {
    const Rect cut = area.intersected(hole);
    const auto add = [&](const Rect& part) {
        if (!part.empty()) parts.push_back(part);
    };
    add({area.x, area.y, area.width, cut.y - area.y});
    add({area.x, cut.y, cut.x - area.x, cut.height});
    add({cut.right(), cut.y, area.right() - cut.right(), cut.height});
    add({area.x, cut.bottom(), area.width, area.bottom() - cut.bottom()});
}

// Goes from the uppermost instance down; `out` is turned round at the end.
class Taker {
public:
    Taker(const DrawList& list, const Rect& area, DrawList& out) : list_(list), area_(area), out_(out) {}

    void take() {
        out_.clear();
        for (std::size_t b = list_.batches.size(); b-- > 0;) {
            const Batch& batch = list_.batches[b];
            open_ = false;
            for (int i = batch.first + batch.count; i-- > batch.first;) take(batch, list_.instances[std::size_t(i)]);
        }
        std::ranges::reverse(out_.instances);
        std::ranges::reverse(out_.batches);
        int first = 0;
        for (Batch& batch : out_.batches) {
            batch.first = first;
            first += batch.count;
        }
    }

private:
    using Part = Batch::Part;

    void take(const Batch& batch, const Instance& instance) {
        // Masks are drawn as they are: what they leave in the stencil counts.
        if (batch.stencil == Stencil::Increment || batch.stencil == Stencil::Decrement)
            return add(batch, instance, Part::All);
        const Rect bound = boundOf(instance);
        if (!bound.overlaps(area_)) return;
        parts_.assign(1, bound);
        const bool upright = isUpright(instance);
        for (const Rect& cover : covers_) {
            if (cover.intersected(bound) == bound) return;
            if (upright && bound.intersected(cover).area() >= large) cut(cover);
        }
        const Rect inner = batch.mask ? Rect{} : inside(instance);
        if (parts_.size() == 1 && inner.empty()) return add(batch, instance, Part::All);
        const Part innerPart = instance.first == instance.second ? Part::EvenInside : Part::Inside;
        // Parts don't overlap: those that go on with the last batch come first.
        const bool innerFirst = open_ && out_.batches.back().part == innerPart;
        for (const bool inside : {innerFirst, !innerFirst}) {
            others_.clear();
            for (const Rect& part : parts_) {
                const bool both = part.overlaps(inner);
                if (inside && both) others_.push_back(part.intersected(inner));
                if (!inside && both) addOutside(part, inner, others_);
                if (!inside && !both) others_.push_back(part);
            }
            for (const Rect& part : others_) {
                Instance piece = instance;
                piece.clip = {part.x, part.y, part.right(), part.bottom()};
                add(batch, piece, inside ? innerPart : Part::All);
            }
        }
        if (!inner.empty() && hides(instance) && batch.stencil == Stencil::Off) addCover(inner);
    }

    void cut(const Rect& cover) {
        others_.clear();
        for (const Rect& part : parts_) {
            if (part.overlaps(cover))
                addOutside(part, cover, others_);
            else
                others_.push_back(part);
        }
        std::swap(parts_, others_);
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

    void addCover(const Rect& cover) {
        if (covers_.size() < maxCovers) return covers_.push_back(cover);
        const auto least = std::ranges::min_element(covers_, {}, &Rect::area);
        if (least->area() < cover.area()) *least = cover;
    }

    const DrawList& list_;
    const Rect area_;
    DrawList& out_;
    bool open_ = false;  // the last batch of `out` is of the same one of the list
    std::vector<Rect> covers_, parts_, others_;
};

}  // namespace

void cullOccluded(const DrawList& list, const Rect& area, DrawList& out) {
    Taker(list, area, out).take();
}

}  // namespace rt::gpu
