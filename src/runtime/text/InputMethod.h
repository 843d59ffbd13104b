#pragma once

#include "runtime/base/Current.h"
#include "runtime/display/Geometry.h"

#include <string>

namespace rt {

// The system's input method, on-screen keyboard and clipboard, implemented by the window. Without an instance, text
// fields still receive keys.
class InputMethod : public Current<InputMethod> {
public:
    virtual ~InputMethod() = default;

    // Starts text input at this position on the stage. Called again when the caret moves.
    virtual void begin(const Rect& caret) = 0;
    // Shows the on-screen keyboard again if the player has hidden it during text input.
    virtual void showKeyboard() = 0;
    virtual void end() = 0;

    virtual std::string clipboard() = 0;
    virtual void setClipboard(const std::string& text) = 0;
};

}  // namespace rt
