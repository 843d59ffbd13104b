#pragma once

#include "data/model/ModelMesh.h"
#include "data/model/TaggedValueReader.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// Both parsers throw BadEntry or EndOfData for an invalid file.

// A skeleton and its meshes in the bind pose.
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

// An animation of a skeleton: for each frame the poses of all joints, relative to their parents.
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
