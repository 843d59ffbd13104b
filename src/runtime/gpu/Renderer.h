#pragma once

#include "runtime/base/Current.h"
#include "runtime/display/Painter.h"
#include "runtime/gpu/DisplayProgram.h"
#include "runtime/gpu/ImagePages.h"

#include <array>
#include <optional>
#include <vector>

namespace rt {
class DisplayObject;
class Stage;
}  // namespace rt

namespace rt::gpu {

// Draws the display list. What is painted is gathered into batches and sent to the GPU in one go; a batch ends
// only where a large image, a colour matrix or a mask begins or ends.
class Renderer final : public Painter, public Current<Renderer> {
public:
    explicit Renderer(Device& device);

    // Draws the stage on the screen if something has changed; says whether it did, and the screen is to be shown.
    bool draw(Stage& stage);
    // What the screen would show.
    ImagePtr frame(Stage& stage);
    // An object with all that it holds, `density` pixels a unit: the part `area` of its own coordinates, or its
    // bounds.
    ImagePtr snapshot(DisplayObject& object, float density = 1, std::optional<Rect> area = {});

    // What lies under the display list draws here, on the cleared target. While it moves, it asks the stage for
    // drawing.
    Signal<Device&> drawingBelow;

    struct Figures {
        int draws = 0, instances = 0;
    };
    const Figures& figures() const { return figures_; }  // of the last picture

    void box(const Box& box) override;
    void picture(const ImageRegion& image, const Rect& target, Colour colour, bool smooth) override;
    void triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) override;
    void beginMask() override;
    void endMask() override;
    void popMask() override;

private:
    // Instances that are drawn by one call.
    struct Batch {
        const Texture* texture = nullptr;  // null: no picture yet
        std::shared_ptr<const ColourMatrix> filter;
        std::shared_ptr<const Instance> mask;  // a smooth one
        Stencil stencil = Stencil::Off;
        int stencilLevel = 0;
        int first = 0, count = 0;
    };
    // What holds inside a mask, and what it needs for its end.
    struct Mask {
        std::optional<Rect> clip;             // masks that are upright rectangles cut without a batch of their own
        std::shared_ptr<const Instance> box;  // one other box is worked out at each pixel and has smooth edges
        int stencilLevel = 0;                 // all else goes through the stencil
        Rect stencilArea;
    };

    void paint(int width, int height, const std::function<void()>& work);
    ImagePtr paintImage(int width, int height, float density, const std::function<void()>& work);
    void flush();
    void send(const Batch& batch);

    bool shows(const Rect& bound) const;
    Rect clip() const;
    Instance& add(const Texture* texture = nullptr, bool filtered = false);
    void addMesh(const std::array<Point, 4>& points, const std::array<float, 4>& heights,
                 const std::array<std::int16_t, 4>& colour);
    // A colour through the look, in parts of 4096.
    std::array<std::int16_t, 4> through(Colour colour) const;

    Device& device_;
    ImagePages pages_;
    std::array<ProgramPtr, ability::Count> programs_;
    BufferPtr buffer_;
    bool fresh_ = true;  // nothing of ours is on the screen yet
    bool painting_ = false;

    int width_ = 0, height_ = 0;
    std::vector<Instance> instances_;
    std::vector<Batch> batches_;
    bool batchOpen_ = false;
    std::vector<Mask> masks_;
    // The shape of a mask that is being painted.
    struct MaskShape {
        explicit MaskShape(std::size_t batch) : firstBatch(batch) {}
        std::size_t firstBatch;
        bool sent = false;  // the GPU has drawn a part of it already
        Rect area;
    };
    std::optional<MaskShape> maskShape_;
    int skippedMasks_ = 0, openSkippedMasks_ = 0;  // masks of masks show nothing of their own
    Figures figures_;
    Scope scope_;
};

}  // namespace rt::gpu
