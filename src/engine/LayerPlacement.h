#pragma once

#include "runtime/display/Geometry.h"

// Scale and position of all four layers. LayerManager sets both again when the stage is resized.
namespace korvale {

void update2d(rt::Point scale);
void setLayerOffsetY(float y);
void setLayerPoint(rt::Point position);

}  // namespace korvale
