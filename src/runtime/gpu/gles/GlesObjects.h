#pragma once

#include "runtime/gpu/Device.h"

#include <GLES3/gl3.h>

#include <array>
#include <memory>
#include <utility>

namespace rt::gpu {

// The life of one GL context. Names that were made in it die with it.
struct ContextLifetime {
    bool alive = true;
};
using EraPtr = std::shared_ptr<const ContextLifetime>;

// A GL name that is given back with its owner.
class GlHandle {
public:
    using Free = void (*)(GLuint);
    GlHandle() = default;
    GlHandle(EraPtr era, GLuint name, Free free) : era_(std::move(era)), name_(name), free_(free) {}
    GlHandle(GlHandle&& other) noexcept { *this = std::move(other); }
    GlHandle& operator=(GlHandle&& other) noexcept {
        std::swap(era_, other.era_);
        std::swap(name_, other.name_);
        std::swap(free_, other.free_);
        return *this;
    }
    ~GlHandle() {
        if (name_ != 0 && era_->alive) free_(name_);
    }
    GLuint get() const { return name_; }
    explicit operator bool() const { return name_ != 0; }

private:
    EraPtr era_;
    GLuint name_ = 0;
    Free free_ = nullptr;
};

GlHandle newBuffer(EraPtr era);
GlHandle newTexture(EraPtr era);
GlHandle newFrame(EraPtr era);  // a frame buffer
GlHandle newRenderBuffer(EraPtr era);
GlHandle newShader(EraPtr era, GLenum stage);
GlHandle newProgram(EraPtr era);

struct GlesBuffer final : Buffer {
    GlHandle name;
};

struct GlesProgram final : Program {
    GlHandle name;
    GLint up = -1;                        // where onTarget finds the way up
    std::array<GLint, 2> constantSize{};  // of the vertex and the fragment block
};

struct GlesTexture final : Texture {
    using Texture::Texture;

    GLenum kind() const { return shape.layers > 0 ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D; }
    // Puts one of its pictures where the bound frame buffer draws or reads.
    void attach(GLenum frame, int layer, int level) const;

    GlHandle name;
    // Of a target: what is drawn on, and with antialiasing the frame where its samples come together.
    GlHandle frame, depth, samples, joined;
};

}  // namespace rt::gpu
