#pragma once

#include "render3d/Mesh.h"

namespace korvale {

// A vertex of a limb's shadow, see Shadows.glsl.
struct ShadowVertex {
    glm::vec3 from, to, corner, kind;
};

// The shadows of one player.
IndexedMesh<ShadowVertex> figureShadows();

}  // namespace korvale
