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

// The running program: it puts up all services of the runtime, brings the system's events to them and keeps
// the frames coming.
class Application : public Current<Application> {
public:
    struct Options {
        std::string id;  // names the folder of its files
        std::string version;
        std::string title;
        int width = 1280, height = 720;
        // Without a window it draws into memory, makes no sound and hears nothing of the system.
        bool window = true;
        std::string system{};             // in place of the device's own text
        std::filesystem::path storage{};  // in place of the user's folder
        std::filesystem::path package{};  // in place of the one beside the program
        std::vector<std::string> arguments{};
    };

    Application(Options options, Clock& clock);
    ~Application();

    const std::string& id() const { return options_.id; }
    const std::string& version() const { return options_.version; }
    const std::string& system() const { return options_.system; }  // "Linux …", "Windows …"
    std::string driver() const { return context_.driver(); }       // of the graphics
    const Folder& storage() const { return storage_; }
    const Folder& package() const { return package_; }  // what came with the program

    // Came to the front, or went to the back.
    Signal<> activated, deactivated;
    bool active() const { return active_; }
    // The system started the program, or handed something to the running one (an address, a file).
    Signal<const std::vector<std::string>&> invoked;
    void keepAwake(bool awake);

    // The frame loop ends after this frame. What a restart needs lies with the starter: it begins anew when the
    // program ends with restartCode.
    static constexpr int restartCode = 75;
    void exit(int code = 0) { exitCode_ = code; }
    void restart() { exit(restartCode); }
    std::optional<int> exitCode() const { return exitCode_; }

    int run();    // until exit; gives its code
    void step();  // one frame, without drawing
    bool draw();  // when something has changed and would be seen; says whether it drew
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
    Scope resting_;
};

// For faults before anything can be drawn: a box of the system with the text and one question, whether to try again.
// False also where no box can be shown.
bool askRetry(const std::string& title, const std::string& text, const std::string& retry, const std::string& leave);

inline Application& application() {
    return Application::current();
}

}  // namespace rt
