#pragma once

#include "runtime/display/Colour.h"
#include "runtime/gpu/DisplayProgram.h"

#include <memory>
#include <vector>

namespace rt::gpu {

// Instances that are drawn by one call.
struct Batch {
    const Texture* texture = nullptr;  // null: no picture yet
    std::shared_ptr<const ColourMatrix> filter;
    std::shared_ptr<const Instance> mask;  // a smooth one
    Stencil stencil = Stencil::Off;
    int stencilLevel = 0;
    int kinds = 0;        // what it draws: abilities of its program
    float area = 0;       // of all that, in pixels
    bool levels = false;  // some pictures are shown smaller than they are
    enum class Part { All, Inside, EvenInside };
    Part part = Part::All;  // of its boxes; even ones have one colour
    int first = 0, count = 0;
};

// A frame as the GPU gets it.
struct DrawList {
    std::vector<Instance> instances;
    std::vector<Batch> batches;
    std::vector<Rect> fresh;  // where pictures are whose pixels are new on the GPU

    void clear();
};

// All pixels that it may touch.
Rect boundOf(const Instance& instance);

// A few areas of whole pixels, apart from each other, outside of which two frames of this size are alike.
std::vector<Rect> changedAreas(const DrawList& before, const DrawList& now, const Rect& whole);

}  // namespace rt::gpu
