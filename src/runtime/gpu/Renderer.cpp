#include "runtime/gpu/Renderer.h"

#include "runtime/base/Guard.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace rt::gpu {
namespace {

constexpr float One = 4096;  // in the colours of instances

std::int16_t parts(float share) {
    return std::int16_t(std::clamp(share, -7.99f, 7.99f) * One);
}

Rect whole(int width, int height) {
    return {0, 0, float(width), float(height)};
}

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

// Upright plates stand on whole pixels, so that neighbours meet without a gap at every size of the screen. Thin ones
// are lines: equal ones stay equally strong.
Rect onWholePixels(const Rect& area) {
    constexpr float thin = 6;
    const auto side = [](float from, float size) {
        const float start = std::round(from);
        return std::pair(start, size < thin ? std::max(1.f, std::round(size)) : std::round(from + size) - start);
    };
    const auto [x, width] = side(area.x, area.width);
    const auto [y, height] = side(area.y, area.height);
    return {x, y, width, height};
}

Matrix axes(const Instance& instance) {
    return {instance.a, instance.b, instance.c, instance.d, instance.tx, instance.ty};
}

// The level of a picture that comes nearest to a pixel for a pixel.
std::uint8_t levelFor(float imagePixelsAPixel) {
    return imagePixelsAPixel < 1.8f ? 0 : imagePixelsAPixel < 3.6f ? 1 : 2;
}

}  // namespace

Renderer::Renderer(Device& device)
    : device_(device), pages_(device, [this] { flush(); }), buffer_(device.makeBuffer(0)) {
    device.renewed.connect(scope_, [this] {
        pages_.forgetAll();
        programs_ = {};
        buffer_ = device_.makeBuffer(0);
        fresh_ = true;
    });
}

bool Renderer::draw(Stage& stage) {
    if (device_.lost() || !(stage.needsDraw() || fresh_)) return false;
    fresh_ = false;
    device_.setTarget(nullptr);
    device_.clear({.colour = {{0, 0, 0, 1}}, .depth = 1.f, .stencil = 0});
    drawingBelow.emit(device_);
    device_.setTarget(nullptr);
    paint(device_.screenWidth(), device_.screenHeight(), [&] { stage.render(*this); });
    return true;
}

ImagePtr Renderer::frame(Stage& stage) {
    const bool needed = stage.needsDraw();
    auto image = paintImage(stage.stageWidth(), stage.stageHeight(), 1, [&] {
        device_.clear({.colour = {{0, 0, 0, 1}}});  // nobody sees through a screen
        drawingBelow.emit(device_);
        stage.render(*this);
    });
    if (needed) stage.requestDraw();
    return image;
}

ImagePtr Renderer::snapshot(DisplayObject& object, float density, std::optional<Rect> area) {
    const Rect part = area.value_or(object.ownBounds());
    const int width = std::max(1, int(std::ceil(part.width * density - 0.01f)));
    const int height = std::max(1, int(std::ceil(part.height * density - 0.01f)));
    return paintImage(width, height, density, [&] {
        look = {};
        look.matrix =
            Matrix::scaling(density, density) * Matrix::translation(-part.x, -part.y) * object.matrix().inverse();
        object.draw(*this);
    });
}

ImagePtr Renderer::paintImage(int width, int height, float density, const std::function<void()>& work) {
    auto image = std::make_shared<Image>(width, height, Image::Format::Rgba, density);
    const TexturePtr target = device_.makeTexture({.width = width, .height = height, .target = true});
    device_.setTarget(target);
    device_.clear({.colour = {{0, 0, 0, 0}}, .depth = 1.f, .stencil = 0});
    paint(width, height, work);
    std::ranges::copy(device_.read({0, 0, width, height}), image->writablePixels().begin());
    device_.setTarget(nullptr);
    return image;
}

void Renderer::paint(int width, int height, const std::function<void()>& work) {
    if (painting_) throw std::logic_error("a picture can't be painted while another is");
    painting_ = true;
    width_ = width;
    height_ = height;
    figures_ = {};
    masks_.assign(1, {});
    maskShape_.reset();
    skippedMasks_ = openSkippedMasks_ = 0;
    pages_.beginFrame();
    guarded(work);
    flush();
    painting_ = false;
}

void Renderer::flush() {
    if (!instances_.empty()) device_.refill(*buffer_, std::as_bytes(std::span(instances_)));
    for (const Batch& batch : batches_) send(batch);
    figures_.draws += int(batches_.size());
    figures_.instances += int(instances_.size());
    instances_.clear();
    batches_.clear();
    batchOpen_ = false;
    if (maskShape_) maskShape_->sent = true;
}

void Renderer::send(const Batch& batch) {
    int abilities = 0;
    VertexConstants vertex{float(width_), float(height_), 1, 1};
    FragmentConstants fragment;
    if (batch.texture) {
        vertex.pageWidth = float(batch.texture->shape.width);
        vertex.pageHeight = float(batch.texture->shape.height);
    }
    if (batch.filter) {
        abilities |= ability::Filter;
        for (int row = 0; row < 4; ++row) {
            for (int column = 0; column < 4; ++column)
                fragment.filter[column * 4 + row] = (*batch.filter)[row * 5 + column];
            fragment.filterOffset[row] = (*batch.filter)[row * 5 + 4] / 255;
        }
    }
    if (batch.mask) {
        abilities |= ability::Mask;
        const Instance& mask = *batch.mask;
        const Matrix back = axes(mask).inverse();
        fragment.maskAxes = {back.a, back.b, back.c, back.d};
        fragment.maskPlace = {back.tx, back.ty, mask.width, mask.height};
        fragment.maskCorners = mask.shape;
        fragment.maskScale = {std::hypot(mask.a, mask.b), std::hypot(mask.c, mask.d)};
    }
    if (batch.stencil == Stencil::Raise) abilities |= ability::Cut;
    ProgramPtr& program = programs_[abilities];
    if (!program) program = device_.makeProgram(displayProgram(abilities));

    const auto attributes = instanceAttributes(*buffer_, batch.first);
    const TextureUse texture{batch.texture};
    Draw draw;
    draw.program = program.get();
    draw.kind = Draw::Kind::Strip;
    draw.attributes = attributes;
    draw.count = 4;
    draw.instances = batch.count;
    if (batch.texture) draw.textures = {&texture, 1};
    draw.vertexConstants = bytesOf(vertex);
    draw.fragmentConstants = bytesOf(fragment);
    draw.state.stencil = batch.stencil;
    draw.state.stencilLevel = batch.stencilLevel;
    draw.state.writeColour = batch.stencil == Stencil::Off || batch.stencil == Stencil::Equal;
    device_.draw(draw);
}

Rect Renderer::clip() const {
    Rect area = whole(width_, height_);
    if (look.clip) area = area.cut(*look.clip);
    if (const auto& mask = masks_.back().clip) area = area.cut(*mask);
    return area;
}

bool Renderer::shows(const Rect& bound) const {
    return openSkippedMasks_ == 0 && bound.overlaps(clip());
}

Instance& Renderer::add(const Texture* texture, bool filtered) {
    const ColourMatrix* filter = filtered ? look.filter.get() : nullptr;
    const auto fits = [&](const Batch& batch) {
        return (!texture || !batch.texture || texture == batch.texture) &&
               (!filter || !batch.filter || filter == batch.filter.get() || *filter == *batch.filter);
    };
    if (!batchOpen_ || !fits(batches_.back())) {
        const Mask& mask = masks_.back();
        Batch& batch = batches_.emplace_back();
        batch.first = int(instances_.size());
        batch.stencilLevel = mask.stencilLevel;
        if (maskShape_)
            batch.stencil = Stencil::Raise;
        else if (mask.stencilLevel > 0)
            batch.stencil = Stencil::Equal;
        batch.mask = mask.box;
        batchOpen_ = true;
    }
    Batch& batch = batches_.back();
    if (texture) batch.texture = texture;
    if (filter && !batch.filter) batch.filter = look.filter;
    ++batch.count;
    Instance& instance = instances_.emplace_back();
    const Rect area = clip();
    instance.clip = {area.x, area.y, area.right(), area.bottom()};
    return instance;
}

std::array<std::int16_t, 4> Renderer::through(Colour colour) const {
    std::array<float, 4> c{colour.red(), colour.green(), colour.blue(), colour.alpha};
    if (look.filter) {
        const std::array<float, 4> from = c;
        for (int row = 0; row < 4; ++row) {
            const float* m = look.filter->data() + row * 5;
            c[row] =
                std::clamp(m[0] * from[0] + m[1] * from[1] + m[2] * from[2] + m[3] * from[3] + m[4] / 255, 0.f, 1.f);
        }
    }
    const ColourTransform& t = look.colour;
    std::array<std::int16_t, 4> out;
    for (int i = 0; i < 3; ++i) out[i] = parts(std::clamp(c[i] * t.factor[i] + t.offset[i] / 255, 0.f, 1.f));
    out[3] = parts(std::clamp(c[3] * (t.factor[3] + t.offset[3] / 255), 0.f, 1.f));
    return out;
}

void Renderer::box(const Box& box) {
    if (box.area.empty() || look.matrix.determinant() == 0) return;
    const bool seen = box.fill.from.alpha > 0 || box.fill.to.alpha > 0 || (box.line.alpha > 0 && box.lineWidth > 0);
    const Rect bound = look.matrix.bound(box.area);
    if (!(seen || maskShape_) || !shows(bound)) return;
    if (maskShape_) maskShape_->area = maskShape_->area.united(bound);

    Instance& instance = add();
    const Matrix& m = look.matrix;
    const bool plain = m.b == 0 && m.c == 0 && m.a > 0 && m.d > 0 && box.lineWidth == 0 && !maskShape_;
    if (plain && box.corners == std::array<float, 4>{})
        setAxes(instance, {}, onWholePixels(bound));
    else
        setAxes(instance, m, box.area);
    const float most = std::min(box.area.width, box.area.height) / 2;
    for (int i = 0; i < 4; ++i) instance.shape[i] = std::clamp(box.corners[i], 0.f, most);
    instance.first = through(box.fill.from);
    instance.second = box.fill.to == box.fill.from ? instance.first : through(box.fill.to);
    instance.start = box.fill.start;
    instance.end = box.fill.end;
    instance.flags = box.fill.run == Fill::Run::Right ? flag::RunsRight : 0;
    if (box.lineWidth > 0 && box.line.alpha > 0) {
        instance.line = through(box.line);
        instance.lineWidth = box.lineWidth;
    }
}

void Renderer::picture(const ImageRegion& image, const Rect& target, Colour colour, bool smooth) {
    if (!image || target.empty() || look.matrix.determinant() == 0) return;
    const Rect bound = look.matrix.bound(target);
    const Rect part = image.pixels.cut(whole(image.image->pixelWidth(), image.image->pixelHeight()));
    if (part.empty() || !shows(bound)) return;
    const ImagePages::Place place = pages_.place(image.image);
    if (!place.texture) return;
    if (maskShape_) maskShape_->area = maskShape_->area.united(bound);

    const bool letters = image.image->format() == Image::Format::Alpha;
    const bool filtered = look.filter && !letters;
    Instance& instance = add(place.texture, filtered);
    setAxes(instance, look.matrix, target);
    instance.kind = Instance::Kind::Picture;
    instance.shape = {place.x + part.x, place.y + part.y, place.x + part.right(), place.y + part.bottom()};
    instance.layer = std::uint8_t(place.layer);
    instance.flags = std::uint8_t((smooth ? 0 : flag::Rough) | (filtered ? flag::Filtered : 0));
    if (letters) {
        instance.first = through(colour);  // the letters themselves are white
        return;
    }
    const ColourTransform& t = look.colour;
    for (int i = 0; i < 3; ++i) {
        instance.first[i] = parts(t.factor[i]);
        instance.second[i] = parts(t.offset[i] / 255);
    }
    instance.first[3] = parts(std::max(0.f, colour.alpha * (t.factor[3] + t.offset[3] / 255)));
    if (smooth)
        instance.level = levelFor(std::min(part.width / (target.width * std::hypot(look.matrix.a, look.matrix.b)),
                                           part.height / (target.height * std::hypot(look.matrix.c, look.matrix.d))));
}

void Renderer::triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) {
    if (!(colour.alpha > 0 || maskShape_)) return;
    const auto seen = through(colour);
    for (std::size_t i = 0; i + 2 < points.size(); i += 3) {
        const std::array<Point, 4> p{look.matrix * points[i], look.matrix * points[i + 1], look.matrix * points[i + 2],
                                     look.matrix * points[i + 2]};
        const float twiceArea = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
        if (twiceArea == 0) continue;
        const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
        const Rect bound{left - 1, top - 1, right - left + 2, bottom - top + 2};
        if (!shows(bound)) continue;
        if (maskShape_) maskShape_->area = maskShape_->area.united(bound);

        std::array<float, 4> heights{-1, -1, -1, 0};
        for (int edge = 0; edge < 3; ++edge) {
            if (i / 3 >= edges.size() || !(edges[i / 3] & 1 << edge)) continue;
            const Point from = p[edge], to = p[(edge + 1) % 3];
            const float length = distance(from, to);
            if (length == 0) continue;
            heights[edge] = std::abs(twiceArea) / length;
            // Outside, the smoothed edge goes on as a rim half a pixel wide.
            const float out = (twiceArea > 0 ? 0.5f : -0.5f) / length;
            const Point rim{(to.y - from.y) * out, (from.x - to.x) * out};
            addMesh(std::array{from, to, from + rim, to + rim}, {0, 0, 0, 0.5f}, seen);
        }
        addMesh(p, heights, seen);
    }
}

void Renderer::addMesh(const std::array<Point, 4>& p, const std::array<float, 4>& heights,
                       const std::array<std::int16_t, 4>& colour) {
    Instance& instance = add();
    instance.kind = Instance::Kind::Mesh;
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

void Renderer::beginMask() {
    if (maskShape_) {
        ++skippedMasks_;
        ++openSkippedMasks_;
        return;
    }
    batchOpen_ = false;
    maskShape_.emplace(batches_.size());
}

void Renderer::endMask() {
    if (openSkippedMasks_ > 0) {
        --openSkippedMasks_;
        return;
    }
    const MaskShape shape = *maskShape_;
    maskShape_.reset();
    batchOpen_ = false;

    Mask mask = masks_.back();
    const std::size_t batches = batches_.size() - (shape.sent ? 0 : shape.firstBatch);
    const Instance* only = batches == 1 && !shape.sent && batches_.back().count == 1 ? &instances_.back() : nullptr;
    if (batches == 0 && !shape.sent) {
        mask.clip = Rect{};
    } else if (only && only->kind == Instance::Kind::Box && !mask.box) {
        const Rect clip{only->clip[0], only->clip[1], only->clip[2] - only->clip[0], only->clip[3] - only->clip[1]};
        const bool upright = only->b == 0 && only->c == 0, sharp = only->shape == std::array<float, 4>{};
        mask.clip = clip;
        if (upright && sharp)
            mask.clip = clip.cut(axes(*only).bound({0, 0, only->width, only->height}));
        else
            mask.box = std::make_shared<Instance>(*only);
        instances_.pop_back();
        batches_.pop_back();
    } else {
        ++mask.stencilLevel;
        mask.stencilArea = shape.area;
    }
    masks_.push_back(std::move(mask));
}

void Renderer::popMask() {
    if (skippedMasks_ > 0) {
        --skippedMasks_;
        return;
    }
    const Mask ended = masks_.back();
    masks_.pop_back();
    batchOpen_ = false;
    if (ended.stencilLevel == masks_.back().stencilLevel) return;

    // What the mask raised in the stencil is lowered again.
    Batch& batch = batches_.emplace_back();
    batch.first = int(instances_.size());
    batch.count = 1;
    batch.stencil = Stencil::Lower;
    batch.stencilLevel = ended.stencilLevel;
    Instance& instance = instances_.emplace_back();
    setAxes(instance, {}, ended.stencilArea.grown(1));
    instance.clip = {0, 0, float(width_), float(height_)};
}

}  // namespace rt::gpu
