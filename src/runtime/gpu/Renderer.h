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

// Draws the display list, on the screen or into images.
class Renderer final : public Current<Renderer> {
public:
    explicit Renderer(Device& device);

    // Draws the stage if something has changed, and returns whether it did; the caller then presents the frame. While
    // new images are being decoded, the screen keeps the previous frame.
    bool draw(Stage& stage);
    // Call when idle: frees textures over the memory budget. If it returns true, draw another frame: drivers keep the
    // textures of the last one alive.
    bool trim();
    // The current picture of the stage.
    ImagePtr frame(Stage& stage);
    // Draws an object and its children: `area` in local coordinates, or its bounds. `density`: pixels per unit.
    ImagePtr snapshot(DisplayObject& object, float density = 1, std::optional<Rect> area = {});

    // Emitted before each frame to update the images drawn by the GPU; see Canvas.
    Signal<Device&> drawingImages;

    Device& device() const { return device_; }

    struct Stats {
        int draws = 0, instances = 0;
    };
    const Stats& figures() const { return figures_; }  // of the last frame or image

private:
    void paint(int width, int height, const std::function<void()>& work, bool mayWait = false);
    void decodeInBackground(std::vector<ImagePtr> images);
    ImagePtr paintImage(int width, int height, float density, const std::function<void()>& work);
    void flush(bool whole);
    void findDirtyRectangles(bool whole);
    void send(const Batch& batch);
    void preparePrograms();

    Device& device_;
    TextureAtlas atlas_;
    BatchPainter painter_;
    std::array<ProgramPtr, feature::Count> programs_;
    bool programsReady_ = false;  // the common programs exist
    BufferPtr buffer_;
    bool isBlank_ = true;  // nothing has been drawn on the screen yet

    DrawList visible_;  // the visible part of a draw list
    DrawList lastList_;
    bool hasLastFrame_ = false;  // `lastList_` is the complete last frame
    // While little changes, frames are drawn here, and only their dirty rectangles. The screen gets a copy.
    TexturePtr backBuffer_;
    bool usesBackBuffer_ = false;   // the last frame was drawn there
    bool comparing_ = false;        // compare the next draw list with the last frame
    std::vector<PixelRect> dirty_;  // drawing is limited to these
    PixelRect scissor_;             // the one being drawn
    bool painting_ = false;
    bool stencilClear_ = false;  // cleared on first use in each frame
    int width_ = 0, height_ = 0;
    Stats figures_;
    int frameCount_ = 0;     // drawn frames
    int skippedFrames_ = 0;  // frames skipped in a row to wait for images
    std::vector<std::jthread> decoding_;
    Scope scope_;
};

}  // namespace rt::gpu
