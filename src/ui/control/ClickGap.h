#pragma once

namespace korvale {

// Debounces clicks on all buttons. Returns false within 0.5 s after the last accepted click; otherwise accepts this
// one.
bool acceptClick();

// Starts the gap without a button, so that the second tap of a double tap doesn't press a button that the first one has
// uncovered.
void startClickGap();

}  // namespace korvale
