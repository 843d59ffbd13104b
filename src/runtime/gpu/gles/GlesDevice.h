/*
 * Implements the Device interface with direct GL calls and keeps the GL state that its methods
 * share. setTarget() chooses where later clear(), draw() and read() calls work: a texture or,
 * while target_ is null, the screen. Draw calls pass their constants through one buffer that fills
 * from the front and then starts again. Handles made with lifetime_ learn from it whether their GL
 * names still exist.
 */
#pragma once

#include "runtime/gpu/Context.h"
#include "runtime/gpu/gles/GlesObjects.h"

#include <array>

namespace rt::gpu {

// Draws with OpenGL ES 3 on the current context.
class GlesDevice final : public Device {
public:
    // Size in bytes of constants_. The two constant blocks of one draw call, each rounded up to
    // constantsAlignment_, must fit in it together.
    static constexpr std::size_t constantsSize = 256 * 1024;

    // Keeps a reference, so the context must outlive the device.
    explicit GlesDevice(const Context& context) : context_(context) { begin(); }
    // Members are destroyed after this body has run, so their handles find the context dead and
    // make no GL delete calls. The same holds for handles elsewhere that share lifetime_.
    ~GlesDevice() override { lifetime_->alive = false; }

    BufferPtr makeBuffer(std::size_t size) override;
    void fill(Buffer& buffer, std::size_t at, std::span<const std::byte> data) override;
    void refill(Buffer& buffer, std::span<const std::byte> data) override;
    TexturePtr makeTexture(const Texture::Shape& shape) override;
    void fill(Texture& texture, const Spot& spot, std::span<const std::uint8_t> pixels, int rowPixels) override;
    void copy(const Texture& from, const Spot& source, Texture& to, const Spot& target) override;
    ProgramPtr makeProgram(const ShaderSource& text) override;
    void setTarget(TexturePtr texture) override;
    void clear(const Clear& what) override;
    void draw(const Draw& draw) override;
    std::vector<std::uint8_t> read(const PixelRect& area) override;
    void show(const Texture& target) override;
    int screenWidth() const override { return context_.width(); }
    int screenHeight() const override { return context_.height(); }
    bool lost() const override { return !lifetime_->alive; }
    void lose() override;
    void restore() override;

private:
    void begin();
    void makeFramebuffer(GlesTexture& texture);
    GlHandle compile(GLenum stage, const ShaderSource& text);
    void ensureDepth();
    void resolveSamples();
    void bindTarget() const { glBindFramebuffer(GL_FRAMEBUFFER, target_ ? target_->framebuffer.get() : screen_); }
    int targetHeight() const { return target_ ? target_->shape.height : screenHeight(); }
    // GL counts the rows of the screen from the bottom, but those of a texture as they are stored.
    int row(const PixelRect& area) const { return target_ ? area.y : targetHeight() - area.y - area.height; }

    void apply(const State& state);
    void setScissor(const std::optional<PixelRect>& scissor);
    void bind(std::span<const Attribute> attributes);
    void bind(std::span<const TextureUse> textures);
    void bind(const GlesProgram& program, const Draw& draw);

    const Context& context_;
    std::shared_ptr<ContextLifetime> lifetime_;
    bool supportsDxt_ = false, supportsBgra_ = false;
    // Copies between textures without drawing. Null if the driver doesn't support it.
    using CopyImage = void(GL_APIENTRYP)(GLuint, GLenum, GLint, GLint, GLint, GLint, GLuint, GLenum, GLint, GLint,
                                         GLint, GLint, GLsizei, GLsizei, GLsizei);
    CopyImage copyImage_ = nullptr;
    GLint constantsAlignment_ = 256;

    GLuint screen_ = 0;  // the framebuffer that the window shows
    std::shared_ptr<GlesTexture> target_;
    GlHandle readFramebuffer_, drawFramebuffer_;
    std::array<GlHandle, 8> samplers_;
    GlHandle constants_;
    // Offset in bytes of the first free place in constants_, kept a multiple of
    // constantsAlignment_.
    std::size_t constantsUsed_ = 0;
    // Bit i is set while vertex attribute array i is enabled.
    std::uint32_t attributesOn_ = 0;
};

}  // namespace rt::gpu
