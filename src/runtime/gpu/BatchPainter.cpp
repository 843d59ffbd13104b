/*
 * Turns boxes, pictures and triangles into instances, grouped into batches that keep the drawing
 * order. A drawing call first discards what can't be seen; add() then extends the open batch or
 * starts another and returns an instance to fill in. The last entry of masks_ holds the combined
 * effect of the active masks, while maskShape_ is set as long as a mask's shape is being drawn. A
 * batch takes its stencil and mask settings when it opens, so a change of mask must clear
 * batchOpen_. begin() has to come first, because clip() and add() read the bottom entry it puts
 * into masks_.
 */
#include "runtime/gpu/BatchPainter.h"

#include <algorithm>
#include <cmath>

namespace rt::gpu {
namespace {

// Limits the value before the conversion, since a float outside the integer's range would give an
// undefined result. The fraction left after scaling is cut off, not rounded.
std::int16_t toFixedPoint(float fraction) {
    return std::int16_t(std::clamp(fraction, -7.99f, 7.99f) * colourUnit);
}

Rect rectOfSize(int width, int height) {
    return {0, 0, float(width), float(height)};
}

bool isPixelAligned(const Rect& area) {
    const auto isInteger = [](float place) { return place == std::floor(place); };
    return isInteger(area.x) && isInteger(area.y) && isInteger(area.width) && isInteger(area.height);
}

// Stores where the area's top left corner lands as the translation, so that the instance's own
// coordinates run from 0 to width and height along the matrix's axes.
void setAxes(Instance& instance, const Matrix& matrix, const Rect& area) {
    const Point origin = matrix * Point{area.x, area.y};
    instance.a = matrix.a;
    instance.b = matrix.b;
    instance.c = matrix.c;
    instance.d = matrix.d;
    instance.tx = origin.x;
    instance.ty = origin.y;
    instance.width = area.width;
    instance.height = area.height;
}

// Aligns boxes to whole pixels, so that neighbours meet without a gap at any screen size. Thin boxes are lines, whose
// rounded width must not depend on their position.
Rect onWholePixels(const Rect& area) {
    constexpr float thin = 6;
    // Rounds both ends rather than the size: from 10.4, size 20.3 gives 10 to 31, and a neighbour
    // starting at 30.7 also begins at 31. A thin size of 1.4 becomes 1 at any position, where
    // rounding both ends would give 2 from 10.4 but 1 from 10.
    const auto side = [](float from, float size) {
        const float start = std::round(from);
        return std::pair(start, size < thin ? std::max(1.f, std::round(size)) : std::round(from + size) - start);
    };
    const auto [x, width] = side(area.x, area.width);
    const auto [y, height] = side(area.y, area.height);
    return {x, y, width, height};
}

// The mip level closest to one texel per pixel.
int mipLevelFor(const Rect& part, const Rect& target, const Matrix& matrix) {
    // The smaller ratio decides, so the less reduced direction stays sharp: 4 texels per pixel
    // across and 2 down give level 1. The divisors aren't zero, because picture() has turned away
    // empty targets and matrices without a determinant.
    const float texelsPerPixel = std::min(part.width / (target.width * std::hypot(matrix.a, matrix.b)),
                                          part.height / (target.height * std::hypot(matrix.c, matrix.d)));
    return texelsPerPixel < 1.8f ? 0 : texelsPerPixel < 3.6f ? 1 : 2;
}

}  // namespace

void BatchPainter::begin(int width, int height) {
    width_ = width;
    height_ = height;
    look = {};
    list_.clear();
    isComplete_ = true;
    batchOpen_ = false;
    // The bottom entry has no effect on drawing and stays for the whole picture, so that
    // masks_.back() is valid without any mask.
    masks_.assign(1, {});
    maskShape_.reset();
    skippedMasks_ = openSkippedMasks_ = 0;
}

// What was sent can no longer be dropped or changed. Clearing isComplete_ stops hidesAll() from
// discarding the rest as if it were everything, and `sent` tells endMask() that firstBatch no
// longer refers to this list.
void BatchPainter::listSent(DrawList& last) {
    std::swap(last, list_);
    list_.clear();
    isComplete_ = false;
    batchOpen_ = false;
    if (maskShape_) maskShape_->sent = true;
}

Rect BatchPainter::clip() const {
    Rect area = rectOfSize(width_, height_);
    if (look.clip) area = area.intersected(*look.clip);
    // The innermost mask is enough: endMask() starts from a copy of the enclosing one, and the
    // clips it sets already lie within that one's clip.
    if (const auto& mask = masks_.back().clip) area = area.intersected(*mask);
    return area;
}

bool BatchPainter::shows(const Rect& bound) const {
    // While the shape of a nested mask is being drawn, nothing is shown.
    return openSkippedMasks_ == 0 && bound.overlaps(clip());
}

// Whether an opaque box covers the whole picture, so that everything drawn before can be dropped.
bool BatchPainter::hidesAll(const Box& box, const Rect& bound) const {
    const Rect picture = rectOfSize(width_, height_);
    const Matrix& m = look.matrix;
    // Quarter turns count as upright too, since the bound of such a box is exactly the box. Masks
    // rule this out, because dropping the batches would also drop their stencil changes and make
    // maskShape_->firstBatch wrong.
    const bool upright = (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0);
    return isComplete_ && masks_.size() == 1 && !maskShape_ && upright && box.corners == std::array<float, 4>{} &&
           bound.intersected(picture) == picture && clip() == picture &&
           transformed(box.fill.from)[3] == toFixedPoint(1) && transformed(box.fill.to)[3] == toFixedPoint(1);
}

Instance& BatchPainter::add(int features, const Rect& bound, const Texture* texture, bool filtered) {
    constexpr float large = 20'000;  // pixels
    const ColourMatrix* filter = filtered ? look.filter.get() : nullptr;
    const Rect limits = clip(), seen = bound.intersected(limits);
    const float area = seen.area();
    const auto fits = [&](const Batch& batch) {
        // Clip is left out of the comparison, so it never splits a batch. A box of 30,000 pixels
        // doesn't join a batch of pictures, because the combined program would be slower over its
        // large area. One of 10,000 pixels joins if the batch has covered 20,000 or less so far.
        const int own = features & ~feature::Clip, others = batch.features & ~feature::Clip, all = others | own;
        const bool slower = (all != own && area > large) || (all != others && batch.area > large);
        // A batch has room for one texture and one colour matrix. Instances that need neither can
        // join, and equal matrices at different addresses count as the same.
        return !slower && (!texture || !batch.texture || texture == batch.texture) &&
               (!filter || !batch.filter || filter == batch.filter.get() || *filter == *batch.filter);
    };
    if (!batchOpen_ || !fits(list_.batches.back())) {
        const Mask& mask = masks_.back();
        Batch& batch = list_.batches.emplace_back();
        batch.first = int(list_.instances.size());
        batch.stencilLevel = mask.stencilLevel;
        // Increment works only where the stencil equals the enclosing level. Where two triangles
        // of a shape overlap at level 0, the first raises the pixel to 1 and the second leaves it,
        // so a shape counts once.
        if (maskShape_)
            batch.stencil = Stencil::Increment;
        else if (mask.stencilLevel > 0)
            batch.stencil = Stencil::Equal;
        batch.mask = mask.box;
        batchOpen_ = true;
    }
    Batch& batch = list_.batches.back();
    if (texture) batch.texture = texture;
    if (filter && !batch.filter) batch.filter = look.filter;
    batch.features |= features;
    const Rect touched = bound.grown(2);  // with smoothed edges and pixel alignment
    const bool upright = look.matrix.b == 0 && look.matrix.c == 0 && !(features & feature::Mesh);
    // Clip is needed only if the limits cut more than the picture's own edge does. In a picture
    // 1280 wide, a rotated box from 1270 to 1290 does without it unless a narrower clip applies.
    if (!upright && touched.intersected(limits) != touched.intersected(rectOfSize(width_, height_)))
        batch.features |= feature::Clip;
    batch.area += area;
    ++batch.count;
    Instance& instance = list_.instances.emplace_back();
    instance.clip = {limits.x, limits.y, limits.right(), limits.bottom()};
    return instance;
}

std::array<std::int16_t, 4> BatchPainter::transformed(Colour colour) const {
    std::array<float, 4> c{colour.red(), colour.green(), colour.blue(), colour.alpha};
    if (look.filter) {
        // Every row needs the four original channels, so the results must not overwrite them on
        // the way.
        const std::array<float, 4> from = c;
        for (int row = 0; row < 4; ++row) {
            const float* m = look.filter->data() + row * 5;
            c[row] =
                std::clamp(m[0] * from[0] + m[1] * from[1] + m[2] * from[2] + m[3] * from[3] + m[4] / 255, 0.f, 1.f);
        }
    }
    const ColourTransform& t = look.colour;
    std::array<std::int16_t, 4> out;
    for (int i = 0; i < 3; ++i) out[i] = toFixedPoint(std::clamp(c[i] * t.factor[i] + t.offset[i] / 255, 0.f, 1.f));
    // The alpha offset is scaled by the colour's own alpha, unlike the other offsets, so
    // transparent stays transparent. Alpha 0.5 with factor 1 and offset -51 gives 0.5 * (1 - 0.2)
    // = 0.4.
    out[3] = toFixedPoint(std::clamp(c[3] * (t.factor[3] + t.offset[3] / 255), 0.f, 1.f));
    return out;
}

void BatchPainter::box(const Box& box) {
    if (box.area.empty() || look.matrix.determinant() == 0) return;
    // An invisible box still counts as part of a mask's shape, where only its outline matters.
    const bool seen = box.fill.from.alpha > 0 || box.fill.to.alpha > 0 || (box.line.alpha > 0 && box.lineWidth > 0);
    const Rect bound = look.matrix.bound(box.area);
    if (!(seen || maskShape_) || !shows(bound)) return;
    if (maskShape_) maskShape_->area = maskShape_->area.united(bound);
    if (hidesAll(box, bound)) {
        list_.clear();
        batchOpen_ = false;
    }

    Instance& instance = add(feature::Box, bound);
    const Matrix& m = look.matrix;
    // Only a plain filled box moves to whole pixels. Mask shapes keep their exact place, as do
    // boxes with a line, round corners, a rotation or a mirroring. The bound already includes the
    // matrix, so it must not be applied again.
    const bool plain = m.b == 0 && m.c == 0 && m.a > 0 && m.d > 0 && box.lineWidth == 0 && !maskShape_;
    if (plain && box.corners == std::array<float, 4>{})
        setAxes(instance, {}, onWholePixels(bound));
    else
        setAxes(instance, m, box.area);
    // Radii end at half the shorter side: a box of 100 by 30 with corners of 40 gets 15.
    const float maxRadius = std::min(box.area.width, box.area.height) / 2;
    for (int i = 0; i < 4; ++i) instance.shape[i] = std::clamp(box.corners[i], 0.f, maxRadius);
    instance.first = transformed(box.fill.from);
    instance.second = box.fill.to == box.fill.from ? instance.first : transformed(box.fill.to);
    instance.start = box.fill.start;
    instance.end = box.fill.end;
    instance.flags = box.fill.direction == Fill::Direction::Right ? flag::HorizontalGradient : 0;
    if (box.lineWidth > 0 && box.line.alpha > 0) {
        instance.line = transformed(box.line);
        instance.lineWidth = box.lineWidth;
    }
}

void BatchPainter::picture(const ImageRegion& image, const Rect& target, Colour colour) {
    if (!image || target.empty() || look.matrix.determinant() == 0) return;
    const Rect bound = look.matrix.bound(target);
    const Rect part = image.pixels.intersected(rectOfSize(image.image->pixelWidth(), image.image->pixelHeight()));
    // Checked before asking the atlas, so that unseen pictures don't request a place.
    if (part.empty() || !shows(bound)) return;
    const bool isGlyphs = image.image->format() == Image::Format::Alpha;
    const int level = isGlyphs ? 0 : mipLevelFor(part, target, look.matrix);
    const TextureAtlas::Place place = atlas_.place(image.image, level);
    if (!place.texture) return;
    if (maskShape_) maskShape_->area = maskShape_->area.united(bound);

    const bool filtered = look.filter && !isGlyphs;
    const ColourTransform& t = look.colour;
    const auto isFraction = [](float factor) { return factor >= 0 && factor <= 1; };
    const bool special =
        !isGlyphs && (filtered || !std::ranges::all_of(t.factor, isFraction) || t.offset != decltype(t.offset){});
    // The place is measured in texels of the texture's first level. If that isn't level 0, a part
    // at 64 with width 128 in a place at 256 is read from 288 with width 64.
    const float fraction = place.firstLevel == 0 ? 1 : 0.5f;
    const Rect shown{place.x + part.x * fraction, place.y + part.y * fraction, part.width * fraction,
                     part.height * fraction};
    // Plain pictures are axis-aligned and drawn near their own size: their edges fade into the transparent border
    // around them. A part of an image has no border, and must be aligned to whole pixels.
    const float across = bound.width / shown.width, down = bound.height / shown.height;
    const auto isNearOne = [](float size) { return size > 0.7f && size < 1.4f; };
    const bool hasBorder = place.hasBorder && part == rectOfSize(image.image->pixelWidth(), image.image->pixelHeight());
    const bool fits = across == 1 && down == 1 && isPixelAligned(shown) && isPixelAligned(bound);
    const bool plain = level == place.firstLevel && look.matrix.b == 0 && look.matrix.c == 0 && look.matrix.a > 0 &&
                       look.matrix.d > 0 && (fits || (hasBorder && isNearOne(across) && isNearOne(down)));
    const int features = feature::Picture | (special ? feature::Special : 0) | (plain ? 0 : feature::Soft);
    Instance& instance = add(features, bound, place.texture, filtered);
    instance.kind = Instance::Kind::Picture;
    // The overlap is tested in image pixels, but the area recorded is where the picture is drawn,
    // with a margin of one pixel.
    if (place.dirty.overlaps(part)) list_.dirty.push_back(bound.grown(1));
    setAxes(instance, look.matrix, target);
    instance.shape = {shown.x, shown.y, shown.right(), shown.bottom()};
    instance.flags = filtered ? flag::Filtered : 0;
    if (isGlyphs) {
        // The filter is already applied to the colour here, which is why glyphs are never marked
        // as filtered.
        instance.first = transformed(colour);  // glyphs are white
        return;
    }
    for (int i = 0; i < 3; ++i) {
        instance.first[i] = toFixedPoint(t.factor[i]);
        instance.second[i] = toFixedPoint(t.offset[i] / 255);
    }
    instance.first[3] = toFixedPoint(std::max(0.f, colour.alpha * (t.factor[3] + t.offset[3] / 255)));
    // Levels count from the first one the texture holds: level 2 in a texture that starts at level
    // 1 is stored as 1.
    instance.level = std::uint8_t(level - place.firstLevel);
    if (instance.level > 0) list_.batches.back().levels = true;
}

void BatchPainter::triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) {
    if (!(colour.alpha > 0 || maskShape_)) return;
    const auto seen = transformed(colour);
    for (std::size_t i = 0; i + 2 < points.size(); i += 3) {
        // The last corner is repeated, because a mesh instance has four points.
        const std::array<Point, 4> p{look.matrix * points[i], look.matrix * points[i + 1], look.matrix * points[i + 2],
                                     look.matrix * points[i + 2]};
        const float twiceArea = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
        if (twiceArea == 0) continue;
        const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
        // One pixel of margin on every side leaves room for the smoothed rims.
        const Rect bound{left - 1, top - 1, right - left + 2, bottom - top + 2};
        if (!shows(bound)) continue;
        if (maskShape_) maskShape_->area = maskShape_->area.united(bound);

        // An edge that isn't smoothed keeps -1. Bit 0 of the triangle's byte stands for the edge
        // from point 0 to 1, bit 1 for 1 to 2 and bit 2 for 2 to 0, so 5 smooths the first and
        // last.
        std::array<float, 4> heights{-1, -1, -1, 0};
        for (int edge = 0; edge < 3; ++edge) {
            if (i / 3 >= edges.size() || !(edges[i / 3] & 1 << edge)) continue;
            const Point from = p[edge], to = p[(edge + 1) % 3];
            const float length = distance(from, to);
            if (length == 0) continue;
            // The distance of the opposite corner from this edge. For (0,0), (10,0), (0,20),
            // twiceArea is 200 and the first edge is 10 long, giving 20; its rim is (0, -0.5),
            // away from that corner. The sign of twiceArea keeps rims outside for either winding.
            heights[edge] = std::abs(twiceArea) / length;
            // Outside the triangle, the smoothed edge is a rim half a pixel wide.
            const float out = (twiceArea > 0 ? 0.5f : -0.5f) / length;
            const Point rim{(to.y - from.y) * out, (from.x - to.x) * out};
            addMesh(std::array{from, to, from + rim, to + rim}, {0, 0, 0, 0.5f}, seen);
        }
        addMesh(p, heights, seen);
    }
}

void BatchPainter::addMesh(const std::array<Point, 4>& p, const std::array<float, 4>& heights,
                           const std::array<std::int16_t, 4>& colour) {
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    Instance& instance = add(feature::Mesh, {left, top, right - left, bottom - top});
    instance.kind = Instance::Kind::Mesh;
    // The fields of the matrix and size hold the four corners instead, already in pixels, so code
    // that reads them must check the kind first.
    instance.a = p[0].x;
    instance.b = p[0].y;
    instance.c = p[1].x;
    instance.d = p[1].y;
    instance.tx = p[2].x;
    instance.ty = p[2].y;
    instance.width = p[3].x;
    instance.height = p[3].y;
    instance.shape = heights;
    instance.first = instance.second = colour;
}

void BatchPainter::beginMask() {
    if (maskShape_) {
        // Two counters are needed, because a nested mask's endMask() and popMask() come at
        // different times: one ends with the shape, the other with the mask.
        ++skippedMasks_;
        ++openSkippedMasks_;
        return;
    }
    batchOpen_ = false;
    maskShape_.emplace(list_.batches.size());
}

void BatchPainter::endMask() {
    if (openSkippedMasks_ > 0) {
        --openSkippedMasks_;
        return;
    }
    const MaskShape shape = *maskShape_;
    maskShape_.reset();
    batchOpen_ = false;

    Mask mask = masks_.back();
    // If a part was sent, the list has started anew and the count says nothing about the whole
    // shape, so the shortcuts below are closed to it.
    const std::size_t batches = list_.batches.size() - (shape.sent ? 0 : shape.firstBatch);
    const Instance* only =
        batches == 1 && !shape.sent && list_.batches.back().count == 1 ? &list_.instances.back() : nullptr;
    if (batches == 0 && !shape.sent) {
        // A mask without any shape hides everything drawn under it.
        mask.clip = Rect{};
    } else if (only && only->kind == Instance::Kind::Box && !mask.box) {
        const Rect clip{only->clip[0], only->clip[1], only->clip[2] - only->clip[0], only->clip[3] - only->clip[1]};
        const bool upright = only->b == 0 && only->c == 0, sharp = only->shape == std::array<float, 4>{};
        mask.clip = clip;
        if (upright && sharp)
            mask.clip = clip.intersected(only->axes().bound({0, 0, only->width, only->height}));
        else
            mask.box = std::make_shared<Instance>(*only);
        // The box now lives on in the mask, so its instance and batch must go together, or it
        // would also change the stencil.
        list_.instances.pop_back();
        list_.batches.pop_back();
    } else {
        // The shape's pixels now hold this higher level, which later batches compare with. A
        // second box that a mask can't hold beside its first also ends up here.
        ++mask.stencilLevel;
        mask.stencilArea = shape.area;
    }
    masks_.push_back(std::move(mask));
}

void BatchPainter::popMask() {
    if (skippedMasks_ > 0) {
        --skippedMasks_;
        return;
    }
    const Mask ended = masks_.back();
    masks_.pop_back();
    batchOpen_ = false;
    // At an equal level the mask was only a clip or a box, and left nothing in the stencil.
    if (ended.stencilLevel == masks_.back().stencilLevel) return;

    // Resets the stencil to its value before the mask.
    Batch& batch = list_.batches.emplace_back();
    batch.first = int(list_.instances.size());
    batch.count = 1;
    batch.features = feature::Box;
    batch.stencil = Stencil::Decrement;
    // Only pixels at the ended level are lowered, so the box may safely be larger than the shape.
    // It bypasses add(), because the current clip and mask must not limit it, and batchOpen_ stays
    // false so that no drawing joins this batch.
    batch.stencilLevel = ended.stencilLevel;
    Instance& instance = list_.instances.emplace_back();
    setAxes(instance, {}, ended.stencilArea.grown(1));
    instance.clip = {0, 0, float(width_), float(height_)};
}

}  // namespace rt::gpu
