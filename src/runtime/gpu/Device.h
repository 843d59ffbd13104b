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

// The interface to the GPU, used by the display list, the match scene and the engine's own display tree.
//
// Pixel coordinates start at the top left, for the screen and textures alike: row 0 is the top in uploads, reads,
// targets and scissors. In clip space y = 1 is the top of every target, provided that vertex programs end with
// `gl_Position = onTarget(position);`.
namespace rt::gpu {

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// Bgra is converted to Rgba when uploaded. Screen is Rgba stored in the screen's own channel order, which software
// renderers draw and copy much faster. Dxt1 and Dxt5 are compressed blocks of 4 × 4 pixels, decoded on the CPU if the
// driver doesn't support them.
enum class PixelFormat { Rgba, Bgra, Alpha, Dxt1, Dxt5, Screen };

// GPU resources. They may outlive their device, and become invalid when it is lost.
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
        int levels = 1;       // mip levels
        int layers = 0;       // more than 0: a texture array, read with a sampler2DArray
        bool target = false;  // can be drawn on, with depth and stencil
        int samples = 1;      // multisampling of a target
    };

    explicit Texture(const Shape& texture) : shape(texture) {}
    virtual ~Texture() = default;

    const Shape shape;
};
using BufferPtr = std::shared_ptr<Buffer>;
using ProgramPtr = std::shared_ptr<Program>;
using TexturePtr = std::shared_ptr<Texture>;

// Source of a program: GLSL ES 3.00 without the version line. Both stages are in one text, the vertex stage in `#if
// VERTEX`. Attributes have a layout(location); textures are samplers called texture0, texture1 and so on. Constants are
// uniform blocks called VertexConstants and FragmentConstants, in std140 layout.
struct ShaderSource {
    std::string name;  // for error messages
    std::string_view text;
    // Preprocessor definitions: array sizes, switches and the like.
    std::vector<std::pair<std::string_view, int>> numbers{};
};

struct Attribute {
    enum class Type { Float, Byte, NormalisedByte, Short };  // Byte: 0 to 255; NormalisedByte: 0 to 1
    int location = 0;
    const Buffer* buffer = nullptr;
    int offset = 0, stride = 0;
    int count = 4;  // components
    Type type = Type::Float;
    bool perInstance = false;
};

struct TextureUse {
    const Texture* texture = nullptr;
    bool smooth = true;
    bool repeat = false;
    bool levels = true;  // mipmapping; without it, software renderers are faster
};

enum class Factor { Zero, One, SourceAlpha, OneMinusSourceAlpha, SourceColour, OneMinusSourceColour, TargetColour };
enum class Compare { Always, Less, LessEqual, Equal };
enum class Cull { None, Back, Front };  // front faces are counter-clockwise on the target
// Increment and Decrement change the stencil where it equals stencilLevel. Equal draws only there.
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
    const Buffer* indices = nullptr;  // 16-bit
    int first = 0, count = 0;         // in vertices, or in indices if there are any
    int instances = 0;                // 0: no instancing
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
    // Replaces the whole content, of any size. For data that changes every frame.
    virtual void refill(Buffer& buffer, std::span<const std::byte> data) = 0;

    virtual TexturePtr makeTexture(const Texture::Shape& shape) = 0;
    struct Spot {
        int layer = 0, level = 0;
        PixelRect area;  // in pixels of that mip level
    };
    // Uploads pixels whose rows are `rowPixels` apart (0: without a gap). Compressed formats take only whole levels.
    virtual void fill(Texture& texture, const Spot& spot, std::span<const std::uint8_t> pixels, int rowPixels = 0) = 0;
    virtual void copy(const Texture& from, const Spot& source, Texture& to, const Spot& target) = 0;

    // Throws std::runtime_error with the compiler's message.
    virtual ProgramPtr makeProgram(const ShaderSource& text) = 0;

    // Sets the target of the following calls; null is the screen. Targets keep their content.
    virtual void setTarget(TexturePtr texture) = 0;
    virtual void clear(const Clear& what) = 0;
    virtual void draw(const Draw& draw) = 0;
    // Reads from the current target, as Rgba.
    virtual std::vector<std::uint8_t> read(const PixelRect& area) = 0;

    // Copies a target of the screen's size to the screen.
    virtual void show(const Texture& target) = 0;
    virtual int screenWidth() const = 0;
    virtual int screenHeight() const = 0;

    // The system may destroy the GPU context while the program is in the background. Until restore(), drawing has no
    // effect. On `restored`, all resources must be created again.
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
