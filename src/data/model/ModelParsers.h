#pragma once

#include "data/model/ModelMesh.h"
#include "data/model/TaggedValueReader.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// Both throw BadEntry or EndOfData for a file that can't be used.

// A skeleton, and the meshes on it, in the pose in which they were bound.
struct SkinnedModel {
    struct Joint {
        std::string name;
        int parent = -1;
        std::vector<double> inverseBind;
    };
    std::vector<Joint> skeleton;
    ModelMesh mesh;
};
struct Md5MeshBinaryParser {
    static constexpr const char* extension = "e_md5mesh";
    static SkinnedModel parse(std::span<const std::uint8_t> file);
};

// The movement of a skeleton: a pose for each of its joints, in the space of its parent.
struct SkeletonClip {
    struct JointPose {
        glm::dquat orientation{};
        glm::dvec3 translation{};
    };
    std::vector<std::vector<JointPose>> frames;
    int frameMillis = 0;
};
struct Md5AnimBinaryParser {
    static constexpr const char* extension = "e_md5anim";
    static SkeletonClip parse(std::span<const std::uint8_t> file);
};

}  // namespace korvale
