#pragma once

#include "runtime/base/Current.h"
#include "runtime/gpu/BatchPainter.h"

#include <array>
#include <functional>
#include <optional>
#include <thread>
#include <vector>

namespace rt {
class DisplayObject;
class Stage;
}  // namespace rt

namespace rt::gpu {

// Draws the display list: on the screen, or into images.
class Renderer final : public Current<Renderer> {
public:
    explicit Renderer(Device& device);

    // Draws the stage on the screen if something has changed; says whether it did, and the screen is to be shown. What
    // is there stays while pictures of the next frame are unpacked.
    bool draw(Stage& stage);
    // To be called when nothing has changed for a while: gives back what the frames before needed. After true another
    // frame has to come, since drivers keep what the last ones have read.
    bool trim();
    // What the screen would show.
    ImagePtr frame(Stage& stage);
    // An object with all that it holds, `density` pixels a unit: the part `area` of its own coordinates, or its
    // bounds.
    ImagePtr snapshot(DisplayObject& object, float density = 1, std::optional<Rect> area = {});

    // Images that the GPU draws itself are brought up to date here; see Canvas.
    Signal<Device&> drawingImages;

    Device& device() const { return device_; }

    struct Stats {
        int draws = 0, instances = 0;
    };
    const Stats& figures() const { return figures_; }  // of the last picture

private:
    void paint(int width, int height, const std::function<void()>& work, bool patient = false);
    void unpack(std::vector<ImagePtr> images);
    ImagePtr paintImage(int width, int height, float density, const std::function<void()>& work);
    void flush(bool whole);
    void findChanges(bool whole);
    void send(const Batch& batch);
    void prepare();

    Device& device_;
    TextureAtlas pages_;
    BatchPainter painter_;
    std::array<ProgramPtr, feature::Count> programs_;
    bool prepared_ = false;  // those that screens come to need are there
    BufferPtr buffer_;
    bool fresh_ = true;  // nothing of ours is on the screen yet

    DrawList visible_;  // what of a frame goes to the GPU
    DrawList sent_;
    bool hasLastFrame_ = false;  // `sent_` is the last frame
    // While little moves, frames are drawn here, and only where they differ from the last one; the screen gets a copy.
    TexturePtr backBuffer_;
    bool isKept_ = false;             // the last frame is
    bool searching_ = false;          // for changes, once the frame is gathered
    std::vector<PixelRect> changed_;  // nothing else is drawn on
    PixelRect scissor_;               // the one of them whose turn it is
    bool painting_ = false;
    bool stencilClear_ = false;  // in this picture; most need none
    int width_ = 0, height_ = 0;
    Stats figures_;
    int drawn_ = 0;  // pictures
    int waits_ = 0;  // for images, since the last frame
    std::vector<std::jthread> unpacking_;
    Scope scope_;
};

}  // namespace rt::gpu
