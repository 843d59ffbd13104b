/*
 * Implements the GPU device on OpenGL ES 3: it creates buffers, textures, framebuffers and
 * programs, and uploads and copies pixels. begin() has to run first with a current context,
 * because the other methods rely on its lifetime token, extension flags and framebuffers. GL
 * objects are held by handles tied to that token. lose() marks the token dead, and restore() runs
 * begin() again for a new one before it emits the signal. Uploads and copies return early while
 * the context is lost; failures to create a texture, framebuffer or program throw
 * std::runtime_error.
 */
#include "runtime/gpu/gles/GlesDevice.h"

#include "runtime/gpu/Dxt.h"

#include <SDL.h>
#include <fmt/format.h>

#include <cstring>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace rt::gpu {
namespace {

// Formats of the DXT extension, missing in the GLES headers.
constexpr GLenum dxt1Format = 0x83F1, dxt5Format = 0x83F3;
// GL_BGRA_EXT, the channel order of screens.
constexpr GLenum bgraFormat = 0x80E1;

void require(bool done, const char* what) {
    if (!done) throw std::runtime_error(what);
}

// Returns a copy without gaps between rows, in which bytes 0 and 2 of each pixel are exchanged.
// `rowPixels` is the distance between source rows; 0 or less means they are adjacent. With width
// 2, height 3 and rowPixels 5, source rows start 20 bytes apart, 20 * 2 + 8 = 48 bytes are needed,
// and 24 are returned.
std::vector<std::uint8_t> withRedAndBlueSwapped(std::span<const std::uint8_t> pixels, int width, int height,
                                                int rowPixels) {
    const std::size_t length = std::size_t(width) * 4, row = rowPixels > 0 ? std::size_t(rowPixels) * 4 : length;
    // Has to precede the size check, where height - 1 would wrap around for a height of 0.
    if (width <= 0 || height <= 0) return {};
    require(pixels.size() >= row * std::size_t(height - 1) + length, "not enough pixel data");
    std::vector<std::uint8_t> out(length * std::size_t(height));
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* from = &pixels[std::size_t(y) * row];
        std::uint8_t* to = &out[std::size_t(y) * length];
        for (std::size_t i = 0; i < length; i += 4) {
            std::uint32_t pixel;
            // memcpy, because the bytes needn't be aligned for a 32-bit read.
            std::memcpy(&pixel, from + i, 4);
            // Green and alpha stay in place: 0x11223344 becomes 0x11443322.
            pixel = (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
            std::memcpy(to + i, &pixel, 4);
        }
    }
    return out;
}

}  // namespace

// Sets up a new context, which must be current. The token is replaced, not revived, so handles
// from a lost context stay tied to the dead one.
void GlesDevice::begin() {
    lifetime_ = std::make_shared<ContextLifetime>();
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    const auto has = [all = std::string_view(extensions ? extensions : "")](std::string_view name) {
        return all.find(name) != std::string_view::npos;
    };
    supportsDxt_ = has("GL_EXT_texture_compression_s3tc");
    supportsBgra_ = has("GL_EXT_texture_format_BGRA8888");
    // Looked up only if the extension is listed, since a driver may return an address for a
    // function it doesn't support. If null, copy() blits instead.
    copyImage_ = has("GL_EXT_copy_image") ? CopyImage(SDL_GL_GetProcAddress("glCopyImageSubDataEXT")) : nullptr;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &constantsAlignment_);
    GLint screen = 0;
    // The framebuffer bound at the start counts as the screen, as it isn't 0 on every platform.
    // This has to be read before another one is bound.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &screen);
    screen_ = GLuint(screen);
    readFramebuffer_ = newFramebuffer(lifetime_);
    drawFramebuffer_ = newFramebuffer(lifetime_);
    constants_ = newBuffer(lifetime_);
    constantsUsed_ = constantsSize;
    attributesOn_ = 0;
    // The index of a sampler consists of three bits: 1 for smooth, 2 for repeat, 4 for mip levels.
    // Sampler 5 is smooth with mip levels and clamps to the edge.
    for (int i = 0; i < 8; ++i) {
        const bool smooth = i & 1, repeat = i & 2, levels = i & 4;
        GLuint sampler = 0;
        glGenSamplers(1, &sampler);
        samplers_[i] = {lifetime_, sampler, [](GLuint old) { glDeleteSamplers(1, &old); }};
        glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER,
                            levels ? (smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST)
                                   : (smooth ? GL_LINEAR : GL_NEAREST));
        glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glSamplerParameteri(sampler, axis, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    }
    // With the default alignment of 4, a one-byte texture 5 pixels wide would be read in rows of 8
    // bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glDisable(GL_DITHER);
}

// Makes no GL calls, because the objects are gone together with their context.
void GlesDevice::lose() {
    lifetime_->alive = false;
    target_ = nullptr;
}

void GlesDevice::restore() {
    // Comes before the signal, so that its receivers can create objects in the new context at
    // once.
    begin();
    restored.emit();
}

BufferPtr GlesDevice::makeBuffer(std::size_t size) {
    auto buffer = std::make_shared<GlesBuffer>();
    buffer->name = newBuffer(lifetime_);
    // This binding point isn't used for drawing, so the vertex and index buffers bound for draws
    // stay as they are.
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer->name.get());
    glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(size), nullptr, GL_DYNAMIC_DRAW);
    return buffer;
}

// Overwrites part of the buffer and keeps its size. The data must fit: GL rejects a write past the
// end as a whole.
void GlesDevice::fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) {
    if (lost()) return;
    glBindBuffer(GL_COPY_WRITE_BUFFER, static_cast<GlesBuffer&>(buffer).name.get());
    glBufferSubData(GL_COPY_WRITE_BUFFER, GLintptr(at), GLsizeiptr(data.size()), data.data());
}

// Replaces the whole storage, so the buffer takes the size of the data. Draws still in progress
// can keep reading the old storage, and the driver needn't wait for them.
void GlesDevice::refill(Buffer& buffer, std::span<const std::byte> data) {
    if (lost()) return;
    glBindBuffer(GL_COPY_WRITE_BUFFER, static_cast<GlesBuffer&>(buffer).name.get());
    glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(data.size()), data.data(), GL_STREAM_DRAW);
}

TexturePtr GlesDevice::makeTexture(const Texture::Shape& shape) {
    auto texture = std::make_shared<GlesTexture>(shape);
    texture->name = newTexture(lifetime_);
    // Also the fallback for DXT textures if the extension is missing; fill() then unpacks their
    // blocks.
    GLenum format = GL_RGBA8;
    if (shape.format == PixelFormat::Alpha) format = GL_R8;
    if (supportsDxt_ && shape.format == PixelFormat::Dxt1) format = dxt1Format;
    if (supportsDxt_ && shape.format == PixelFormat::Dxt5) format = dxt5Format;

    const GLenum kind = texture->kind();
    glBindTexture(kind, texture->name.get());
    // GL_BGRA_EXT is an unsized format, which glTexStorage2D doesn't accept, so the levels are
    // allocated one by one.
    if (shape.format == PixelFormat::Screen && supportsBgra_) {
        for (int level = 0; level < shape.levels; ++level)
            glTexImage2D(kind, level, bgraFormat, shape.width >> level, shape.height >> level, 0, bgraFormat,
                         GL_UNSIGNED_BYTE, nullptr);
        // Without this limit, GL would expect levels down to 1 × 1 and treat the texture as
        // incomplete when a sampler uses mip levels.
        glTexParameteri(kind, GL_TEXTURE_MAX_LEVEL, shape.levels - 1);
    } else if (shape.layers > 0)
        glTexStorage3D(kind, shape.levels, format, shape.width, shape.height, shape.layers);
    else
        glTexStorage2D(kind, shape.levels, format, shape.width, shape.height);
    if (shape.format == PixelFormat::Alpha) {
        // Shaders read an alpha texture as premultiplied white.
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(kind, channel, GL_RED);
    }
    // Checks the allocation too: running out of memory shows up here.
    require(glGetError() == GL_NO_ERROR, "can't create a texture");
    if (shape.target) makeFramebuffer(*texture);
    return texture;
}

// Lets the GPU draw into the texture, whose storage must exist already. Without multisampling,
// `framebuffer` draws straight into it. Otherwise `framebuffer` draws into a multisampled
// renderbuffer, and `resolved` is the one that leads to the texture.
void GlesDevice::makeFramebuffer(GlesTexture& texture) {
    const auto& shape = texture.shape;
    // One sample per pixel counts as no multisampling.
    const int samples = shape.samples > 1 ? shape.samples : 0;
    texture.framebuffer = newFramebuffer(lifetime_);
    glBindFramebuffer(GL_FRAMEBUFFER, texture.framebuffer.get());
    texture.attach(GL_FRAMEBUFFER, 0, 0);
    if (samples > 0) {
        // The framebuffer just attached to the texture becomes `resolved`, and a new one takes its
        // place for drawing.
        texture.resolved = std::exchange(texture.framebuffer, newFramebuffer(lifetime_));
        glBindFramebuffer(GL_FRAMEBUFFER, texture.framebuffer.get());
        texture.samples = newRenderBuffer(lifetime_);
        glBindRenderbuffer(GL_RENDERBUFFER, texture.samples.get());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, shape.width, shape.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, texture.samples.get());
    }
    // Checks the framebuffer bound last, so the status is read before bindTarget(). The exception
    // comes after it, so that bindTarget() runs on failure too.
    const bool isComplete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    bindTarget();
    require(isComplete, "can't create a framebuffer");
}

// Uploads pixels to one area of a level and layer. `rowPixels` is the distance between source rows
// in pixels, 0 if they are adjacent. Depending on the format, pixels are passed on directly, with
// red and blue swapped, or as DXT blocks.
void GlesDevice::fill(Texture& texture, const Spot& spot, std::span<const std::uint8_t> pixels, int rowPixels) {
    if (lost()) return;
    const auto& own = static_cast<GlesTexture&>(texture);
    const PixelRect& area = spot.area;
    GLenum format = own.shape.format == PixelFormat::Alpha ? GL_RED : GL_RGBA;
    std::vector<std::uint8_t> converted;
    // The same swap works in both directions: Screen textures get RGBA pixels turned into BGRA,
    // Bgra textures get BGRA pixels turned into RGBA. A Screen texture without the extension is
    // stored as RGBA and needs no swap.
    if (const bool screen = own.shape.format == PixelFormat::Screen && supportsBgra_;
        screen || own.shape.format == PixelFormat::Bgra) {
        // The copy has no gaps between rows, so the row length is reset to 0 for the upload below.
        converted = withRedAndBlueSwapped(pixels, area.width, area.height, std::exchange(rowPixels, 0));
        pixels = converted;
        if (screen) format = bgraFormat;
    }
    const GLenum kind = own.kind();
    glBindTexture(kind, own.name.get());
    if (own.shape.format == PixelFormat::Dxt1 || own.shape.format == PixelFormat::Dxt5) {
        const bool first = own.shape.format == PixelFormat::Dxt1;
        // Blocks cover 4 × 4 pixels, and partial ones count in full: 10 × 6 pixels take 3 × 2
        // blocks, which is 48 bytes as DXT1 and 96 as DXT5.
        const std::size_t size = std::size_t((area.width + 3) / 4) * ((area.height + 3) / 4) * (first ? 8 : 16);
        require(pixels.size() >= size, "not enough compressed pixel data");
        if (supportsDxt_) {
            format = first ? dxt1Format : dxt5Format;
            if (own.shape.layers > 0)
                glCompressedTexSubImage3D(kind, spot.level, 0, 0, spot.layer, area.width, area.height, 1, format,
                                          GLsizei(size), pixels.data());
            else
                glCompressedTexSubImage2D(kind, spot.level, 0, 0, area.width, area.height, format, GLsizei(size),
                                          pixels.data());
            return;
        }
        converted = unpackDxt(first ? DxtKind::Dxt1 : DxtKind::Dxt5, pixels, area.width, area.height);
        pixels = converted;
    }
    const std::size_t pixel = format == GL_RED ? 1 : 4, row = rowPixels > 0 ? rowPixels : area.width;
    if (area.width <= 0 || area.height <= 0) return;
    // The last row may end after the area's width: 20 × 3 RGBA pixels with rowPixels 100 need (200
    // + 20) * 4 = 880 bytes.
    require(pixels.size() >= (row * (area.height - 1) + area.width) * pixel, "not enough pixel data");
    glPixelStorei(GL_UNPACK_ROW_LENGTH, rowPixels);
    if (own.shape.layers > 0)
        glTexSubImage3D(kind, spot.level, area.x, area.y, spot.layer, area.width, area.height, 1, format,
                        GL_UNSIGNED_BYTE, pixels.data());
    else
        glTexSubImage2D(kind, spot.level, area.x, area.y, area.width, area.height, format, GL_UNSIGNED_BYTE,
                        pixels.data());
    // The row length is state of the context and would distort later uploads.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

// Copies directly between textures if the extension is there and sizes and formats match.
// Otherwise it blits through two framebuffers, which can also scale.
void GlesDevice::copy(const Texture& from, const Spot& source, Texture& to, const Spot& target) {
    if (lost()) return;
    // Has to come first: both ways read the texture itself, not the renderbuffer with the samples
    // of a multisampled target.
    resolveSamples();
    const auto &old = static_cast<const GlesTexture&>(from), &copy = static_cast<const GlesTexture&>(to);
    const PixelRect &a = source.area, &b = target.area;
    if (copyImage_ && a.width == b.width && a.height == b.height && from.shape.format == to.shape.format)
        return copyImage_(old.name.get(), old.kind(), source.level, a.x, a.y, source.layer, copy.name.get(),
                          copy.kind(), target.level, b.x, b.y, target.layer, a.width, a.height, 1);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, readFramebuffer_.get());
    old.attach(GL_READ_FRAMEBUFFER, source.layer, source.level);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, drawFramebuffer_.get());
    copy.attach(GL_DRAW_FRAMEBUFFER, target.layer, target.level);
    // The scissor test applies to blits as well and would cut off part of the target area.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    glBlitFramebuffer(a.x, a.y, a.x + a.width, a.y + a.height, b.x, b.y, b.x + b.width, b.y + b.height,
                      GL_COLOR_BUFFER_BIT, a.width == b.width && a.height == b.height ? GL_NEAREST : GL_LINEAR);
    // Detaches the textures, which would otherwise keep their memory after their destruction.
    for (const GLenum framebuffer : {GL_READ_FRAMEBUFFER, GL_DRAW_FRAMEBUFFER})
        glFramebufferTexture2D(framebuffer, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, 0, 0);
    // The blit has changed both framebuffer bindings.
    bindTarget();
}

// Puts a common start before the shader's text. The text must not have a #version line of its own,
// because GL accepts that only at the very beginning.
GlHandle GlesDevice::compile(GLenum stage, const ShaderSource& text) {
    constexpr std::string_view start =
        "#version 300 es\nprecision highp float;\nprecision highp sampler2DArray;\nlayout(std140) uniform;\n";
    // A vertex shader passes its position through onTarget(), which flips it vertically if
    // targetUp is -1: y = 0.25 becomes -0.25.
    constexpr std::string_view vertexStart =
        "uniform float targetUp;\n"
        "vec4 onTarget(vec4 p) { return vec4(p.x, p.y * targetUp, p.zw); }\n";
    const bool vertex = stage == GL_VERTEX_SHADER;
    std::string code = fmt::format("{}#define VERTEX {}\n{}", start, int(vertex), vertex ? vertexStart : "");
    for (const auto& [what, number] : text.numbers) code += fmt::format("#define {} {}\n", what, number);
    // Makes line numbers in error messages count from the start of the shader's own text.
    code += "#line 1\n";
    code += text.text;
    GlHandle shader = newShader(lifetime_, stage);
    const char* source = code.c_str();
    glShaderSource(shader.get(), 1, &source, nullptr);
    glCompileShader(shader.get());
    GLint done = 0;
    glGetShaderiv(shader.get(), GL_COMPILE_STATUS, &done);
    if (!done) {
        // Longer messages are cut to 1023 characters and a final zero.
        std::array<char, 1024> why{};
        glGetShaderInfoLog(shader.get(), why.size(), nullptr, why.data());
        throw std::runtime_error(
            fmt::format("program {}, {}: {}", text.name, vertex ? "vertex" : "fragment", why.data()));
    }
    return shader;
}

ProgramPtr GlesDevice::makeProgram(const ShaderSource& text) {
    // Both handles may go at the end of this method: GL keeps attached shaders until the program
    // itself is deleted.
    const GlHandle vertex = compile(GL_VERTEX_SHADER, text), fragment = compile(GL_FRAGMENT_SHADER, text);
    auto program = std::make_shared<GlesProgram>();
    program->name = newProgram(lifetime_);
    const GLuint name = program->name.get();
    glAttachShader(name, vertex.get());
    glAttachShader(name, fragment.get());
    glLinkProgram(name);
    GLint done = 0;
    glGetProgramiv(name, GL_LINK_STATUS, &done);
    if (!done) {
        std::array<char, 1024> why{};
        glGetProgramInfoLog(name, why.size(), nullptr, why.data());
        throw std::runtime_error(fmt::format("program {}: {}", text.name, why.data()));
    }
    // glUniform1i below sets uniforms of the program in use.
    glUseProgram(name);
    glReleaseShaderCompiler();  // frees some megabytes; the compiler restarts quickly
    program->targetUp = glGetUniformLocation(name, "targetUp");
    const char* blocks[] = {"VertexConstants", "FragmentConstants"};
    // Vertex constants get binding point 0, fragment constants 1. A block that the shaders don't
    // use has no index and is skipped.
    for (GLuint i = 0; i < 2; ++i)
        if (const GLuint block = glGetUniformBlockIndex(name, blocks[i]); block != GL_INVALID_INDEX) {
            glUniformBlockBinding(name, block, i);
            glGetActiveUniformBlockiv(name, block, GL_UNIFORM_BLOCK_DATA_SIZE, &program->constantSize[i]);
        }
    // Ties each sampler to the texture unit of its number, so texture3 reads unit 3. Names the
    // program doesn't use return -1.
    for (int i = 0; i < 8; ++i)
        if (const GLint place = glGetUniformLocation(name, fmt::format("texture{}", i).c_str()); place >= 0)
            glUniform1i(place, i);
    return program;
}

}  // namespace rt::gpu
