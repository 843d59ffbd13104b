#pragma once

#include "runtime/display/DisplayObject.h"

// Positions display objects on the screen, whatever the scale of their parents, and tells which ones are visible.
namespace korvale::DisplayUtil {

void keepOnStage(rt::DisplayObject& object);  // moves it until it is completely visible
// Returns the position for `object` on the right of `anchor`, or on its left if the screen ends there. The position is
// in the coordinates of the object's parent.
rt::Point placeBeside(const rt::DisplayObject& object, const rt::DisplayObject& anchor);
void centreInDesign(rt::DisplayObject& object);
bool isShown(const rt::DisplayObject& object);  // on the stage, with no hidden parent
// Throws if the object isn't on the stage.
bool isPointerOver(const rt::DisplayObject& object);

}  // namespace korvale::DisplayUtil
