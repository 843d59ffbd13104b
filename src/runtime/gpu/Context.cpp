#include "runtime/gpu/Context.h"

#include "runtime/gpu/gles/GlesDevice.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <stdexcept>
#include <string_view>

namespace rt::gpu {
namespace {

constexpr const char* noDisplay = "没有可用的显示器";

// Whether an SDL video driver has visible output. Without a display SDL silently picks one that renders into memory;
// this is only accepted if SDL_VIDEODRIVER asks for it.
bool hasVisibleOutput(std::string_view driver) {
    return (driver != "offscreen" && driver != "dummy" && driver != "evdev") || SDL_getenv("SDL_VIDEODRIVER");
}

}  // namespace

Context::Context(const Options& options) {
    try {
        open(options);
    } catch (...) {
        close();
        throw;
    }
}

Context::~Context() {
    close();
}

void Context::open(const Options& options) {
    const auto require = [](bool done, const char* what) {
        const std::string detail = SDL_GetError();
        if (!done) throw std::runtime_error(what + (detail.empty() ? "" : " (" + detail + ")"));
    };
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (options.offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    require(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, noDisplay);
    SDL_ClearError();  // of drivers that SDL tried first
    require(options.offscreen || hasVisibleOutput(SDL_GetCurrentVideoDriver()), noDisplay);

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // depth and stencil buffers belong to texture targets
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI;
    if (!options.offscreen) flags |= SDL_WINDOW_RESIZABLE;
    if (options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                               options.height, flags);
    require(window_, "无法打开窗口");
    context_ = SDL_GL_CreateContext(window_);
    require(context_, "显卡不支持 OpenGL ES 3");
    SDL_GL_SetSwapInterval(options.offscreen ? 0 : 1);
}

void Context::close() {
    // Deletes the current context, because the system may have replaced the original one.
    if (context_) SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Context::width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(window_, &width, nullptr);
    return width;
}

int Context::height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(window_, nullptr, &height);
    return height;
}

std::string Context::driver() const {
    const auto text = [](GLenum what) {
        const auto* value = reinterpret_cast<const char*>(glGetString(what));
        return std::string(value ? value : "");
    };
    return text(GL_VERSION) + ", " + text(GL_RENDERER);
}

std::unique_ptr<Device> Context::makeDevice() const {
    return std::make_unique<GlesDevice>(*this);
}

void Context::present() {
    SDL_GL_SwapWindow(window_);
}

}  // namespace rt::gpu
