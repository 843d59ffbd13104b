#pragma once

#include "runtime/display/Geometry.h"

namespace korvale::tarn {

// The place of a bone in a frame of an animation; angles in degrees.
struct BoneTransform {
    rt::Point at, scale, skew, pivot;
};

}  // namespace korvale::tarn
