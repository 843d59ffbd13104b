#pragma once

#include "runtime/display/Painter.h"
#include "runtime/gpu/DrawList.h"
#include "runtime/gpu/TextureAtlas.h"

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace rt::gpu {

// Collects drawing calls into batches. A new batch begins when a large image, a colour matrix or a mask changes, and
// between large areas of different kinds, because a program for a single kind is faster.
class BatchPainter final : public Painter {
public:
    explicit BatchPainter(TextureAtlas& atlas) : atlas_(atlas) {}

    void begin(int width, int height);  // starts a new picture
    const DrawList& list() const { return list_; }
    // The list has been sent to the GPU: moves it to `last` and continues the picture with an empty one.
    void listSent(DrawList& last);

    void box(const Box& box) override;
    void picture(const ImageRegion& image, const Rect& target, Colour colour) override;
    void triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) override;
    void beginMask() override;
    void endMask() override;
    void popMask() override;

private:
    // An active mask: its effect on drawing, and what popMask() needs.
    struct Mask {
        std::optional<Rect> clip;             // axis-aligned rectangles only clip, without a new batch
        std::shared_ptr<const Instance> box;  // another single box is evaluated per pixel, with smooth edges
        int stencilLevel = 0;                 // everything else uses the stencil buffer
        Rect stencilArea;
    };
    // A mask between beginMask() and endMask().
    struct MaskShape {
        explicit MaskShape(std::size_t batch) : firstBatch(batch) {}
        std::size_t firstBatch;
        bool sent = false;  // a part is already on the GPU
        Rect area;
    };

    bool shows(const Rect& bound) const;
    bool hidesAll(const Box& box, const Rect& bound) const;
    Rect clip() const;
    Instance& add(int features, const Rect& bound, const Texture* texture = nullptr, bool filtered = false);
    void addMesh(const std::array<Point, 4>& points, const std::array<float, 4>& heights,
                 const std::array<std::int16_t, 4>& colour);
    // Applies the look's filter and colour transform. Fixed point, in units of 1/colourUnit.
    std::array<std::int16_t, 4> transformed(Colour colour) const;

    TextureAtlas& atlas_;
    int width_ = 0, height_ = 0;
    DrawList list_;
    bool isComplete_ = true;  // the list holds the whole picture so far
    bool batchOpen_ = false;
    std::vector<Mask> masks_;
    std::optional<MaskShape> maskShape_;
    int skippedMasks_ = 0, openSkippedMasks_ = 0;  // masks inside masks are ignored
};

}  // namespace rt::gpu
