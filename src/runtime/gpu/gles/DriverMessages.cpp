/*
 * Sends the GPU driver's debug messages to the log as warnings, or stops this, if the current
 * context offers GL_KHR_debug; without a context or the extension, the call has no effect.
 */
#include "runtime/gpu/DriverMessages.h"

#include "runtime/base/Log.h"

#include <GLES3/gl32.h>
#include <SDL.h>

namespace rt::gpu {
namespace {

void GL_APIENTRY logMessage(GLenum, GLenum, GLuint, GLenum, GLsizei, const GLchar* text, const void*) {
    logWarning("GPU driver: {}", text);
}

}  // namespace

void logDriverMessages(bool on) {
    if (!SDL_GL_GetCurrentContext() || !SDL_GL_ExtensionSupported("GL_KHR_debug")) return;
    const auto setCallback = PFNGLDEBUGMESSAGECALLBACKPROC(SDL_GL_GetProcAddress("glDebugMessageCallbackKHR"));
    if (!setCallback) return;
    // A null callback unregisters logMessage.
    setCallback(on ? logMessage : nullptr, nullptr);
    on ? glEnable(GL_DEBUG_OUTPUT) : glDisable(GL_DEBUG_OUTPUT);
}

}  // namespace rt::gpu
