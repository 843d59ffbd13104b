#pragma once

#include "runtime/display/Geometry.h"

namespace korvale::tarn {

// The transform of a bone in one frame of an animation. Angles are in degrees.
struct BoneTransform {
    rt::Point at, scale, skew, pivot;
};

}  // namespace korvale::tarn
