#pragma once

#include "runtime/display/Stage.h"
#include "runtime/gpu/Context.h"
#include "runtime/gpu/Renderer.h"

#include <string>

namespace rt::gpu {

// Everything needed to draw without a window, for tests, tools and the pilot:
//    gpu::Offscreen gpu;
//    gpu.save(stage, "/tmp/picture.png");
class Offscreen {
public:
    Context context{{.offscreen = true}};
    std::unique_ptr<Device> device = context.makeDevice();
    Renderer renderer{*device};

    void save(Stage& stage, const std::string& pngFile) { save(*renderer.frame(stage), pngFile); }
    void save(const Image& image, const std::string& pngFile);
};

}  // namespace rt::gpu
