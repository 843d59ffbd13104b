#pragma once

#include "runtime/display/Colour.h"
#include "runtime/gpu/DisplayProgram.h"

#include <memory>
#include <vector>

namespace rt::gpu {

// Instances drawn by one call.
struct Batch {
    const Texture* texture = nullptr;  // null: no pictures
    std::shared_ptr<const ColourMatrix> filter;
    std::shared_ptr<const Instance> mask;  // a single box with smooth edges
    Stencil stencil = Stencil::Off;
    int stencilLevel = 0;
    int features = 0;     // of the program that its instances need
    float area = 0;       // of all instances, in pixels
    bool levels = false;  // needs mip levels, because some pictures are scaled down
    enum class Part { All, Inside, EvenInside };
    Part part = Part::All;  // which part of its boxes; EvenInside: interiors of one colour
    int first = 0, count = 0;
};

// The instances and batches of one frame.
struct DrawList {
    std::vector<Instance> instances;
    std::vector<Batch> batches;
    std::vector<Rect> dirty;  // areas of pictures whose pixels have changed

    void clear();
};

// Bounds of all pixels that the instance may touch.
Rect boundOf(const Instance& instance);

// Returns the dirty rectangles between two frames of the same size: a few separate ones, in whole pixels.
std::vector<Rect> dirtyRectangles(const DrawList& before, const DrawList& now, const Rect& whole);

}  // namespace rt::gpu
