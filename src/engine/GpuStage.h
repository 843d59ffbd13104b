#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Picture.h"
#include "runtime/gpu/Canvas.h"
#include "tarnBones/RenderManager.h"

#include <optional>

namespace korvale {

// A running display tree of the engine's own: a picture of the display list, under all that is added after it. It fills
// the window whatever its layer shows of that, and has the window's pixels. The pointer is the tree's where nothing
// lies over it.
class GpuStage {
public:
    explicit GpuStage(rt::Container& layer);
    ~GpuStage();

    tarn::RenderManager& tree() { return tree_; }

    // It moves with the frames of the display, from the start; stopped, it stays as it is.
    void startFrameUpdate();
    void stopFrameUpdate() { frames_.end(); }

private:
    void fit();

    tarn::RenderManager tree_;
    bool shows_ = false;
    std::optional<rt::gpu::Canvas> canvas_;
    std::shared_ptr<rt::Picture> picture_ = rt::make<rt::Picture>();
    rt::Scope scope_, frames_;
};

}  // namespace korvale
