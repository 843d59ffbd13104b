/*
 * Translates SDL events into calls and signals of the stage, and gives text fields the system's
 * input method, screen keyboard and clipboard. Events enter through take(), which converts pointer
 * positions from window units to drawing pixels and leaves keys to takeKey(). The caret rectangle
 * goes the opposite way in begin(). Text input stays off until begin() or showKeyboard() starts
 * it, and end() stops it again.
 */
#include "runtime/system/Window.h"

#include "runtime/display/ModifierKeys.h"

#include <SDL.h>

#include <algorithm>
#include <memory>

namespace rt {
namespace {

// Letters as capitals and digits as themselves. 0 for unsupported keys.
int keyCode(SDL_Keycode code) {
    // Left and right modifiers share a code, as do both Enter keys, so receivers can't tell them
    // apart.
    static constexpr struct {
        SDL_Keycode system;
        int ours;
    } table[] = {{SDLK_BACKSPACE, key::Backspace},
                 {SDLK_TAB, key::Tab},
                 {SDLK_RETURN, key::Enter},
                 {SDLK_KP_ENTER, key::Enter},
                 {SDLK_ESCAPE, key::Escape},
                 {SDLK_END, key::End},
                 {SDLK_HOME, key::Home},
                 {SDLK_LEFT, key::Left},
                 {SDLK_UP, key::Up},
                 {SDLK_RIGHT, key::Right},
                 {SDLK_DOWN, key::Down},
                 {SDLK_DELETE, key::Delete},
                 {SDLK_AC_BACK, key::Back},
                 {SDLK_SPACE, ' '},
                 {SDLK_LSHIFT, key::Shift},
                 {SDLK_RSHIFT, key::Shift},
                 {SDLK_LCTRL, key::Control},
                 {SDLK_RCTRL, key::Control},
                 {SDLK_LALT, key::Alt},
                 {SDLK_RALT, key::Alt}};
    for (const auto& row : table)
        if (row.system == code) return row.ours;
    // SDL's letter codes are lower case: for C, 'A' + 99 - 97 gives 67, the capital.
    if (code >= SDLK_a && code <= SDLK_z) return 'A' + code - SDLK_a;
    return code >= SDLK_0 && code <= SDLK_9 ? code : 0;
}

}  // namespace

Window::Window(gpu::Context& context, Stage& stage) : context_(context), stage_(stage) {
    SDL_StopTextInput();  // on by default; input methods would take the game's keys
}

Point Window::toStage(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(context_.window(), &width, &height);
    // If a window 800 units wide is drawn with 1600 pixels, x = 100 becomes 100 * 1600 / 800 =
    // 200. The lower bound of 1 avoids a division by zero.
    return {float(x) * float(context_.width()) / float(std::max(1, width)),
            float(y) * float(context_.height()) / float(std::max(1, height))};
}

void Window::take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION:
            return stage_.pointerMove(toStage(event.motion.x, event.motion.y));
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) stage_.pointerDown(toStage(event.button.x, event.button.y));
            return;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) stage_.pointerUp(toStage(event.button.x, event.button.y));
            // SDL gives this id to mouse events that it makes from touches. The release is passed
            // on first, while its position still counts.
            if (event.button.which == SDL_TOUCH_MOUSEID) stage_.pointerCancel();  // a lifted finger has no position
            return;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return takeKey(event);
        case SDL_TEXTINPUT:
            return stage_.textInput.emit(event.text.text);
        case SDL_TEXTEDITING:
            return stage_.textComposing.emit(event.edit.text);
        case SDL_WINDOWEVENT:
            // The new size is taken from the context because the event has it in window units, not
            // pixels.
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) stage_.resize(context_.width(), context_.height());
            if (event.window.event == SDL_WINDOWEVENT_EXPOSED) stage_.requestDraw();
            if (event.window.event == SDL_WINDOWEVENT_LEAVE) stage_.pointerCancel();
            return;
        default:
            return;
    }
}

void Window::takeKey(const SDL_Event& event) {
    // Control and the Command or Windows key count as the same modifier.
    KeyEvent key{keyCode(event.key.keysym.sym), (event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0,
                 (event.key.keysym.mod & KMOD_SHIFT) != 0};
    if (key.code == 0) return;
    if (event.type == SDL_KEYUP) return stage_.keyUp.emit(key);
    stage_.keyDown.emit(key);
    // A handler stops this chain by setting `handled`. An Escape that nobody handles is sent again
    // as Back, and if that isn't handled either, the program is asked to quit.
    if (key.code == key::Escape && !key.handled) {  // Escape works as the back key on desktops
        key.code = key::Back;
        stage_.keyDown.emit(key);
    }
    if (key.code == key::Back && !key.handled) {
        SDL_Event quit{};
        quit.type = SDL_QUIT;
        SDL_PushEvent(&quit);
    }
}

bool Window::isVisible() const {
    return (SDL_GetWindowFlags(context_.window()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) == 0;
}

Nanos Window::frameInterval() const {
    SDL_DisplayMode mode{};
    SDL_GetWindowDisplayMode(context_.window(), &mode);
    // The rate is 0 if the display's is unknown or the query fails, as the mode starts zeroed.
    // Then 60 Hz is assumed, about 16.7 ms per frame.
    return Nanos(1'000'000'000) / (mode.refresh_rate > 0 ? mode.refresh_rate : 60);
}

void Window::begin(const Rect& caret) {
    int width = 0;
    SDL_GetWindowSize(context_.window(), &width, nullptr);
    const float scale = float(width) / float(std::max(1, context_.width()));
    const SDL_Rect at{int(caret.x * scale), int(caret.y * scale), int(caret.width * scale), int(caret.height * scale)};
    // Input methods place their list of candidates by this rectangle. Calling begin() again while
    // text input is active only moves it.
    SDL_SetTextInputRect(&at);
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

void Window::showKeyboard() {
    // There is no check for active input here, because starting again brings back a screen
    // keyboard that the user has closed.
    if (SDL_HasScreenKeyboardSupport()) SDL_StartTextInput();
}

void Window::end() {
    SDL_StopTextInput();
}

std::string Window::clipboard() {
    // SDL allocates the text, so it has to be released with SDL_free.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Window::setClipboard(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

}  // namespace rt
