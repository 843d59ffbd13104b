#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace rt::gpu {

class Device;

// The window and its GL context, which is current on the thread that created it. Offscreen (tests, pilot) it renders
// into memory instead. Throws std::runtime_error if OpenGL ES 3 isn't available. Only one may exist at a time, and it
// must outlive its devices.
class Context {
public:
    struct Options {
        int width = 1280, height = 720;
        std::string title = {};
        bool offscreen = false;
        bool fullScreen = false;
    };

    explicit Context(const Options& options);
    ~Context();
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    // Size in pixels, which may be finer than window coordinates.
    int width() const;
    int height() const;
    SDL_Window* window() const { return window_; }
    std::string driver() const;  // "OpenGL ES 3.2 Mesa 22.3.6, llvmpipe"

    std::unique_ptr<Device> makeDevice() const;
    // Shows the drawn frame, synchronised with the display.
    void present();

private:
    void open(const Options& options);
    void close();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
};

}  // namespace rt::gpu
