#pragma once

#include "runtime/gpu/Device.h"

#include <GLES3/gl3.h>

#include <array>
#include <memory>
#include <utility>

namespace rt::gpu {

// The lifetime of a GL context. GL names become invalid when it ends.
struct ContextLifetime {
    bool alive = true;
};
using LifetimePtr = std::shared_ptr<const ContextLifetime>;

// Owns a GL name and deletes it.
class GlHandle {
public:
    using Free = void (*)(GLuint);
    GlHandle() = default;
    GlHandle(LifetimePtr lifetime, GLuint name, Free free) : lifetime_(std::move(lifetime)), name_(name), free_(free) {}
    GlHandle(GlHandle&& other) noexcept { *this = std::move(other); }
    GlHandle& operator=(GlHandle&& other) noexcept {
        std::swap(lifetime_, other.lifetime_);
        std::swap(name_, other.name_);
        std::swap(free_, other.free_);
        return *this;
    }
    ~GlHandle() {
        if (name_ != 0 && lifetime_->alive) free_(name_);
    }
    GLuint get() const { return name_; }
    explicit operator bool() const { return name_ != 0; }

private:
    LifetimePtr lifetime_;
    GLuint name_ = 0;
    Free free_ = nullptr;
};

GlHandle newBuffer(LifetimePtr lifetime);
GlHandle newTexture(LifetimePtr lifetime);
GlHandle newFramebuffer(LifetimePtr lifetime);
GlHandle newRenderBuffer(LifetimePtr lifetime);
GlHandle newShader(LifetimePtr lifetime, GLenum stage);
GlHandle newProgram(LifetimePtr lifetime);

struct GlesBuffer final : Buffer {
    GlHandle name;
};

struct GlesProgram final : Program {
    GlHandle name;
    GLint targetUp = -1;                  // location of the uniform that onTarget() reads
    std::array<GLint, 2> constantSize{};  // sizes of the vertex and fragment blocks
};

struct GlesTexture final : Texture {
    using Texture::Texture;

    GLenum kind() const { return shape.layers > 0 ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D; }
    // Attaches a layer and mip level to the bound framebuffer.
    void attach(GLenum framebuffer, int layer, int level) const;

    GlHandle name;
    // Only for targets. `resolved`: the framebuffer of the texture itself if `framebuffer` is multisampled.
    GlHandle framebuffer, depth, samples, resolved;
};

}  // namespace rt::gpu
