/*
 * Creates shader variants on demand and keeps each in a slot of one array. The slots up to
 * maxMatrices hold the coloured programs, so that the number of matrices is also the slot, and the
 * named slots follow. The node programs share one text and differ in their defines.
 */
#include "tarnBones/ShaderPrograms.h"

namespace korvale::tarn {

extern const std::string_view nodeText, blurText, copyText;

namespace {

// With maxMatrices = 3, Plain is 4 and Copy is 8, which is the last of the 9 entries of programs_.
enum Slot : std::size_t { Plain = ShaderPrograms::maxMatrices + 1, Solid, Blur, Glow, Copy };

}  // namespace

const rt::gpu::Program& ShaderPrograms::node(std::size_t slot, const char* name) {
    return getOrCreate(slot, [&]() -> rt::gpu::ShaderSource {
        const bool coloured = slot < Plain;
        return {name,
                nodeText,
                {{"QUADS", int(quadsPerDraw)},
                 {"SCALES_FIRST", scalesFirst_},
                 {"SOLID", slot == Solid},
                 {"COLOURED", coloured},
                 {"MATRICES", coloured ? int(slot) : 0}}};
    });
}

const rt::gpu::Program& ShaderPrograms::plain() {
    return node(Plain, "tree plain");
}

const rt::gpu::Program& ShaderPrograms::coloured(std::size_t matrices) {
    return node(matrices, "tree coloured");
}

const rt::gpu::Program& ShaderPrograms::solid() {
    return node(Solid, "tree solid");
}

const rt::gpu::Program& ShaderPrograms::blur(bool glows) {
    return getOrCreate(glows ? Glow : Blur, [&]() -> rt::gpu::ShaderSource {
        return {glows ? "tree glow" : "tree blur", blurText, {{"GLOWS", glows}}};
    });
}

const rt::gpu::Program& ShaderPrograms::copy() {
    return getOrCreate(Copy, []() -> rt::gpu::ShaderSource { return {"tree copy", copyText}; });
}

}  // namespace korvale::tarn
