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

// Gathers what is painted into batches. One ends where a large image, a colour matrix or a mask begins or ends, and
// between large areas of different kinds: a program that draws one kind alone is faster.
class BatchPainter final : public Painter {
public:
    explicit BatchPainter(TextureAtlas& pages) : pages_(pages) {}

    void begin(int width, int height);  // a new picture
    const DrawList& list() const { return list_; }
    // It went to the GPU: the picture goes on without it. `kept` gets it in exchange for its own memory.
    void sent(DrawList& kept);

    void box(const Box& box) override;
    void picture(const ImageRegion& image, const Rect& target, Colour colour, bool smooth) override;
    void triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) override;
    void beginMask() override;
    void endMask() override;
    void popMask() override;

private:
    // A mask that is open: what holds inside it, and what it needs for its end.
    struct Mask {
        std::optional<Rect> clip;             // masks that are upright rectangles cut without a batch of their own
        std::shared_ptr<const Instance> box;  // one other box is worked out at each pixel and has smooth edges
        int stencilLevel = 0;                 // all else goes through the stencil
        Rect stencilArea;
    };
    // The shape of a mask that is being painted.
    struct MaskShape {
        explicit MaskShape(std::size_t batch) : firstBatch(batch) {}
        std::size_t firstBatch;
        bool sent = false;  // the GPU has drawn a part of it already
        Rect area;
    };

    bool shows(const Rect& bound) const;
    bool hidesAll(const Box& box, const Rect& bound) const;
    Rect clip() const;
    Instance& add(int kinds, const Rect& bound, const Texture* texture = nullptr, bool filtered = false);
    void addMesh(const std::array<Point, 4>& points, const std::array<float, 4>& heights,
                 const std::array<std::int16_t, 4>& colour);
    // A colour through the look, in parts of 4096.
    std::array<std::int16_t, 4> through(Colour colour) const;

    TextureAtlas& pages_;
    int width_ = 0, height_ = 0;
    DrawList list_;
    bool allListed_ = true;  // no part of the picture went to the GPU before its end
    bool batchOpen_ = false;
    std::vector<Mask> masks_;
    std::optional<MaskShape> maskShape_;
    int skippedMasks_ = 0, openSkippedMasks_ = 0;  // masks of masks show nothing of their own
};

}  // namespace rt::gpu
