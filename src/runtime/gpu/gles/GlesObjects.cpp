#include "runtime/gpu/gles/GlesObjects.h"

namespace rt::gpu {
namespace {

template <void (*Make)(GLsizei, GLuint*), void (*Free)(GLsizei, const GLuint*)>
GlHandle make(EraPtr era) {
    GLuint name = 0;
    Make(1, &name);
    return {std::move(era), name, [](GLuint old) { Free(1, &old); }};
}

}  // namespace

GlHandle newBuffer(EraPtr era) {
    return make<glGenBuffers, glDeleteBuffers>(std::move(era));
}
GlHandle newTexture(EraPtr era) {
    return make<glGenTextures, glDeleteTextures>(std::move(era));
}
GlHandle newFrame(EraPtr era) {
    return make<glGenFramebuffers, glDeleteFramebuffers>(std::move(era));
}
GlHandle newRenderBuffer(EraPtr era) {
    return make<glGenRenderbuffers, glDeleteRenderbuffers>(std::move(era));
}
GlHandle newShader(EraPtr era, GLenum stage) {
    return {std::move(era), glCreateShader(stage), [](GLuint old) { glDeleteShader(old); }};
}
GlHandle newProgram(EraPtr era) {
    return {std::move(era), glCreateProgram(), [](GLuint old) { glDeleteProgram(old); }};
}

void GlesTexture::attach(GLenum frame, int layer, int level) const {
    if (shape.layers > 0)
        glFramebufferTextureLayer(frame, GL_COLOR_ATTACHMENT0, name.get(), level, layer);
    else
        glFramebufferTexture2D(frame, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name.get(), level);
}

}  // namespace rt::gpu
