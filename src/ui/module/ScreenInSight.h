#pragma once

namespace korvale {

class FullScreenModuleControl;

// Full screens may stand over each other, in whatever order they came. This is the topmost; null: none stands.
const FullScreenModuleControl* screenInSight();

// Only that one is drawn and can be touched.
void hideCoveredScreens();

}  // namespace korvale
