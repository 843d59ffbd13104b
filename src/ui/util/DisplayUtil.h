#pragma once

#include "runtime/display/DisplayObject.h"

// Places of display objects on the screen, whatever the scale of what they stand in.
namespace korvale::DisplayUtil {

void keepOnStage(rt::DisplayObject& object);  // moves it until all of it can be seen
// The place of an object right of another one, or left of it where the screen ends; in its parent's coordinates.
rt::Point placeBeside(const rt::DisplayObject& object, const rt::DisplayObject& anchor);
void centreInDesign(rt::DisplayObject& object);
// Throws for an object that isn't on the stage.
bool isPointerOver(const rt::DisplayObject& object);

}  // namespace korvale::DisplayUtil
