#pragma once

#include "runtime/display/Stage.h"
#include "runtime/gpu/Context.h"
#include "runtime/text/InputMethod.h"

#include <string>

union SDL_Event;

namespace rt {

// Connects the system's window with the stage: pointer, keys, text input and size.
class Window final : public InputMethod {
public:
    Window(gpu::Context& context, Stage& stage);

    void take(const SDL_Event& event);
    bool isVisible() const;       // false while minimised or hidden
    Nanos frameInterval() const;  // of the display

    void begin(const Rect& caret) override;
    void showKeyboard() override;
    void end() override;
    std::string clipboard() override;
    void setClipboard(const std::string& text) override;

private:
    Point toStage(int x, int y) const;  // window coordinates may be coarser than pixels
    void takeKey(const SDL_Event& event);

    gpu::Context& context_;
    Stage& stage_;
};

}  // namespace rt
