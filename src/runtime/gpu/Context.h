#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace rt::gpu {

class Device;

// The window and the GL context that is drawn on, current in the thread that made it. Without a display, in
// tests and under the pilot, it is a picture in memory; all else is the same. Throws std::runtime_error where
// the machine has no OpenGL ES 3. One stands at a time, and it outlives the devices made on it.
class Context {
public:
    struct Options {
        int width = 1280, height = 720;
        std::string title = {};
        bool offscreen = false;
        bool fullScreen = false;
    };

    explicit Context(const Options& wish);
    ~Context();
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    // In pixels, which a window on a dense display has more of than its size tells.
    int width() const;
    int height() const;
    SDL_Window* window() const { return window_; }
    std::string driver() const;  // "OpenGL ES 3.2 Mesa 22.3.6, llvmpipe"

    std::unique_ptr<Device> makeDevice() const;
    // Shows what has been drawn, at the display's next beat.
    void present();

private:
    void open(const Options& wish);
    void close();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
};

}  // namespace rt::gpu
