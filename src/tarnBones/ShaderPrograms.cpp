#include "tarnBones/ShaderPrograms.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale::tarn {

namespace {

using rt::gpu::ProgramText;

enum Place : std::size_t { Plain = ShaderPrograms::mostMatrices + 1, Solid, Blur, Glow, Copy };

std::string nodeVertex() {
    return fmt::format(
        "layout(location = 0) in vec2 place; layout(location = 1) in vec2 spot;\n"
        "layout(std140) uniform VertexConstants {{ vec4 quads[{}]; }};\n"
        "out vec2 at; flat out vec4 tint;\n"
        "void main() {{\n"
        "  int quad = gl_VertexID / 4 * 3;\n"
        "  vec4 scaled = quads[quad], turned = quads[quad + 1];\n"
        "  vec2 p = SCALES_FIRST ? place * scaled.xy : place;\n"
        "  p = vec2(turned.w * p.x + turned.x * p.y, turned.z * p.x + turned.y * p.y);\n"
        "  if (!SCALES_FIRST) p *= scaled.xy;\n"
        "  gl_Position = onTarget(vec4(p + scaled.zw, 0.0, 1.0));\n"
        "  at = spot;\n"
        "  tint = quads[quad + 2];\n"
        "}}\n",
        ShaderPrograms::quadsADraw * 3);
}

ProgramText plainText(std::size_t) {
    return {"tree plain", nodeVertex(),
            "uniform sampler2D texture0; in vec2 at; flat in vec4 tint; out vec4 colour;\n"
            "void main() { colour = texture(texture0, at) * tint; }\n"};
}

ProgramText colouredText(std::size_t matrices) {
    std::string text = fmt::format(
        "uniform sampler2D texture0; in vec2 at; flat in vec4 tint; out vec4 colour;\n"
        "layout(std140) uniform FragmentConstants {{ vec4 times; vec4 plus; vec4 m[{}]; }};\n"
        "void main() {{\n  vec4 c = texture(texture0, at) * times + plus;\n",
        std::max<std::size_t>(1, 5 * matrices));
    for (std::size_t i = 0; i < matrices; ++i)
        text += fmt::format("  c = vec4(dot(m[{}], c), dot(m[{}], c), dot(m[{}], c), dot(m[{}], c)) + m[{}];\n", 5 * i,
                            5 * i + 1, 5 * i + 2, 5 * i + 3, 5 * i + 4);
    return {fmt::format("tree {}", matrices), nodeVertex(), text + "  colour = c * tint;\n}\n"};
}

ProgramText solidText(std::size_t) {
    return {"tree solid", nodeVertex(),
            "in vec2 at; flat in vec4 tint; out vec4 colour; void main() { colour = tint; }\n"};
}

ProgramText blurText(std::size_t place) {
    return {place == Glow ? "tree glow" : "tree blur",
            "layout(location = 0) in vec2 place; layout(location = 1) in vec2 spot;\n"
            "out vec2 at;\n"
            "void main() { gl_Position = onTarget(vec4(place, 0.0, 1.0)); at = spot; }\n",
            std::string("uniform sampler2D texture0; in vec2 at; out vec4 colour;\n"
                        "layout(std140) uniform FragmentConstants { vec4 weights; vec4 glow; vec4 off; };\n"
                        "vec4 pair(vec2 by) { return texture(texture0, at - by) + texture(texture0, at + by); }\n"
                        "void main() {\n"
                        "  vec4 s = weights.x * texture(texture0, at) + weights.y * pair(off.xy)\n"
                        "    + weights.z * pair(off.zw);\n") +
                (place == Glow ? "  colour = vec4(glow.rgb * s.a, s.a) * glow.a;\n}\n" : "  colour = s;\n}\n")};
}

ProgramText copyText(std::size_t) {
    return {"tree copy",
            "layout(location = 0) in vec2 place; layout(location = 1) in vec2 spot;\n"
            "layout(std140) uniform VertexConstants { vec4 scaled; };\n"
            "out vec2 at;\n"
            "void main() { gl_Position = onTarget(vec4(place * scaled.xy + scaled.zw, 0.0, 1.0)); at = spot; }\n",
            "uniform sampler2D texture0; in vec2 at; out vec4 colour;\n"
            "void main() { colour = texture(texture0, at); }\n"};
}

}  // namespace

const rt::gpu::Program& ShaderPrograms::made(std::size_t place, ProgramText (*text)(std::size_t place)) {
    rt::gpu::ProgramPtr& program = made_[place];
    if (program) return *program;
    ProgramText written = text(place);
    written.vertex = fmt::format("#define SCALES_FIRST {}\n", scalesFirst_) + written.vertex;
    program = device_.makeProgram(written);
    return *program;
}

const rt::gpu::Program& ShaderPrograms::plain() {
    return made(Plain, plainText);
}

const rt::gpu::Program& ShaderPrograms::coloured(std::size_t matrices) {
    return made(matrices, colouredText);
}

const rt::gpu::Program& ShaderPrograms::solid() {
    return made(Solid, solidText);
}

const rt::gpu::Program& ShaderPrograms::blur(bool glows) {
    return made(glows ? Glow : Blur, blurText);
}

const rt::gpu::Program& ShaderPrograms::copy() {
    return made(Copy, copyText);
}

}  // namespace korvale::tarn
