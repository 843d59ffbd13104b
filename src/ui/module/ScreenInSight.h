#pragma once

namespace korvale {

class FullScreenModuleControl;

// The topmost full screen; null: none stands. They may stand over each other, in whatever order they came.
const FullScreenModuleControl* screenInSight();

// Hides all but that one: nothing else is drawn or can be touched.
void hideCoveredScreens();

}  // namespace korvale
