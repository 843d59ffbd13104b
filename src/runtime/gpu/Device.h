#pragma once

#include "runtime/base/Signal.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// One GPU for all who draw: the display list, the match scene, the engine's own display tree.
//
// Pixels count from the top left, on the screen and in textures alike: row 0 is the top, in what is written,
// read, drawn on and cut by a scissor. In clip space y = 1 is the top of every target, given that a vertex
// program ends with `gl_Position = onTarget(position);`.
namespace rt::gpu {

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// The formats of pixels. Bgra is turned into Rgba on the way. Screen is Rgba that lies on the GPU as the screen's own
// pixels do, which software draws and copies much faster. Dxt1 and Dxt5 are packed blocks of 4 × 4 pixels, unpacked in
// software where the driver can't read them.
enum class PixelFormat { Rgba, Bgra, Alpha, Dxt1, Dxt5, Screen };

// Buffers, programs and textures on the GPU. They may outlive their device, and are void once it was lost.
class Buffer {
public:
    virtual ~Buffer() = default;
};
class Program {
public:
    virtual ~Program() = default;
};
class Texture {
public:
    struct Shape {
        int width = 0, height = 0;
        PixelFormat format = PixelFormat::Rgba;
        int levels = 1;       // each half the size of the one before
        int layers = 0;       // more than 0: an array, read with a sampler2DArray
        bool target = false;  // can be drawn on; has depth and stencil then
        int samples = 1;      // antialiasing of a target
    };

    explicit Texture(const Shape& texture) : shape(texture) {}
    virtual ~Texture() = default;

    const Shape shape;
};
using BufferPtr = std::shared_ptr<Buffer>;
using ProgramPtr = std::shared_ptr<Program>;
using TexturePtr = std::shared_ptr<Texture>;

// The text of a program: GLSL ES 3.00 without its version line, both stages in one, that of the vertices in
// `#if VERTEX`. Attributes have a layout(location). Textures are samplers called texture0, texture1 and so on.
// Constants are uniform blocks called VertexConstants and FragmentConstants, laid out as std140; `vec4 v[128]` gives
// registers that a vertex can index.
struct ShaderSource {
    std::string name;  // for faults
    std::string_view text;
    // Sizes of arrays, switches and the like, each of which the text finds defined.
    std::vector<std::pair<std::string_view, int>> numbers{};
};

struct Attribute {
    enum class Type { Float, Byte, NormalisedByte, Short };  // Byte: 0 to 255; Share: 0 to 255 as 0 to 1
    int location = 0;
    const Buffer* buffer = nullptr;
    int offset = 0, stride = 0;
    int count = 4;  // of numbers
    Type type = Type::Float;
    bool perInstance = false;
};

struct TextureUse {
    const Texture* texture = nullptr;
    bool smooth = true;
    bool repeat = false;
    bool levels = true;  // false: only the first is read, which is faster in software
};

enum class Factor { Zero, One, SourceAlpha, OneMinusSourceAlpha, SourceColour, OneMinusSourceColour, TargetColour };
enum class Compare { Always, Less, LessEqual, Equal };
enum class Cull { None, Back, Front };  // a front is wound against the clock, as seen on the target
// Raise and Lower count the stencil up or down where it equals the level; Equal draws there.
enum class Stencil { Off, Increment, Decrement, Equal };

struct State {
    Factor source = Factor::One, target = Factor::OneMinusSourceAlpha;
    Compare depth = Compare::Always;
    bool writeDepth = false;
    bool writeColour = true;
    Cull cull = Cull::None;
    Stencil stencil = Stencil::Off;
    int stencilLevel = 0;
    std::optional<PixelRect> scissor{};
    friend bool operator==(const State&, const State&) = default;
};

struct Draw {
    enum class Kind { Triangles, Strip, Fan };  // a fan of four is the fastest quad
    const Program* program = nullptr;
    Kind kind = Kind::Triangles;
    std::span<const Attribute> attributes{};
    const Buffer* indices = nullptr;  // 16 bits each
    int first = 0, count = 0;         // vertices, or indices where there are some
    int instances = 0;                // 0: drawn once, without attributes per instance
    std::span<const TextureUse> textures{};
    std::span<const std::byte> vertexConstants{}, fragmentConstants{};  // little-endian floats
    State state;
};

struct Clear {
    std::optional<std::array<float, 4>> colour{};
    std::optional<float> depth{};
    std::optional<int> stencil{};
    std::optional<PixelRect> scissor{};
};

class Device {
public:
    virtual ~Device() = default;

    virtual BufferPtr makeBuffer(std::size_t size) = 0;
    virtual void fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) = 0;
    // In place of all that it held, whatever the size: for what is new on every frame.
    virtual void refill(Buffer& buffer, std::span<const std::byte> data) = 0;

    virtual TexturePtr makeTexture(const Texture::Shape& shape) = 0;
    struct Spot {
        int layer = 0, level = 0;
        PixelRect area;  // in pixels of that level
    };
    // Rows follow each other `rowPixels` apart (0: without a gap). Packed formats take whole levels only.
    virtual void fill(Texture& texture, const Spot& spot, std::span<const std::uint8_t> pixels, int rowPixels = 0) = 0;
    virtual void copy(const Texture& from, const Spot& source, Texture& to, const Spot& target) = 0;

    // Throws std::runtime_error with the compiler's words.
    virtual ProgramPtr makeProgram(const ShaderSource& text) = 0;

    // What the following is drawn on; null is the screen. Each keeps its content while others are drawn on.
    virtual void setTarget(TexturePtr texture) = 0;
    virtual void clear(const Clear& what) = 0;
    virtual void draw(const Draw& draw) = 0;
    // From the present target, as Rgba.
    virtual std::vector<std::uint8_t> read(const PixelRect& area) = 0;

    // Puts the picture of a target on the screen, which it has the size of.
    virtual void show(const Texture& target) = 0;
    virtual int screenWidth() const = 0;
    virtual int screenHeight() const = 0;

    // The system may take the GPU away while the program is in the back. Drawing does nothing then, until a
    // new one comes; whoever is told `renewed` makes his things again.
    virtual bool lost() const = 0;
    virtual void lose() = 0;
    virtual void restore() = 0;
    Signal<> restored;
};

template <class T>
std::span<const std::byte> bytesOf(const T& value) {
    return std::as_bytes(std::span(&value, 1));
}

}  // namespace rt::gpu
