/*
 * Turns a stage or a single object into draw calls. The screen and the images both go through
 * paint(), where a callback fills painter_ with a draw list; flush() then culls that list for each
 * dirty area, uploads the visible instances and lets send() issue one instanced call per batch.
 * The atlas can also call flush() halfway, before it moves images that the list refers to. Screen
 * frames are compared with lastList_, so whatever makes that list or its textures outdated has to
 * reset hasLastFrame_.
 */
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

constexpr int startupFrames = 20;  // programs are prepared only after these frames, to start faster

// The features of a batch's program. Programs are slow to create and need memory, so there are only a few: boxes;
// pictures; both with triangles; everything rare; and three fast ones without edges (box interiors with a gradient,
// those of one colour, plain pictures).
int featuresOf(const Batch& batch) {
    using namespace feature;
    constexpr int allKinds = Box | Picture | Mesh, rare = Special | Clip | Filter | Mask;
    if (batch.part != Batch::Part::All) return Box | (batch.part == Batch::Part::Inside ? Gradient : 0);
    if (batch.stencil == Stencil::Increment) return allKinds | Soft | rare | Cut;
    if (batch.filter || batch.mask || (batch.features & rare)) return allKinds | Soft | rare;
    if (batch.features == Picture) return Picture;
    const int features = batch.features & allKinds;
    // Box alone gives Soft | Box, but Box together with Picture takes the program for all kinds.
    return Soft | (features == Box || features == Picture ? features : allKinds);
}

}  // namespace

Renderer::Renderer(Device& device)
    : device_(device), atlas_(device, [this] { flush(false); }), painter_(atlas_), buffer_(device.makeBuffer(0)) {
    // What the lost device had made is dropped and created anew. isBlank_ makes the next draw()
    // paint even if the stage hasn't changed, and the missing back buffer makes it cover the whole
    // screen.
    device.restored.connect(scope_, [this] {
        atlas_.clear();
        programs_ = {};
        programsReady_ = false;
        backBuffer_.reset();
        buffer_ = device_.makeBuffer(0);
        isBlank_ = true;
    });
}

bool Renderer::draw(Stage& stage) {
    if (device_.lost() || !decoding_.empty()) return false;
    if (!stage.needsDraw() && !isBlank_) {
        if (!programsReady_ && frameCount_ >= startupFrames) preparePrograms();
        return false;
    }
    isBlank_ = false;
    drawingImages.emit(device_);
    comparing_ = true;
    // Without a limit, a screen that needs new images in each frame would never appear.
    constexpr int maxSkippedFrames = 3;
    paint(
        device_.screenWidth(), device_.screenHeight(), [&] { stage.render(painter_); },
        skippedFrames_ < maxSkippedFrames);
    comparing_ = false;  // still set if the frame was incomplete
    device_.setTarget(nullptr);
    if (!atlas_.missing().empty()) {
        decodeInBackground(atlas_.missing());
        ++skippedFrames_;
        // A move in the atlas may have drawn half of this frame already, so the next one can't
        // build on it.
        hasLastFrame_ = false;
        // Asks again, because the changes haven't reached the screen.
        stage.requestDraw(stage.drawRequester());
        return false;
    }
    skippedFrames_ = 0;
    ++frameCount_;
    if (usesBackBuffer_) device_.show(*backBuffer_);
    return true;
}

bool Renderer::trim() {
    if (device_.lost() || !atlas_.trim()) return false;
    // Trimming may have freed or moved textures that lastList_ points to. Without the flag,
    // neither the comparison nor preparePrograms() uses them.
    hasLastFrame_ = false;
    return true;
}

// Decodes the largest images first, on several threads, so that the total time is close to that of the largest one.
void Renderer::decodeInBackground(std::vector<ImagePtr> images) {
    constexpr std::size_t maxThreads = 4;
    std::ranges::sort(images, std::greater{}, [](const ImagePtr& i) { return i->pixelWidth() * i->pixelHeight(); });
    const std::size_t threads = std::min(maxThreads, images.size());
    // Both pointers are shared by the copies of `work`: each thread takes the next index until the
    // list is exhausted, so a thread with small images handles more of them.
    const auto work = [images = std::make_shared<const std::vector<ImagePtr>>(std::move(images)),
                       next = std::make_shared<std::atomic<std::size_t>>(0)] {
        for (std::size_t i = (*next)++; i < images->size(); i = (*next)++) (*images)[i]->pixels();
    };
    // The counter isn't atomic, so these callbacks mustn't run at the same time. The last one
    // clears the threads, which joins them, so it mustn't run on a worker either.
    const auto ended = [this, left = std::make_shared<std::size_t>(threads)](auto&&) {
        if (--*left == 0) decoding_.clear();
    };
    for (std::size_t i = 0; i < threads; ++i) decoding_.push_back(runInBackground(work, bound(scope_, ended)));
}

// `whole`: the draw list holds the complete frame. If images had to move in the atlas halfway through, there is nothing
// to compare, and everything is redrawn.
void Renderer::findDirtyRectangles(bool whole) {
    const Rect screen{0, 0, float(width_), float(height_)};
    std::vector<Rect> areas{screen};
    if (whole && hasLastFrame_) areas = dirtyRectangles(lastList_, painter_.list(), screen);
    // The screen has no stencil buffer. An incomplete frame may still need one.
    const auto usesStencil = [](const Batch& batch) { return batch.stencil != Stencil::Off; };
    const bool direct =
        areas == std::vector{screen} && whole && std::ranges::none_of(painter_.list().batches, usesStencil);
    const bool usedBackBuffer = std::exchange(usesBackBuffer_, !direct);
    if (backBuffer_ && (backBuffer_->shape.width != width_ || backBuffer_->shape.height != height_))
        backBuffer_.reset();
    // The back buffer is outdated if the last frame went straight to the screen. Example: frame 1
    // changes everything and is drawn directly; frame 2 changes one button, but paints the whole
    // picture into the back buffer; from frame 3 on, the button's rectangle is enough.
    if (usesBackBuffer_ && (!backBuffer_ || !usedBackBuffer)) areas = {screen};
    if (usesBackBuffer_ && !backBuffer_)
        backBuffer_ =
            device_.makeTexture({.width = width_, .height = height_, .format = PixelFormat::Screen, .target = true});
    dirty_.clear();
    device_.setTarget(usesBackBuffer_ ? backBuffer_ : nullptr);
    for (const Rect& area : areas) {
        dirty_.push_back({int(area.x), int(area.y), int(area.width), int(area.height)});
        device_.clear({.colour = {{0, 0, 0, 1}}, .scissor = dirty_.back()});
    }
    // After a flush halfway, lastList_ ends up with just the rest of the frame, so it doesn't
    // count as complete. Later flushes of this frame keep the target and the areas, and don't
    // clear them again.
    hasLastFrame_ = whole;
    comparing_ = false;
}

ImagePtr Renderer::frame(Stage& stage) {
    // Read before rendering. The request is renewed afterwards, so that taking a picture doesn't
    // cost the screen its next frame.
    const bool needed = stage.needsDraw();
    drawingImages.emit(device_);
    auto image = paintImage(stage.stageWidth(), stage.stageHeight(), 1, [&] {
        device_.clear({.colour = {{0, 0, 0, 1}}});  // the screen is opaque
        stage.render(painter_);
    });
    if (needed) stage.requestDraw(stage.drawRequester());
    return image;
}

ImagePtr Renderer::snapshot(DisplayObject& object, float density, std::optional<Rect> area) {
    const Rect part = area.value_or(object.localBounds());
    // The tolerance absorbs rounding errors: 100.004 pixels give 100, not 101. An empty area still
    // gets one pixel.
    const int width = std::max(1, int(std::ceil(part.width * density - 0.01f)));
    const int height = std::max(1, int(std::ceil(part.height * density - 0.01f)));
    return paintImage(width, height, density, [&] {
        // Cancels the object's own matrix, moves the corner of `part` to the origin and scales
        // units to pixels.
        painter_.look.matrix =
            Matrix::scaling(density, density) * Matrix::translation(-part.x, -part.y) * object.matrix().inverse();
        object.draw(painter_);
    });
}

ImagePtr Renderer::paintImage(int width, int height, float density, const std::function<void()>& work) {
    // flush() passes lastList_ to the painter for this picture as well, so it no longer describes
    // the screen.
    hasLastFrame_ = false;
    auto image = std::make_shared<Image>(width, height, Image::Format::Rgba, density);
    const TexturePtr target = device_.makeTexture({.width = width, .height = height, .target = true});
    paint(width, height, [&] {
        // Set within the callback, so that a nested call fails in paint() before it can change the
        // target.
        device_.setTarget(target);
        device_.clear({.colour = {{0, 0, 0, 0}}});
        work();
    });
    std::ranges::copy(device_.read({0, 0, width, height}), image->writablePixels().begin());
    device_.setTarget(nullptr);
    return image;
}

void Renderer::paint(int width, int height, const std::function<void()>& work, bool mayWait) {
    // painter_, dirty_ and the sizes are shared by all pictures, so a nested one would spoil the
    // outer one.
    if (painting_) throw std::logic_error("pictures can't be painted recursively");
    painting_ = true;
    stencilClear_ = false;
    dirty_ = {{0, 0, width, height}};
    Scope painting;
    painting.atEnd([this] { painting_ = false; });
    width_ = width;
    height_ = height;
    figures_ = {};
    painter_.begin(width, height);
    atlas_.beginFrame(mayWait);
    guarded(work);
    if (atlas_.missing().empty()) flush(true);
}

void Renderer::flush(bool whole) {
    if (comparing_) findDirtyRectangles(whole);
    for (const PixelRect& area : dirty_) {
        cullOccluded(painter_.list(), {float(area.x), float(area.y), float(area.width), float(area.height)}, visible_);
        const auto& [instances, batches, dirty] = visible_;
        if (instances.empty()) continue;
        // Overwrites the instances of the previous area, whose batches have been sent by then.
        device_.refill(*buffer_, std::as_bytes(std::span(instances)));
        scissor_ = area;
        for (const Batch& batch : batches) send(batch);
        figures_.draws += int(batches.size());
        figures_.instances += int(instances.size());
    }
    painter_.listSent(lastList_);
}

// Creating a program delays the frame that needs it first. The common ones are created while idle, one per call, with
// an empty draw call, because drivers finish a program when it is used.
void Renderer::preparePrograms() {
    // Borrows a real texture from the last frame. Without one, the next idle call tries again.
    const auto shown = std::ranges::find_if(lastList_.batches, &Batch::texture);
    if (!hasLastFrame_ || shown == lastList_.batches.end()) return;
    for (const int features : {feature::Picture | feature::Soft, feature::Mesh, feature::Mesh | feature::Special}) {
        Batch batch;
        batch.texture = shown->texture;
        batch.features = features;
        batch.count = 1;
        if (programs_[featuresOf(batch)]) continue;
        scissor_ = {};
        device_.setTarget(usesBackBuffer_ ? backBuffer_ : nullptr);
        send(batch);
        return device_.setTarget(nullptr);
    }
    // Reached once all three exist, because creating one returns from the loop.
    programsReady_ = true;
}

void Renderer::send(const Batch& batch) {
    // Happens once per picture, but for all dirty areas together, since the later ones won't clear
    // again.
    if (batch.stencil != Stencil::Off && !std::exchange(stencilClear_, true))
        for (const PixelRect& area : dirty_) device_.clear({.stencil = 0, .scissor = area});
    VertexConstants vertex{float(width_), float(height_), 1, 1};
    FragmentConstants fragment;
    if (batch.texture) {
        vertex.pageWidth = float(batch.texture->shape.width);
        vertex.pageHeight = float(batch.texture->shape.height);
    }
    if (batch.filter) {
        // Transposes rows of five into columns of four: for row 1 and column 2, entry 7 goes to 9.
        // The fifth column is the offset, divided by 255.
        for (int row = 0; row < 4; ++row) {
            for (int column = 0; column < 4; ++column)
                fragment.filter[column * 4 + row] = (*batch.filter)[row * 5 + column];
            fragment.filterOffset[row] = (*batch.filter)[row * 5 + 4] / 255;
        }
    }
    if (batch.mask) {
        const Instance& mask = *batch.mask;
        // The inverse leads from the picture back to the mask's own coordinates. The scale is the
        // length of each axis: (3, 4) gives 5.
        const Matrix back = mask.axes().inverse();
        fragment.maskAxes = {back.a, back.b, back.c, back.d};
        fragment.maskPlace = {back.tx, back.ty, mask.width, mask.height};
        fragment.maskCorners = mask.shape;
        fragment.maskScale = {std::hypot(mask.a, mask.b), std::hypot(mask.c, mask.d)};
    }
    const int features = featuresOf(batch);
    ProgramPtr& program = programs_[features];
    if (!program) program = device_.makeProgram(displayProgram(features));

    const auto attributes = instanceAttributes(*buffer_, batch.first);
    const TextureUse texture{.texture = batch.texture, .levels = batch.levels};
    // Refers to the locals above, so the device has to read them before its draw() returns.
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
    // Passes that change the stencil leave the colours alone.
    draw.state.writeColour = batch.stencil == Stencil::Off || batch.stencil == Stencil::Equal;
    device_.draw(draw);
}

}  // namespace rt::gpu
