/*
 * Runs small shader programs on an offscreen context of 32 by 32 pixels and reads pixels back to
 * check orientation, culling, scissors, constants, texture formats and compile errors. The tests
 * share one device, so a target set by one would stay in force for the next. Those that change it
 * therefore finish by setting the null target, which is the screen.
 */
#include "runtime/gpu/Context.h"
#include "runtime/gpu/Device.h"
#include "runtime/gpu/Dxt.h"

#include <gtest/gtest.h>

namespace rt::gpu {
namespace {

using Pixel = std::array<int, 4>;

// The features that the match scene and the engine's display tree use, on the real device.
struct DeviceTest : testing::Test {
    static inline std::unique_ptr<Context> context;
    static inline std::unique_ptr<Device> device;
    static void SetUpTestSuite() {
        context = std::make_unique<Context>(Context::Options{.width = 32, .height = 32, .offscreen = true});
        device = context->makeDevice();
    }
    static void TearDownTestSuite() {
        // The device was made from the context, so it goes first.
        device.reset();
        context.reset();
    }

    static BufferPtr buffer(std::span<const std::byte> data) {
        auto buffer = device->makeBuffer(data.size());
        device->fill(*buffer, 0, data);
        return buffer;
    }
    // Reads from the current target, so the last setTarget decides which picture is tested.
    static Pixel at(int x, int y) {
        const auto p = device->read({x, y, 1, 1});
        return {p[0], p[1], p[2], p[3]};
    }
    static TexturePtr target(int samples = 1) {
        return device->makeTexture({.width = 32, .height = 32, .target = true, .samples = samples});
    }
};

constexpr Pixel Black{0, 0, 0, 255}, White{255, 255, 255, 255}, Red{255, 0, 0, 255}, Green{0, 255, 0, 255};

// Each vertex selects the registers with its offset and colour.
const ShaderSource Registers{"registers",
                             "#if VERTEX\n"
                             "uniform VertexConstants { vec4 v[REGISTERS]; };\n"
                             "layout(location = 0) in vec3 corner;\n"
                             "out vec4 tint;\n"
                             "void main() {\n"
                             "    int first = int(corner.z);\n"
                             "    tint = v[first + 1];\n"
                             "    gl_Position = onTarget(vec4(corner.xy + v[first].xy, v[first].z, 1.0));\n"
                             "}\n"
                             "#else\n"
                             "in vec4 tint;\nout vec4 colour;\nvoid main() { colour = tint; }\n"
                             "#endif\n",
                             {{"REGISTERS", 128}}};

TEST_F(DeviceTest, OrientationIsTheSameOnScreenAndTextures) {
    const auto program = device->makeProgram(Registers);
    // A quarter of the target, counter-clockwise; the second triangle is clockwise.
    const float corners[] = {0, 0, 100, 0, 1, 100, -1, 1, 100, 0, 0, 102, -1, 0, 102, -1, 1, 102};
    // A vertex is x, y and the number of its first register. The triangles lie in the upper left
    // quarter: one uses registers 100 and 101, the other 102 and 103.
    const auto vertices = buffer(std::as_bytes(std::span(corners)));
    // The leading 0 is skipped by draw.first = 1. The six indices after it give the triangles 0,
    // 1, 2 and 3, 5, 4; the swapped order turns the second one counter-clockwise like the first.
    const std::uint16_t order[] = {0, 0, 1, 2, 3, 5, 4, 3, 4, 5};
    const auto indices = buffer(std::as_bytes(std::span(order)));
    std::array<float, 128 * 4> registers{};
    const std::array<float, 8> red{0, 0, 0, 0, 1, 0, 0, 1}, green{0, 0, 0.5f, 0, 0, 1, 0, 1};
    // A register has four floats, so float 400 starts register 100 and float 408 starts register
    // 102. The first register of each pair is the offset, the second the colour.
    std::ranges::copy(red, registers.begin() + 400);
    std::ranges::copy(green, registers.begin() + 408);

    const Attribute attribute{.buffer = vertices.get(), .stride = 12, .count = 3};
    Draw draw;
    draw.program = program.get();
    draw.attributes = {&attribute, 1};
    draw.indices = indices.get();
    draw.first = 1;
    draw.vertexConstants = std::as_bytes(std::span(registers));
    // The null pointer stands for the screen. The same pixels are expected on each target, so an
    // axis or winding that is flipped on one of them shows up.
    for (const TexturePtr& on : {TexturePtr{}, target(), target(4)}) {
        SCOPED_TRACE(!on ? "screen" : on->shape.samples > 1 ? "multisampled texture" : "texture");
        device->setTarget(on);
        device->clear({.colour = {{0, 0, 0, 1}}, .depth = 1.f});
        draw.state = {.depth = Compare::Less, .writeDepth = true, .cull = Cull::Back};
        draw.count = 6;
        device->draw(draw);
        EXPECT_EQ(at(14, 3), Red) << "front face near the top";
        EXPECT_EQ(at(2, 10), Green) << "front face by the order of its indices";
        EXPECT_EQ(at(14, 20), Black) << "below";
        // With front faces culled, both triangles must vanish, which proves that the culling above
        // kept them for their winding.
        draw.state.cull = Cull::Front;
        device->clear({.colour = {{0, 0, 0, 1}}, .depth = 1.f});
        device->draw(draw);
        EXPECT_EQ(at(14, 3), Black);

        // The new state replaces the old one with its culling. The target is still black here, so
        // red at (14, 3) comes from this draw.
        draw.state = {.scissor = PixelRect{12, 2, 4, 4}};
        device->draw(draw);
        EXPECT_EQ(at(14, 3), Red) << "inside the scissor";
        EXPECT_EQ(at(14, 8), Black) << "outside";
    }
    device->setTarget(nullptr);
}

TEST_F(DeviceTest, EachDrawKeepsItsConstants) {
    const auto program =
        device->makeProgram({"constants",
                             "#if VERTEX\n"
                             "uniform VertexConstants { vec4 size[4]; };\n"
                             "void main() { gl_Position = onTarget(vec4(size[0].x * vec2(gl_VertexID == "
                             "1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0), 0.0, 1.0)); }\n"
                             "#else\n"
                             "uniform FragmentConstants { vec4 tint; };\n"
                             "out vec4 colour;\nvoid main() { colour = tint; }\n"
                             "#endif\n"});
    constexpr int side = 64;
    // The other 15 values are zero. The shader reads the first one, which scales a triangle large
    // enough to cover the target.
    const std::array<float, 16> size{1};
    const std::array<float, 4> red{1, 0, 0, 1};
    Draw draw;
    draw.program = program.get();
    draw.count = 3;
    draw.vertexConstants = std::as_bytes(std::span(size));
    draw.fragmentConstants = std::as_bytes(std::span(red));
    device->setTarget(device->makeTexture({.width = side, .height = side, .target = true}));
    for (int i = 0; i < side * side; ++i) {
        // The scissor leaves one pixel of the triangle per draw: draw 130 fills x = 2, y = 2. A
        // draw with wrong constants thus shows in its own pixel.
        draw.state.scissor = PixelRect{i % side, i / side, 1, 1};
        device->draw(draw);
    }
    const auto pixels = device->read({0, 0, side, side});
    device->setTarget(nullptr);
    for (int i = 0; i < side * side; ++i) ASSERT_EQ(pixels[std::size_t(i) * 4], 255) << "draw " << i;
}

TEST_F(DeviceTest, PixelFormatsShowTheSameColours) {
    const auto program = device->makeProgram(
        {"copy",
         "#if VERTEX\n"
         "void main() { gl_Position = onTarget(vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, "
         "0.0, 1.0)); }\n"
         "#else\n"
         "uniform sampler2D texture0;\nout vec4 colour;\n"
         "void main() { colour = texture(texture0, vec2(0.3, 0.1)); }\n"
         "#endif\n"});
    // One block each. The test reads the second pixel of the first row.
    const std::vector<std::uint8_t> dxt1{0x00, 0xF8, 0xE0, 0x07, 0x04, 0, 0, 0};
    std::vector<std::uint8_t> dxt5{0xFF, 0x00, 0x08, 0, 0, 0, 0, 0};
    dxt5.insert(dxt5.end(), dxt1.begin(), dxt1.end());
    std::vector<std::uint8_t> bgra(64), alpha(16);
    // Bytes 4 to 7 are the second pixel. Its first and last channels are set, which is opaque red
    // in Rgba and opaque blue in Bgra.
    bgra[4] = 255;
    bgra[7] = 255;
    alpha[1] = 128;

    const struct {
        const char* name;
        PixelFormat format;
        std::vector<std::uint8_t> pixels;
        Pixel expected;
    } cases[] = {{"Rgba", PixelFormat::Rgba, bgra, Red},
                 {"Bgra", PixelFormat::Bgra, bgra, {0, 0, 255, 255}},
                 {"Alpha", PixelFormat::Alpha, alpha, {128, 128, 128, 128}},
                 {"Dxt1", PixelFormat::Dxt1, dxt1, Green},
                 {"Dxt5", PixelFormat::Dxt5, dxt5, {0, 255, 0, 0}}};
    const auto on = target();
    for (const auto& c : cases) {
        const auto texture = device->makeTexture({.width = 4, .height = 4, .format = c.format});
        device->fill(*texture, {.area = {0, 0, 4, 4}}, c.pixels);
        device->setTarget(on);
        const TextureUse use{texture.get(), false};
        Draw draw;
        draw.program = program.get();
        draw.count = 3;
        draw.textures = {&use, 1};
        // The target isn't cleared between cases, so its old colour must count for nothing.
        // Otherwise the cases with less than full alpha would mix with the one before.
        draw.state.target = Factor::Zero;
        device->draw(draw);
        EXPECT_EQ(at(5, 5), c.expected) << c.name;
    }
    device->setTarget(nullptr);

    // The size of 3 by 2 is less than a block of 4 by 4, so the decoder must cut off the rest.
    const auto decoded = unpackDxt(DxtKind::Dxt5, dxt5, 3, 2);  // tested even if the driver decodes it
    EXPECT_EQ((std::vector<std::uint8_t>(decoded.begin(), decoded.begin() + 8)),
              (std::vector<std::uint8_t>{255, 0, 0, 255, 0, 255, 0, 0}));
}

TEST_F(DeviceTest, InvalidProgramsThrowTheReason) {
    try {
        device->makeProgram({"broken", "void main() { gl_Position = nowhere; }"});
        FAIL();
    } catch (const std::runtime_error& error) {
        // The message must contain the unknown identifier from the shader; another error doesn't
        // count.
        EXPECT_NE(std::string(error.what()).find("nowhere"), std::string::npos) << error.what();
    }
}

}  // namespace
}  // namespace rt::gpu
