/*
 * Turns binary MD5 files into a skinned model in its bind pose or into an animation clip. Both
 * parsers first gather the records through eachRecord() and process them only when the whole file
 * has been read, so records of different kinds may be mixed. Meshes then pass through CheckedMesh,
 * which validates their indices, to bound(), which computes the vertices. Animation frames are
 * sorted by inOrder() and converted joint by joint in poseOf().
 */
#include "data/model/ModelParsers.h"

#include "data/Entries.h"
#include "runtime/base/Bytes.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <functional>
#include <set>

namespace korvale {
namespace {

using Tags = TaggedValueReader;

constexpr std::int32_t version = 10;

void need(bool holds, const char* what) {
    if (!holds) throw BadEntry(what);
}

// Passes every record to `take`, even those whose tag has no value. The value is mutable so that
// `take` can move it out.
void eachRecord(std::span<const std::uint8_t> file, const std::function<void(int, Tags::Value&)>& take) {
    rt::Bytes stream({file.begin(), file.end()});
    while (stream.left() > 0) {
        const int tag = stream.readI8();
        Tags::Value value = Tags::readValue(stream, tag);
        if (tag == Tags::VERSION) need(std::get<std::int32_t>(value) == version, "遇到未知的版本号!");
        take(tag, value);
    }
}

// Sorts entries by their index. Each index must occur once.
template <class T>
std::vector<T> inOrder(const std::vector<T>& entries) {
    std::vector<T> ordered(entries.size());
    std::set<std::int32_t> seen;
    for (const T& entry : entries) {
        // The sign is tested before the cast, which would turn -1 into a huge number. As many
        // distinct indices as entries, all in range, leave no gap in the result: 2, 0, 1 passes,
        // while 0, 0, 2 throws.
        need(entry.index >= 0 && std::size_t(entry.index) < entries.size() && seen.insert(entry.index).second,
             "invalid index of a model entry");
        ordered[std::size_t(entry.index)] = entry;
    }
    return ordered;
}

// A mesh whose indices have been validated.
struct CheckedMesh {
    std::vector<VertexData> vertices;
    std::vector<JointData> weights;
    std::vector<std::uint32_t> indices;

    CheckedMesh(const MeshData& mesh, std::size_t joints)
        : vertices(inOrder(mesh.vertices)),
          weights(inOrder(mesh.weightsData)),
          indices(mesh.trisData.begin(), mesh.trisData.end()) {
        // Negative indices became huge when they were converted to unsigned, so the one comparison
        // rejects them too.
        need(indices.size() % 3 == 0 && std::ranges::all_of(indices, [&](auto i) { return i < vertices.size(); }),
             "invalid vertex index in a triangle");
        for (const JointData& weight : weights)
            need(weight.joint >= 0 && std::size_t(weight.joint) < joints, "invalid joint index of a weight");
        // The sum is formed in std::size_t because two large 32-bit values could overflow.
        for (const VertexData& vertex : vertices)
            need(vertex.startWeight >= 0 && vertex.countWeight >= 0 &&
                     std::size_t(vertex.startWeight) + std::size_t(vertex.countWeight) <= weights.size(),
                 "invalid weight range of a vertex");
    }
    // The range was checked in the constructor. The view is valid as long as this mesh.
    std::span<const JointData> of(const VertexData& vertex) const {
        return std::span(weights).subspan(std::size_t(vertex.startWeight), std::size_t(vertex.countWeight));
    }
    // The largest number of weights on one vertex. It must count at least every weight that
    // bound() keeps, or `slots - filled` there would wrap around.
    int slots() const {
        std::ptrdiff_t most = 0;
        for (const VertexData& vertex : vertices)
            most = std::max(most, std::ranges::count_if(of(vertex), [](const auto& w) { return w.bias != 0; }));
        return int(most);
    }
};

// Each weight holds the vertex as seen from its joint. The position is the sum of these places in
// model space, scaled by bias: biases 0.25 and 0.75 with x at 0 and 4 give 3. `slots` must be at
// least mesh.slots().
SkinnedSubGeometry bound(const CheckedMesh& mesh, const std::vector<JointRecord>& joints, int slots) {
    SkinnedSubGeometry geometry;
    geometry.slots = slots;
    geometry.indices = mesh.indices;
    for (const VertexData& vertex : mesh.vertices) {
        glm::dvec3 place{};
        int filled = 0;
        for (const JointData& weight : mesh.of(vertex)) {
            if (weight.bias <= 0) continue;
            const JointRecord& joint = joints[std::size_t(weight.joint)];
            place += weight.bias * (joint.orientation * weight.pos + joint.pos);
            geometry.joints.push_back(std::uint32_t(weight.joint) * 3);
            geometry.weights.push_back(float(weight.bias));
            ++filled;
        }
        // Fills up with joint 0 and weight 0, so that each vertex has exactly `slots` entries and
        // can be found by multiplication.
        geometry.joints.resize(geometry.joints.size() + std::size_t(slots - filled));
        geometry.weights.resize(geometry.joints.size());
        geometry.positions.insert(geometry.positions.end(), {float(place.x), float(place.y), float(place.z)});
        geometry.uvs.insert(geometry.uvs.end(), {float(vertex.s), float(vertex.t)});
    }
    return geometry;
}

// Starts from the base frame and replaces the values whose flag bit is set with consecutive
// components of the frame. With flags 33 and startIndex 10, x comes from component 10 and the z of
// the orientation from component 11.
SkeletonClip::JointPose poseOf(const HierarchyData& joint, const BaseFrameData& base, const SkeletonFrameData& frame,
                               const glm::dquat& rootTurn) {
    std::array<double, 6> values{base.position.x,    base.position.y,    base.position.z,
                                 base.orientation.x, base.orientation.y, base.orientation.z};
    auto component = std::size_t(joint.startIndex);
    for (std::size_t i = 0; i < values.size(); ++i) {
        if ((joint.flags >> i & 1) == 0) continue;
        need(component < frame.components.size(), "too few components in a frame");
        values[i] = frame.components[component++];
    }
    const auto [x, y, z, qx, qy, qz] = values;
    // The file omits w, which follows from the unit length and is negative by convention: 0.6, 0,
    // 0 gives w = -0.8. The maximum keeps rounding errors from causing the root of a negative
    // number.
    glm::dquat turn(-std::sqrt(std::max(0.0, 1 - qx * qx - qy * qy - qz * qz)), qx, qy, qz);
    glm::dvec3 place(x, y, z);
    // Only roots are turned; the other joints are relative to their parents and follow.
    if (joint.parent < 0) {
        turn = rootTurn * turn;
        place = rootTurn * place;
    }
    // Mirrors the pose along x, which for a rotation means negating y and z. It has to follow the
    // root's turn, which is meant for the unmirrored axes.
    return {glm::dquat(turn.w, turn.x, -turn.y, -turn.z), {-place.x, place.y, place.z}};
}

bool hasExtension(std::string_view path, std::string_view extension) {
    // Takes unsigned char because std::tolower is undefined for negative values.
    const auto lower = [](unsigned char c) { return std::tolower(c); };
    // The longer path guarantees a character before the extension, which must be the dot:
    // "a.E_MD5MESH" passes, "e_md5mesh" doesn't.
    return path.size() > extension.size() && path[path.size() - extension.size() - 1] == '.' &&
           std::ranges::equal(path.substr(path.size() - extension.size()), extension, {}, lower, lower);
}

}  // namespace

bool Md5MeshBinaryParser::accepts(std::string_view path) {
    return hasExtension(path, extension);
}

bool Md5AnimBinaryParser::accepts(std::string_view path) {
    return hasExtension(path, extension);
}

SkinnedModel Md5MeshBinaryParser::parse(std::span<const std::uint8_t> file) {
    std::vector<JointRecord> joints;
    std::vector<MeshData> meshes;
    eachRecord(file, [&](int, Tags::Value& value) {
        if (auto* joint = std::get_if<JointRecord>(&value)) joints.push_back(std::move(*joint));
        if (auto* mesh = std::get_if<MeshData>(&value)) meshes.push_back(std::move(*mesh));
    });
    std::vector<CheckedMesh> checked;
    for (const MeshData& mesh : meshes) checked.emplace_back(mesh, joints.size());
    // All meshes share the largest number of slots. One vertex with five weights therefore raises
    // it for all of them, and ModelMesh::add() then splits none.
    int slots = 0;
    for (const CheckedMesh& mesh : checked) slots = std::max(slots, mesh.slots());
    SkinnedModel model;
    for (const CheckedMesh& mesh : checked) model.mesh.add(bound(mesh, joints, slots));
    for (JointRecord& joint : joints)
        model.skeleton.push_back({std::move(joint.name), joint.parent, std::move(joint.inverseBind)});
    return model;
}

SkeletonClip Md5AnimBinaryParser::parse(std::span<const std::uint8_t> file, const glm::dquat& turn) {
    // Sends x to z, y to x and z to y, so what pointed along z points along y.
    const glm::dquat upright(.5, -.5, -.5, -.5);
    std::vector<HierarchyData> joints;
    std::vector<BaseFrameData> bases;
    std::vector<SkeletonFrameData> frames;
    std::int32_t rate = 0, jointCount = 0, frameCount = 0;
    eachRecord(file, [&](int tag, Tags::Value& value) {
        if (tag == Tags::FRAMERATE) rate = std::get<std::int32_t>(value);
        if (tag == Tags::NUM_JOINTS) jointCount = std::get<std::int32_t>(value);
        if (tag == Tags::NUM_FRAMES) frameCount = std::get<std::int32_t>(value);
        if (auto* joint = std::get_if<HierarchyData>(&value)) joints.push_back(std::move(*joint));
        if (auto* base = std::get_if<BaseFrameData>(&value)) bases.push_back(*base);
        if (auto* frame = std::get_if<SkeletonFrameData>(&value)) frames.push_back(std::move(*frame));
    });
    // Also protects the division below.
    need(rate > 0, "missing frame rate");
    // Joints and base poses are paired by their position in the file, so their numbers must agree.
    need(std::int32_t(joints.size()) == jointCount && bases.size() == joints.size(), "joints are missing");
    need(std::int32_t(frames.size()) == frameCount, "frames are missing");
    // poseOf() casts the start index to unsigned and checks only the upper end.
    for (const HierarchyData& joint : joints) need(joint.startIndex >= 0, "negative start index of a joint");
    SkeletonClip clip;
    // Whole milliseconds, rounded down: 24 frames per second give 41.
    clip.frameMillis = 1000 / rate;
    for (const SkeletonFrameData& frame : inOrder(frames)) {
        auto& poses = clip.frames.emplace_back();
        // The right factor acts first, so `turn` applies to the upright figure.
        for (std::size_t i = 0; i < joints.size(); ++i)
            poses.push_back(poseOf(joints[i], bases[i], frame, turn * upright));
    }
    return clip;
}

}  // namespace korvale
