#pragma once

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/files/Folder.h"
#include "runtime/gpu/Context.h"
#include "runtime/gpu/Device.h"
#include "runtime/gpu/Renderer.h"
#include "runtime/motion/Tweens.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "runtime/sound/Sounds.h"
#include "runtime/system/Extension.h"
#include "runtime/system/Vault.h"
#include "runtime/system/Window.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace rt {

// The running program: creates all services of the runtime, forwards the system's events and runs the frame loop.
class Application : public Current<Application> {
public:
    struct Options {
        std::string id;  // the name of its storage folder
        std::string version;
        std::string title;
        int width = 1280, height = 720;
        // Without a window it renders into memory, plays no sound and receives no system events.
        bool window = true;
        std::string system{};             // instead of the device's own description
        std::filesystem::path storage{};  // instead of the user's folder
        std::filesystem::path package{};  // instead of the folder beside the program
        std::vector<std::string> arguments{};
    };

    Application(Options options, Clock& clock);
    ~Application();

    const std::string& id() const { return options_.id; }
    const std::string& version() const { return options_.version; }
    const std::string& system() const { return options_.system; }  // "Linux …", "Windows …"
    std::string driver() const { return context_.driver(); }       // graphics driver
    const Folder& storage() const { return storage_; }
    const Folder& package() const { return package_; }  // files delivered with the program

    // Moved to the foreground or background.
    Signal<> activated, deactivated;
    bool active() const { return active_; }
    // The program was started, or the system passed something to the running one (a URL, a file).
    Signal<const std::vector<std::string>&> invoked;
    void keepAwake(bool awake);

    // Ends the frame loop after this frame. Restarting is the launcher's job: it runs the program again when the exit
    // code is `restartCode`.
    static constexpr int restartCode = 75;
    void exit(int code = 0) { exitCode_ = code; }
    void restart() { exit(restartCode); }
    std::optional<int> exitCode() const { return exitCode_; }

    int run();    // runs until exit() is called; returns the exit code
    void step();  // one frame, without drawing
    bool draw();  // draws if something has changed and the window is visible; returns whether it did
    ImagePtr shot() { return renderer_.frame(stage_); }

private:
    void take(const SDL_Event& event);
    void setActive(bool active);
    void sleep(Nanos until);

    Options options_;
    Folder storage_, package_;
    std::optional<int> exitCode_;
    bool active_ = true;

    Frames frames_;
    Tweens tweens_;
    UrlLoader loader_;
    Sounds sounds_;
    Extensions extensions_;
    Vault vault_;
    Library library_;
    gpu::Context context_;
    std::unique_ptr<gpu::Device> device_;
    gpu::Renderer renderer_;
    Stage stage_;
    Window window_;
    Scope idleScope_;
};

// Shows an error before anything can be drawn, in a message box of the system. Returns whether the player wants to try
// again; false if no box can be shown.
bool askRetry(const std::string& title, const std::string& text, const std::string& retry, const std::string& leave);

inline Application& application() {
    return Application::current();
}

}  // namespace rt
