#include "tarnBones/ShaderPrograms.h"

#include <fmt/format.h>

namespace korvale::tarn {

namespace {

using rt::gpu::ProgramText;

enum Place : std::size_t { Solid = 16, Blur, Glow, Copy };

constexpr const char* nodeVertex =
    "layout(location = 0) in vec2 place; layout(location = 1) in vec2 spot;\n"
    "layout(std140) uniform VertexConstants { vec4 scaled; vec4 turned; };\n"
    "out vec2 at;\n"
    "void main() {\n"
    "  vec2 p = vec2(turned.w * place.x + turned.x * place.y, turned.z * place.x + turned.y * place.y);\n"
    "  gl_Position = onTarget(vec4(p * scaled.xy + scaled.zw, 0.0, 1.0));\n"
    "  at = spot;\n"
    "}\n";

ProgramText texturedText(std::size_t place) {
    const std::size_t matrices = place % 4;
    constexpr std::array changes{"c = c * times + plus;", "c = c * times;", "c = c + plus;", ""};
    std::string text =
        "uniform sampler2D texture0; in vec2 at; out vec4 colour;\n"
        "layout(std140) uniform FragmentConstants { vec4 alpha; vec4 times; vec4 plus;";
    if (matrices > 0) text += fmt::format(" vec4 m[{}];", 5 * matrices);
    text += fmt::format(" }};\nvoid main() {{\n  vec4 c = texture(texture0, at);\n  {}\n", changes[place / 4]);
    for (std::size_t i = 0; i < matrices; ++i)
        text += fmt::format("  c = vec4(dot(m[{}], c), dot(m[{}], c), dot(m[{}], c), dot(m[{}], c)) + m[{}];\n", 5 * i,
                            5 * i + 1, 5 * i + 2, 5 * i + 3, 5 * i + 4);
    return {fmt::format("tree {} {}", place / 4, matrices), nodeVertex, text + "  colour = c * alpha.x;\n}\n"};
}

ProgramText solidText(std::size_t) {
    return {"tree solid", nodeVertex,
            "in vec2 at; out vec4 colour;\n"
            "layout(std140) uniform FragmentConstants { vec4 alpha; vec4 plain; };\n"
            "void main() { colour = plain * alpha.x * alpha.x; }\n"};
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
    if (!program) program = device_.makeProgram(text(place));
    return *program;
}

const rt::gpu::Program& ShaderPrograms::textured(ColourMode mode, std::size_t matrices) {
    return made(std::size_t(mode) * 4 + matrices, texturedText);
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
