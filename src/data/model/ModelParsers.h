#pragma once

#include "data/model/ModelMesh.h"
#include "data/model/TaggedValueReader.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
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
    static bool accepts(std::string_view path);  // by its extension, in any case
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
    static bool accepts(std::string_view path);
    // `turn` rotates the whole figure, after it was put upright.
    static SkeletonClip parse(std::span<const std::uint8_t> file, const glm::dquat& turn = {1, 0, 0, 0});
};

}  // namespace korvale
