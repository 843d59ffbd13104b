#pragma once

#include "runtime/base/Current.h"
#include "runtime/display/Geometry.h"

#include <string>

namespace rt {

// The system's side of typing: its input method, the on-screen keyboard and the clipboard. The window stands
// for it; where none stands, text fields still take keys.
class InputMethod : public Current<InputMethod> {
public:
    virtual ~InputMethod() = default;

    // Keys are now for a text at this place of the stage; told again when the caret moves.
    virtual void begin(const Rect& caret) = 0;
    virtual void end() = 0;

    virtual std::string clipboard() = 0;
    virtual void setClipboard(const std::string& text) = 0;
};

}  // namespace rt
