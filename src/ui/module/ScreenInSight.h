#pragma once

namespace korvale {

class FullScreenModuleControl;

// Returns the topmost full screen, or null. Several may be open on top of each other.
const FullScreenModuleControl* screenInSight();

// Hides all full screens except the topmost one, so that they are neither drawn nor touched.
void hideCoveredScreens();

}  // namespace korvale
