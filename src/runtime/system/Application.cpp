/*
 * Connects the runtime's services to SDL and drives them in a loop. Each round of run handles the
 * waiting events and one logical frame, draws if needed, and then sleeps until the next frame is
 * due or an event arrives. take passes events to the window, the sounds, the GPU device or the
 * application's signals. Everything that draws also restarts a timer, which frees caches and heap
 * memory once the picture has been still for a second.
 */
#include "runtime/system/Application.h"

#include "runtime/text/Fonts.h"

#include <SDL.h>

#include <algorithm>

#if __has_include(<malloc.h>)
#include <malloc.h>
#endif
#if __has_include(<sys/utsname.h>)
#include <sys/utsname.h>
#endif

namespace rt {
namespace {

std::string deviceSystem() {
#if __has_include(<sys/utsname.h>)
    utsname name{};
    if (uname(&name) == 0) return std::string(name.sysname) + " " + name.release;
#endif
    return SDL_GetPlatform();
}

Folder packageFolder() {
    const std::unique_ptr<char, void (*)(void*)> path(SDL_GetBasePath(), SDL_free);
    // If SDL has no base path, the folder is relative to the working directory.
    return Folder(std::filesystem::path(path ? path.get() : "") / "package");
}

gpu::Context::Options contextOptions(const Application::Options& options) {
    // Hints only help if they are set before the window is created, so this runs while the
    // constructor prepares the context.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // otherwise the system closes the program without an event
    if (options.width > options.height) SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    const std::string_view platform = SDL_GetPlatform();
    return {.width = options.width,
            .height = options.height,
            .title = options.title,
            .offscreen = !options.window,
            .fullScreen = platform == "Android" || platform == "iOS"};  // otherwise the system's bars stay visible
}

// Fixes glibc's mmap threshold and limits its arenas. By default the threshold grows, so that freed images stay in a
// fragmented heap, and each thread gets an arena.
void configureHeap() {
#ifdef __GLIBC__
    // Blocks of 1 MiB or more get their own mapping, which returns to the system as soon as they
    // are freed.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_ARENA_MAX, 2);
#endif
}

// Returns heap memory to the system that only loading needed.
void trimHeap() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

// The event carries nothing: its arrival ends the wait in sleep. SDL allows pushing events from
// other threads.
void wakeLoop() {
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    SDL_PushEvent(&event);
}

}  // namespace

// The members are initialised in the order of their declaration, which matters here: the vault's
// key file needs storage_, and the device, renderer, stage and window build on context_.
Application::Application(Options options, Clock& clock)
    : options_(std::move(options)),
      storage_(options_.storage.empty() ? applicationStorage(options_.id) : Folder(options_.storage)),
      package_(options_.package.empty() ? packageFolder() : Folder(options_.package)),
      frames_(clock),
      sounds_(options_.window ? Sounds::Output::Device : Sounds::Output::None),
      vault_(keyFile(storage_)),
      context_(contextOptions(options_)),
      device_(context_.makeDevice()),
      renderer_(*device_),
      stage_(context_.width(), context_.height()),
      window_(context_, stage_) {
    configureHeap();
    if (options_.system.empty()) options_.system = deviceSystem();
    frames_.setWaker(wakeLoop);
    // Posted instead of emitted, because the creator of the application can connect to the signal
    // only after the constructor.
    frames_.post([this] { invoked.emit(options_.arguments); });
}

Application::~Application() {
    // Comes before the destruction of the members, where context_ goes before frames_.
    frames_.setWaker({});
}

void Application::keepAwake(bool awake) {
    awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

int Application::run() {
    while (!exitCode_) {
        const Nanos begun = frames_.clock().now();
        step();
        // Animations continue at the display's rate; otherwise the next logical frame is early enough.
        const bool drawn = draw();
        // With an interval of 16 ms the next round starts 12 ms after this one began, which leaves
        // time for its work. If drawing took longer, sleep returns at once.
        if (!exitCode_) sleep(drawn ? begun + window_.frameInterval() * 3 / 4 : frames_.nextDue());
    }
    return *exitCode_;
}

void Application::step() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) guarded([&] { take(event); });
    frames_.step();
}

bool Application::draw() {
    // While the window is invisible, the renderer isn't even asked.
    if (!window_.isVisible() || !renderer_.draw(stage_)) return false;
    context_.present();
    // Each drawn frame cancels the previous timer, so trimming waits for a full second without
    // drawing.
    idleScope_.end();
    frames_.after(idleScope_, std::chrono::seconds(1), [this] {
        // Called outside the condition, since || would skip it whenever the renderer has discarded
        // something.
        const bool glyphsDiscarded = fonts().atlas.trim();
        if (renderer_.trim() || glyphsDiscarded) stage_.requestDraw();
        trimHeap();
    });
    return true;
}

void Application::take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            return exit();
        case SDL_APP_WILLENTERBACKGROUND:
            return setActive(false);
        case SDL_APP_DIDENTERFOREGROUND:
            return setActive(true);
        case SDL_RENDER_DEVICE_RESET:
            // The system took the GPU context away in the background, and provides a new one.
            device_->lose();
            return device_->restore();
        case SDL_AUDIODEVICEADDED:
        case SDL_AUDIODEVICEREMOVED:
            return sounds_.take(event);
        case SDL_DROPFILE:
        case SDL_DROPTEXT: {
            // SDL leaves the text of a drop event to the receiver, which must free it, even if a
            // listener throws.
            const std::unique_ptr<char, void (*)(void*)> dropped(event.drop.file, SDL_free);
            return invoked.emit({dropped.get()});
        }
        case SDL_WINDOWEVENT:
            // Focus changes also count as activation, but the window still gets the event.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) setActive(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) setActive(false);
            return window_.take(event);
        default:
            return window_.take(event);
    }
}

void Application::setActive(bool active) {
    // The same change can be reported twice, as a change of focus and of foreground; the signals
    // are emitted once.
    if (active == active_) return;
    active_ = active;
    // The release of a held pointer may never arrive in the background.
    if (!active) stage_.pointerCancel();
    (active ? activated : deactivated).emit();
}

void Application::sleep(Nanos until) {
    using namespace std::chrono_literals;
    // The limit of a second also keeps the milliseconds within an int, however distant the next
    // frame is.
    const Nanos left = std::min<Nanos>(until - frames_.clock().now(), 1s);
    // Rounded up: 0.3 ms would otherwise become 0, and the loop would spin until the time is
    // reached. Without an event to fill, SDL leaves the arriving one in the queue for step.
    if (left > 0ns) SDL_WaitEventTimeout(nullptr, int(std::chrono::ceil<Millis>(left).count()));
}

bool askRetry(const std::string& title, const std::string& text, const std::string& retry, const std::string& leave) {
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, leave.c_str()},
                                                {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, retry.c_str()}};
    const SDL_MessageBoxData box{SDL_MESSAGEBOX_ERROR, nullptr, title.c_str(), text.c_str(), 2, buttons, nullptr};
    int answer = 0;
    // Closing the box without a button doesn't give 1 either, so it counts as leaving.
    return SDL_ShowMessageBox(&box, &answer) == 0 && answer == 1;
}

}  // namespace rt
