/*
 * Creates GL names and wraps each in a handle together with the function that deletes it and the
 * lifetime of its context. The context must be current during these calls.
 */
#include "runtime/gpu/gles/GlesObjects.h"

namespace rt::gpu {
namespace {

// Make and Free are template arguments, so the lambda captures nothing and converts to the plain
// function pointer that GlHandle stores.
template <void (*Make)(GLsizei, GLuint*), void (*Free)(GLsizei, const GLuint*)>
GlHandle make(LifetimePtr lifetime) {
    GLuint name = 0;
    Make(1, &name);
    return {std::move(lifetime), name, [](GLuint old) { Free(1, &old); }};
}

}  // namespace

GlHandle newBuffer(LifetimePtr lifetime) {
    return make<glGenBuffers, glDeleteBuffers>(std::move(lifetime));
}
GlHandle newTexture(LifetimePtr lifetime) {
    return make<glGenTextures, glDeleteTextures>(std::move(lifetime));
}
GlHandle newFramebuffer(LifetimePtr lifetime) {
    return make<glGenFramebuffers, glDeleteFramebuffers>(std::move(lifetime));
}
GlHandle newRenderBuffer(LifetimePtr lifetime) {
    return make<glGenRenderbuffers, glDeleteRenderbuffers>(std::move(lifetime));
}
GlHandle newShader(LifetimePtr lifetime, GLenum stage) {
    // If GL fails it returns 0, which makes an empty handle that deletes nothing.
    return {std::move(lifetime), glCreateShader(stage), [](GLuint old) { glDeleteShader(old); }};
}
GlHandle newProgram(LifetimePtr lifetime) {
    return {std::move(lifetime), glCreateProgram(), [](GLuint old) { glDeleteProgram(old); }};
}

// Replaces the first colour attachment. The layer counts only for array textures.
void GlesTexture::attach(GLenum framebuffer, int layer, int level) const {
    if (shape.layers > 0)
        glFramebufferTextureLayer(framebuffer, GL_COLOR_ATTACHMENT0, name.get(), level, layer);
    else
        glFramebufferTexture2D(framebuffer, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name.get(), level);
}

}  // namespace rt::gpu
