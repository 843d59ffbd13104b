#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// A corner of the shadow of a limb, see Shadows.glsl.
struct ShadowVertex {
    glm::vec3 from, to, corner, kind;
};

// All shadows of one man.
IndexedMesh<ShadowVertex> figureShadows();

}  // namespace korvale
