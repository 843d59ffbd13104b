#pragma once

#include "runtime/display/Stage.h"
#include "runtime/gpu/Context.h"
#include "runtime/text/InputMethod.h"

#include <string>

union SDL_Event;

namespace rt {

// The system's window as the stage sees it: pointer, keys, typed texts and size.
class Window final : public InputMethod {
public:
    Window(gpu::Context& context, Stage& stage);

    void take(const SDL_Event& event);
    bool seen() const;   // false while nothing that is drawn would show
    Nanos beat() const;  // from one picture of the display to the next

    void begin(const Rect& caret) override;
    void end() override;
    std::string clipboard() override;
    void setClipboard(const std::string& text) override;

private:
    Point toStage(int x, int y) const;  // windows on dense displays count larger units than pixels
    void takeKey(const SDL_Event& event);

    gpu::Context& context_;
    Stage& stage_;
};

}  // namespace rt
