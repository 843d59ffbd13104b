#include "runtime/gpu/Context.h"

#include "runtime/gpu/gles/GlesDevice.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <stdexcept>
#include <string_view>

namespace rt::gpu {
namespace {

constexpr const char* noDisplay = "没有可用的显示器";

// Whether a driver shows its picture. Without a display the system's library takes one that draws into memory, which
// nobody would notice; who names one in SDL_VIDEODRIVER wants it.
bool isSeen(std::string_view driver) {
    return (driver != "offscreen" && driver != "dummy" && driver != "evdev") || SDL_getenv("SDL_VIDEODRIVER");
}

}  // namespace

Context::Context(const Options& wish) {
    try {
        open(wish);
    } catch (...) {
        close();
        throw;
    }
}

Context::~Context() {
    close();
}

void Context::open(const Options& wish) {
    const auto need = [](bool done, const char* what) {
        const std::string detail = SDL_GetError();
        if (!done) throw std::runtime_error(what + (detail.empty() ? "" : " (" + detail + ")"));
    };
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (wish.offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    need(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, noDisplay);
    SDL_ClearError();  // of drivers that were tried
    need(wish.offscreen || isSeen(SDL_GetCurrentVideoDriver()), noDisplay);

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // what needs depth or a stencil is drawn on textures
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI;
    if (!wish.offscreen) flags |= SDL_WINDOW_RESIZABLE;
    if (wish.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    window_ = SDL_CreateWindow(wish.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wish.width,
                               wish.height, flags);
    need(window_, "无法打开窗口");
    context_ = SDL_GL_CreateContext(window_);
    need(context_, "显卡不支持 OpenGL ES 3");
    SDL_GL_SetSwapInterval(wish.offscreen ? 0 : 1);
}

void Context::close() {
    // Not always the one that was made here: the system replaces one that was lost.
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
        const auto* told = reinterpret_cast<const char*>(glGetString(what));
        return std::string(told ? told : "");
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
