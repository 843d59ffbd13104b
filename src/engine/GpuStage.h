#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Picture.h"
#include "runtime/gpu/Canvas.h"
#include "tarnBones/RenderManager.h"

#include <initializer_list>
#include <optional>
#include <string_view>

namespace korvale {

// Runs the engine's own display tree and shows it as a picture in a layer, below everything that is added later. The
// picture always fills the window at full resolution. The tree gets the pointer where nothing covers it.
class GpuStage {
public:
    explicit GpuStage(rt::Container& layer);
    ~GpuStage();

    tarn::RenderManager& tree() { return tree_; }

    // Adds a container to the tree for each name, the first one at the bottom. Find them with getChildByName().
    void init3d(std::initializer_list<std::string_view> names);

    // Updates the tree in every display frame; the constructor calls this. When stopped, the last picture stays
    // visible.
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
