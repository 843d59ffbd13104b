#pragma once

#include "runtime/gpu/Context.h"
#include "runtime/gpu/gles/GlesObjects.h"

#include <array>

namespace rt::gpu {

// Draws with OpenGL ES 3 on the context that is current.
class GlesDevice final : public Device {
public:
    static constexpr std::size_t constantsRoom = 256 * 1024;

    explicit GlesDevice(const Context& context) : context_(context) { begin(); }
    ~GlesDevice() override { era_->alive = false; }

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
    bool lost() const override { return !era_->alive; }
    void lose() override;
    void restore() override;

private:
    void begin();
    void makeFrame(GlesTexture& texture);
    GlHandle compile(GLenum stage, const ShaderSource& text);
    void needDepth();
    void resolveSamples();
    void bindTarget() const { glBindFramebuffer(GL_FRAMEBUFFER, target_ ? target_->frame.get() : screen_); }
    int targetHeight() const { return target_ ? target_->shape.height : screenHeight(); }
    // GL counts rows from the bottom of the screen, but a texture's rows as they are stored.
    int row(const PixelRect& area) const { return target_ ? area.y : targetHeight() - area.y - area.height; }

    void apply(const State& state);
    void cut(const std::optional<PixelRect>& scissor);
    void bind(std::span<const Attribute> attributes);
    void bind(std::span<const TextureUse> textures);
    void bind(const GlesProgram& program, const Draw& draw);

    const Context& context_;
    std::shared_ptr<ContextLifetime> era_;
    bool readsDxt_ = false, hasBgra_ = false;
    // From texture to texture without drawing: null where the driver can't.
    using CopyImage = void(GL_APIENTRYP)(GLuint, GLenum, GLint, GLint, GLint, GLint, GLuint, GLenum, GLint, GLint,
                                         GLint, GLint, GLsizei, GLsizei, GLsizei);
    CopyImage copyImage_ = nullptr;
    GLint constantsStep_ = 256;

    GLuint screen_ = 0;  // the frame buffer that the window shows
    std::shared_ptr<GlesTexture> target_;
    GlHandle readFrame_, drawFrame_;
    std::array<GlHandle, 8> samplers_;
    GlHandle constants_;
    std::size_t constantsUsed_ = 0;
    std::uint32_t attributesOn_ = 0;
};

}  // namespace rt::gpu
