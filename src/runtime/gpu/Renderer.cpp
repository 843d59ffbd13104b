#include "runtime/gpu/Renderer.h"

#include "runtime/Background.h"
#include "runtime/base/Guard.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/OcclusionCulling.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace rt::gpu {
namespace {

constexpr int startOver = 20;  // pictures: nothing holds up the first ones

// The program that a batch needs. Programs are dear to make and to keep: one for boxes, one for pictures, one for both
// and triangles, one for all that is rare, and three without edges for what covers most pixels: insides of boxes, those
// of one colour, and plain pictures.
int abilitiesOf(const Batch& batch) {
    using namespace feature;
    constexpr int allKinds = Box | Picture | Mesh, rare = Special | Clip | Filter | Mask;
    if (batch.part != Batch::Part::All) return Box | (batch.part == Batch::Part::Inside ? Gradient : 0);
    if (batch.stencil == Stencil::Increment) return allKinds | Soft | rare | Cut;
    if (batch.filter || batch.mask || (batch.kinds & rare)) return allKinds | Soft | rare;
    if (batch.kinds == Picture) return Picture;
    const int kinds = batch.kinds & allKinds;
    return Soft | (kinds == Box || kinds == Picture ? kinds : allKinds);
}

}  // namespace

Renderer::Renderer(Device& device)
    : device_(device), pages_(device, [this] { flush(false); }), painter_(pages_), buffer_(device.makeBuffer(0)) {
    device.restored.connect(scope_, [this] {
        pages_.forgetAll();
        programs_ = {};
        prepared_ = false;
        backBuffer_.reset();
        buffer_ = device_.makeBuffer(0);
        fresh_ = true;
    });
}

bool Renderer::draw(Stage& stage) {
    if (device_.lost() || !unpacking_.empty()) return false;
    if (!stage.needsDraw() && !fresh_) {
        if (!prepared_ && drawn_ >= startOver) prepare();
        return false;
    }
    fresh_ = false;
    drawingImages.emit(device_);
    searching_ = true;
    constexpr int maxWaits = 3;  // or a screen that always wants others would never come
    paint(
        device_.screenWidth(), device_.screenHeight(), [&] { stage.render(painter_); }, waits_ < maxWaits);
    searching_ = false;  // a frame that lacks pictures hasn't come so far
    device_.setTarget(nullptr);
    if (!pages_.missing().empty()) {
        unpack(pages_.missing());
        ++waits_;
        hasLastFrame_ = false;
        stage.requestDraw(stage.drawRequester());
        return false;
    }
    waits_ = 0;
    ++drawn_;
    if (isKept_) device_.show(*backBuffer_);
    return true;
}

bool Renderer::trim() {
    if (device_.lost() || !pages_.rest()) return false;
    hasLastFrame_ = false;
    return true;
}

// Largest first, by some threads: together they take as long as the largest one, or little longer.
void Renderer::unpack(std::vector<ImagePtr> images) {
    constexpr std::size_t maxThreads = 4;
    std::ranges::sort(images, std::greater{}, [](const ImagePtr& i) { return i->pixelWidth() * i->pixelHeight(); });
    const std::size_t threads = std::min(maxThreads, images.size());
    const auto work = [images = std::make_shared<const std::vector<ImagePtr>>(std::move(images)),
                       next = std::make_shared<std::atomic<std::size_t>>(0)] {
        for (std::size_t i = (*next)++; i < images->size(); i = (*next)++) (*images)[i]->pixels();
    };
    const auto ended = [this, left = std::make_shared<std::size_t>(threads)](auto&&) {
        if (--*left == 0) unpacking_.clear();
    };
    for (std::size_t i = 0; i < threads; ++i) unpacking_.push_back(runInBackground(work, bound(scope_, ended)));
}

// `whole`: the frame is. Where the GPU's room ran out before, all of it is drawn anew.
void Renderer::findChanges(bool whole) {
    const Rect screen{0, 0, float(width_), float(height_)};
    std::vector<Rect> areas{screen};
    if (whole && hasLastFrame_) areas = changedAreas(sent_, painter_.list(), screen);
    // The screen itself has no stencil. Of a frame whose end isn't known yet, nobody knows whether it needs one.
    const auto usesStencil = [](const Batch& batch) { return batch.stencil != Stencil::Off; };
    const bool direct =
        areas == std::vector{screen} && whole && std::ranges::none_of(painter_.list().batches, usesStencil);
    const bool wasKept = std::exchange(isKept_, !direct);
    if (backBuffer_ && (backBuffer_->shape.width != width_ || backBuffer_->shape.height != height_))
        backBuffer_.reset();
    if (isKept_ && (!backBuffer_ || !wasKept)) areas = {screen};
    if (isKept_ && !backBuffer_)
        backBuffer_ =
            device_.makeTexture({.width = width_, .height = height_, .format = PixelFormat::Screen, .target = true});
    changed_.clear();
    device_.setTarget(isKept_ ? backBuffer_ : nullptr);
    for (const Rect& area : areas) {
        changed_.push_back({int(area.x), int(area.y), int(area.width), int(area.height)});
        device_.clear({.colour = {{0, 0, 0, 1}}, .scissor = changed_.back()});
    }
    hasLastFrame_ = whole;
    searching_ = false;
}

ImagePtr Renderer::frame(Stage& stage) {
    const bool needed = stage.needsDraw();
    drawingImages.emit(device_);
    auto image = paintImage(stage.stageWidth(), stage.stageHeight(), 1, [&] {
        device_.clear({.colour = {{0, 0, 0, 1}}});  // nobody sees through a screen
        stage.render(painter_);
    });
    if (needed) stage.requestDraw(stage.drawRequester());
    return image;
}

ImagePtr Renderer::snapshot(DisplayObject& object, float density, std::optional<Rect> area) {
    const Rect part = area.value_or(object.localBounds());
    const int width = std::max(1, int(std::ceil(part.width * density - 0.01f)));
    const int height = std::max(1, int(std::ceil(part.height * density - 0.01f)));
    return paintImage(width, height, density, [&] {
        painter_.look.matrix =
            Matrix::scaling(density, density) * Matrix::translation(-part.x, -part.y) * object.matrix().inverse();
        object.draw(painter_);
    });
}

ImagePtr Renderer::paintImage(int width, int height, float density, const std::function<void()>& work) {
    hasLastFrame_ = false;
    auto image = std::make_shared<Image>(width, height, Image::Format::Rgba, density);
    const TexturePtr target = device_.makeTexture({.width = width, .height = height, .target = true});
    paint(width, height, [&] {
        device_.setTarget(target);
        device_.clear({.colour = {{0, 0, 0, 0}}});
        work();
    });
    std::ranges::copy(device_.read({0, 0, width, height}), image->writablePixels().begin());
    device_.setTarget(nullptr);
    return image;
}

void Renderer::paint(int width, int height, const std::function<void()>& work, bool patient) {
    if (painting_) throw std::logic_error("a picture can't be painted while another is");
    painting_ = true;
    stencilClear_ = false;
    changed_ = {{0, 0, width, height}};
    Scope painting;
    painting.atEnd([this] { painting_ = false; });
    width_ = width;
    height_ = height;
    figures_ = {};
    painter_.begin(width, height);
    pages_.beginFrame(patient);
    guarded(work);
    if (pages_.missing().empty()) flush(true);
}

void Renderer::flush(bool whole) {
    if (searching_) findChanges(whole);
    for (const PixelRect& area : changed_) {
        cullOccluded(painter_.list(), {float(area.x), float(area.y), float(area.width), float(area.height)}, visible_);
        const auto& [instances, batches, fresh] = visible_;
        if (instances.empty()) continue;
        device_.refill(*buffer_, std::as_bytes(std::span(instances)));
        scissor_ = area;
        for (const Batch& batch : batches) send(batch);
        figures_.draws += int(batches.size());
        figures_.instances += int(instances.size());
    }
    painter_.sent(sent_);
}

// Making a program holds up the frame that needs it first. Those that most screens come to need are made while nothing
// changes, one at a time, and draw nothing: drivers finish a program when it is used.
void Renderer::prepare() {
    const auto shown = std::ranges::find_if(sent_.batches, &Batch::texture);
    if (!hasLastFrame_ || shown == sent_.batches.end()) return;
    for (const int kinds : {feature::Picture | feature::Soft, feature::Mesh, feature::Mesh | feature::Special}) {
        Batch batch;
        batch.texture = shown->texture;
        batch.kinds = kinds;
        batch.count = 1;
        if (programs_[abilitiesOf(batch)]) continue;
        scissor_ = {};
        device_.setTarget(isKept_ ? backBuffer_ : nullptr);
        send(batch);
        return device_.setTarget(nullptr);
    }
    prepared_ = true;
}

void Renderer::send(const Batch& batch) {
    if (batch.stencil != Stencil::Off && !std::exchange(stencilClear_, true))
        for (const PixelRect& area : changed_) device_.clear({.stencil = 0, .scissor = area});
    VertexConstants vertex{float(width_), float(height_), 1, 1};
    FragmentConstants fragment;
    if (batch.texture) {
        vertex.pageWidth = float(batch.texture->shape.width);
        vertex.pageHeight = float(batch.texture->shape.height);
    }
    if (batch.filter) {
        for (int row = 0; row < 4; ++row) {
            for (int column = 0; column < 4; ++column)
                fragment.filter[column * 4 + row] = (*batch.filter)[row * 5 + column];
            fragment.filterOffset[row] = (*batch.filter)[row * 5 + 4] / 255;
        }
    }
    if (batch.mask) {
        const Instance& mask = *batch.mask;
        const Matrix back = mask.axes().inverse();
        fragment.maskAxes = {back.a, back.b, back.c, back.d};
        fragment.maskPlace = {back.tx, back.ty, mask.width, mask.height};
        fragment.maskCorners = mask.shape;
        fragment.maskScale = {std::hypot(mask.a, mask.b), std::hypot(mask.c, mask.d)};
    }
    const int abilities = abilitiesOf(batch);
    ProgramPtr& program = programs_[abilities];
    if (!program) program = device_.makeProgram(displayProgram(abilities));

    const auto attributes = instanceAttributes(*buffer_, batch.first);
    const TextureUse texture{.texture = batch.texture, .levels = batch.levels};
    Draw draw;
    draw.program = program.get();
    draw.kind = Draw::Kind::Fan;
    draw.attributes = attributes;
    draw.count = 4;
    draw.instances = batch.count;
    if (batch.texture) draw.textures = {&texture, 1};
    draw.vertexConstants = bytesOf(vertex);
    draw.fragmentConstants = bytesOf(fragment);
    draw.state.scissor = scissor_;
    draw.state.stencil = batch.stencil;
    draw.state.stencilLevel = batch.stencilLevel;
    draw.state.writeColour = batch.stencil == Stencil::Off || batch.stencil == Stencil::Equal;
    device_.draw(draw);
}

}  // namespace rt::gpu
