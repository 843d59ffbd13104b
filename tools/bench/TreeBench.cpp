/*
 * Times a tree of moving quads for each crowd size, first with a recorder as the device and then
 * with an offscreen one. Both loops share MovingTree, whose draw() moves every node before it
 * advances and draws the tree.
 */
#include "runtime/gpu/Offscreen.h"
#include "runtime/gpu/Recorder.h"
#include "tarnBones/Quad.h"
#include "tarnBones/RenderManager.h"
#include "tools/bench/Bench.h"
#include "tools/bench/Crowd.h"

#include <fmt/format.h>

namespace korvale::bench {
namespace {

struct MovingTree {
    tarn::RenderManager tree;
    std::vector<tarn::Quad*> nodes;
    float time = 0;

    MovingTree(rt::gpu::Device& device, int count) : tree(device) {
        tree.stage.reSize(1280, 720);
        for (int i = 0; i < count; ++i)
            nodes.push_back(&tree.stage.make<tarn::Quad>(32, 32, 0x204060u * unsigned(i + 1)));
    }
    void draw() {
        // The step is fixed, so the positions depend on the number of frames drawn and not on the
        // speed of the machine.
        time += 0.02f;
        for (std::size_t i = 0; i < nodes.size(); ++i) {
            const auto [x, y] = crowd::place(int(i), time);
            nodes[i]->setPosition(x, y);
        }
        tree.advance(0.02);
        tree.draw();
    }
};

// Measures the display tree of src/tarnBones.
const Area displayTree("display tree", [] {
    for (const int count : crowd::sizes) {
        rt::gpu::Recorder recorder;
        recorder.keepsVertices = false;
        MovingTree tree(recorder, count);
        time(fmt::format("{} moving nodes, our own part", count), [&] {
            // Emptied in each run, so that the records of earlier frames don't pile up.
            recorder.drawn.clear();
            tree.draw();
        });
    }
    // Made once outside the timed work, so that its creation isn't measured.
    rt::gpu::Offscreen gpu;
    for (const int count : crowd::sizes) {
        MovingTree tree(*gpu.device, count);
        timeDrawing(fmt::format("{} moving nodes, with software drawing", count), [&] {
            tree.draw();
            gpu.device->read({0, 0, 1, 1});  // waits for the GPU
        });
    }
});

}  // namespace
}  // namespace korvale::bench
