#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace rt {
class Bytes;
}

namespace korvale {

// The records of model files, big-endian. Each lists its fields in the order of the file.
struct JointRecord {
    std::string name;
    std::int32_t parent = -1;
    std::vector<double> inverseBind;  // in column-major order
    glm::dvec3 pos{};
    glm::dquat orientation{};
    static void fields(auto& r, auto& io) { io(r.name, r.parent, r.inverseBind, r.pos, r.orientation); }
};

struct VertexData {
    std::int32_t index = 0;
    double s = 0, t = 0;
    std::int32_t startWeight = 0, countWeight = 0;
    static void fields(auto& r, auto& io) { io(r.index, r.s, r.t, r.startWeight, r.countWeight); }
};

struct JointData {
    std::int32_t index = 0, joint = 0;
    double bias = 0;
    glm::dvec3 pos{};  // in the joint's space
    static void fields(auto& r, auto& io) { io(r.index, r.joint, r.bias, r.pos); }
};

struct MeshData {
    std::string meshName, shaderName;
    std::vector<VertexData> vertices;
    std::vector<std::int32_t> trisData;
    std::vector<JointData> weightsData;
    std::int32_t bones = 0;
    static void fields(auto& r, auto& io) {
        io(r.meshName, r.shaderName, r.vertices, r.trisData, r.weightsData, r.bones);
    }
};

struct HierarchyData {
    std::string name;
    std::int32_t parent = -1, flags = 0, startIndex = 0;
    static void fields(auto& r, auto& io) { io(r.name, r.parent, r.flags, r.startIndex); }
};

struct BoundsData {
    glm::dvec3 min{}, max{};
    static void fields(auto& r, auto& io) { io(r.min, r.max); }
};

struct BaseFrameData {
    glm::dvec3 position{};
    glm::dquat orientation{};
    static void fields(auto& r, auto& io) { io(r.position, r.orientation); }
};

struct SkeletonFrameData {
    std::int32_t index = 0;
    std::vector<double> components;
    static void fields(auto& r, auto& io) { io(r.index, r.components); }
};

// Reads and writes model files: a sequence of tags, each followed by its value. Tags that aren't listed here have no
// value.
struct TaggedValueReader {
    enum Tag : std::int8_t {
        VERSION = 0,
        COMMANDLINE = 1,
        NUM_JOINTS = 2,
        NUM_MESHES = 10,
        JOINTS = 11,
        MESH = 12,
        NUM_FRAMES = 20,
        FRAMERATE = 21,
        NUM_ANIM_COMPONENTS = 22,
        HIERARCHY = 23,
        BOUNDS = 24,
        BASEFRAME = 25,
        FRAME = 26
    };
    using Value = std::variant<std::monostate, std::int32_t, JointRecord, MeshData, HierarchyData, BoundsData,
                               BaseFrameData, SkeletonFrameData>;

    // Throws BadEntry for a list that is longer than the file, and EndOfData at the end of the file.
    static Value readValue(rt::Bytes& stream, int tag);
    static void writeValue(rt::Bytes& stream, int tag, const Value& value);  // writes the tag, too
};

}  // namespace korvale
