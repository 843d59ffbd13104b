#include "tarnBones/ShaderPrograms.h"

namespace korvale::tarn {

extern const std::string_view nodeText, blurText, copyText;

namespace {

enum Place : std::size_t { Plain = ShaderPrograms::maxMatrices + 1, Solid, Blur, Glow, Copy };

}  // namespace

const rt::gpu::Program& ShaderPrograms::node(std::size_t place, const char* name) {
    return made(place, [&]() -> rt::gpu::ShaderSource {
        const bool coloured = place < Plain;
        return {name,
                nodeText,
                {{"QUADS", int(quadsPerDraw)},
                 {"SCALES_FIRST", scalesFirst_},
                 {"SOLID", place == Solid},
                 {"COLOURED", coloured},
                 {"MATRICES", coloured ? int(place) : 0}}};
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
    return made(glows ? Glow : Blur, [&]() -> rt::gpu::ShaderSource {
        return {glows ? "tree glow" : "tree blur", blurText, {{"GLOWS", glows}}};
    });
}

const rt::gpu::Program& ShaderPrograms::copy() {
    return made(Copy, []() -> rt::gpu::ShaderSource { return {"tree copy", copyText}; });
}

}  // namespace korvale::tarn
