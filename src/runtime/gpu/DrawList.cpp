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

class Areas {
public:
    explicit Areas(const Rect& whole) : whole_(whole) {}

    void add(const Rect& area) {
        Rect added = wholePixels(area).intersected(whole_);
        if (added.empty()) return;
        for (std::size_t i = 0; i < all.size();) {
            if (extra(added, all[i]) > apart) {
                ++i;
                continue;
            }
            added = added.united(all[i]);
            all.erase(all.begin() + std::ptrdiff_t(i));
            i = 0;
        }
        all.push_back(added);
        if (all.size() > most) joinNearest();
    }
    bool coverMost() const {
        float covered = 0;
        for (const Rect& each : all) covered += each.area();
        return covered > whole_.area() * 0.75f;
    }

    std::vector<Rect> all;

private:
    static constexpr std::size_t most = 4;
    static constexpr float apart = 20'000;  // pixels that cost no more than an area of its own

    // The pixels that would be drawn for nothing if both were one area; those that overlap always are.
    static float extra(const Rect& a, const Rect& b) {
        return a.overlaps(b) ? 0 : a.united(b).area() - a.area() - b.area();
    }
    void joinNearest() {
        std::size_t first = 0, second = 1;
        for (std::size_t i = 0; i < all.size(); ++i)
            for (std::size_t j = i + 1; j < all.size(); ++j)
                if (extra(all[i], all[j]) < extra(all[first], all[second])) first = i, second = j;
        const Rect both = all[first].united(all[second]);
        all.erase(all.begin() + std::ptrdiff_t(second));
        all.erase(all.begin() + std::ptrdiff_t(first));
        add(both);
    }

    const Rect whole_;
};

// Goes through a list's instances, with the batch that each is in.
struct Walk {
    const DrawList& list;
    std::size_t at = 0, batch = 0;

    bool ended() const { return at == list.instances.size(); }
    void step(std::size_t count, Areas* changed = nullptr) {
        for (; count > 0; --count, ++at)
            if (changed) changed->add(boundOf(list.instances[at]));
        while (batch < list.batches.size() && at >= std::size_t(list.batches[batch].first + list.batches[batch].count))
            ++batch;
    }
};

bool sameInstance(const Instance& a, const Instance& b) {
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

bool same(const Walk& a, const Walk& b, std::size_t aheadA, std::size_t aheadB) {
    const std::size_t i = a.at + aheadA, j = b.at + aheadB;
    if (i >= a.list.instances.size() || j >= b.list.instances.size()) return false;
    if (!sameInstance(a.list.instances[i], b.list.instances[j])) return false;
    Walk x = a, y = b;
    x.step(aheadA);
    y.step(aheadB);
    return sameBatch(a.list.batches[x.batch], b.list.batches[y.batch]);
}

// How many came and went here, until both lists go on alike.
std::pair<std::size_t, std::size_t> differing(const Walk& before, const Walk& now, std::size_t reach) {
    for (std::size_t both = 1; both <= reach; ++both)
        for (std::size_t gone = 0; gone <= both; ++gone)
            if (same(before, now, gone, both - gone)) return {gone, both - gone};
    return {1, 1};
}

}  // namespace

Rect boundOf(const Instance& i) {
    const Rect clip{i.clip[0], i.clip[1], i.clip[2] - i.clip[0], i.clip[3] - i.clip[1]};
    if (i.kind == Instance::Kind::Mesh) {
        const auto [left, right] = std::minmax({i.a, i.c, i.tx, i.width});
        const auto [top, bottom] = std::minmax({i.b, i.d, i.ty, i.height});
        return Rect{left, top, right - left, bottom - top}.grown(1).intersected(clip);
    }
    const Rect bound = i.axes().bound({0, 0, i.width, i.height});
    if (i.b != 0 || i.c != 0) return bound.grown(1).intersected(clip);
    return wholePixels(bound).intersected(
        clip);  // the edge of an upright one fades within the pixels that it runs through
}

void DrawList::clear() {
    instances.clear();
    batches.clear();
    fresh.clear();
}

// Pairs off what both frames show in the same order; all that is left over has come, gone or changed.
std::vector<Rect> changedAreas(const DrawList& before, const DrawList& now, const Rect& whole) {
    Areas changed(whole);
    for (const Rect& area : now.fresh) changed.add(area);
    int searches = 256;  // far ones; where more differs, little is left to win
    Walk a{before}, b{now};
    while (!a.ended() && !b.ended()) {
        if (same(a, b, 0, 0)) {
            a.step(1);
            b.step(1);
            continue;
        }
        if (changed.coverMost()) return {whole};  // and no more time goes into it
        const auto [gone, come] = differing(a, b, searches-- > 0 ? 16 : 2);
        a.step(gone, &changed);
        b.step(come, &changed);
    }
    a.step(before.instances.size() - a.at, &changed);
    b.step(now.instances.size() - b.at, &changed);
    return std::move(changed.all);
}

}  // namespace rt::gpu
