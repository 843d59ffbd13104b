#pragma once

namespace rt::key {

// Codes of KeyEvent. Each modifier is also an event of its own.
inline constexpr int Shift = 16, Control = 17, Alt = 18;

}  // namespace rt::key
