/*
 * Builds model and animation files from tagged records, parses them and checks the geometry, the
 * joint poses and the errors. file() writes the records in the given order, so a test can change
 * one of them and parse again. rowOfTriangles() supplies a valid mesh of a chosen size, and
 * faultOf() turns an error into text to compare.
 */
#include "data/model/ModelParsers.h"
#include "runtime/base/Bytes.h"

#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <span>
#include <utility>

namespace korvale {
namespace {

using Tags = TaggedValueReader;
using Records = std::vector<std::pair<int, Tags::Value>>;

std::vector<std::uint8_t> file(const Records& records) {
    rt::Bytes bytes;
    for (const auto& [tag, value] : records) Tags::writeValue(bytes, tag, value);
    return bytes.take();
}

// An empty result means that nothing was thrown. Exceptions that aren't runtime errors pass
// through and fail the test.
std::string faultOf(const auto& parse) {
    try {
        parse();
    } catch (const std::runtime_error& e) {
        return e.what();
    }
    return "";
}

// One triangle for every three joints, one joint per corner. The joints are in a row along x.
Records rowOfTriangles(int count) {
    Records records{{Tags::VERSION, 10}, {Tags::COMMANDLINE, std::monostate{}}, {Tags::NUM_JOINTS, count * 3}};
    MeshData mesh;
    for (int i = 0; i < count * 3; ++i) {
        JointRecord joint;
        joint.name = "joint " + std::to_string(i);
        joint.pos = {double(i), 0, 0};
        joint.orientation = glm::dquat(.70710678, 0, 0, .70710678);  // rotates x to y
        records.emplace_back(Tags::JOINTS, joint);
        // Vertex i uses one weight, number i, which hangs on joint i with the offset (2, 0, 0).
        // The joint's rotation turns the offset into (0, 2, 0), so the vertex ends up at (i, 2,
        // 0).
        mesh.vertices.push_back({i, 0.25, 0.75, i, 1});
        mesh.weightsData.push_back({i, i, 1, {2, 0, 0}});
        mesh.trisData.push_back(i);
    }
    // The mesh has to stay the last record, because a test reaches it with records.back().
    records.emplace_back(Tags::MESH, mesh);
    return records;
}

TEST(ModelParsers, SplitMeshesWithTooManyJoints) {
    const SkinnedModel small = Md5MeshBinaryParser::parse(file(rowOfTriangles(2)));
    ASSERT_EQ(small.mesh.subMeshes().size(), 1u);
    EXPECT_EQ(small.skeleton[4].name, "joint 4");
    const SkinnedSubGeometry& part = small.mesh.subMeshes()[0];
    EXPECT_EQ(part.slots, 1);
    // With one weight per vertex, entry 4 belongs to vertex 4, and its joint 4 is stored as 4 * 3
    // = 12.
    EXPECT_EQ(part.joints[4], 12u);
    EXPECT_NEAR(part.positions[4 * 3], 4, 1e-5);
    EXPECT_NEAR(part.positions[4 * 3 + 1], 2, 1e-5);
    EXPECT_TRUE(Md5MeshBinaryParser::accepts("model/Star.E_MD5MESH"));
    EXPECT_FALSE(Md5MeshBinaryParser::accepts("model/star.e_md5anim"));

    // 33 joints exceed the limit of a submesh, so the last triangle needs another one.
    const SkinnedModel large = Md5MeshBinaryParser::parse(file(rowOfTriangles(11)));
    std::size_t corners = 0;
    for (const SkinnedSubGeometry& piece : large.mesh.subMeshes()) {
        EXPECT_LE(std::set(piece.joints.begin(), piece.joints.end()).size(), ModelMesh::maxJoints);
        for (const std::uint32_t index : piece.indices) EXPECT_LT(index, piece.vertexCount());
        corners += piece.indices.size();
    }
    EXPECT_EQ(large.mesh.subMeshes().size(), 2u);
    // 11 triangles have 33 corners, so the split has neither lost nor doubled one.
    EXPECT_EQ(corners, 33u);
}

TEST(ModelMesh, DerivesNormalsAndTangentsForEachPart) {
    ModelMesh mesh;
    SkinnedSubGeometry corner;
    corner.positions = {0, 0, 0, 2, 0, 0, 0, 2, 0, 0, 0, 2};
    corner.uvs = {0, 0, 1, 0, 0, 1, 1, 1};
    // The edges (2, 0, 0) and (0, 2, 0) give a normal along z, and u grows with x, which gives the
    // tangent. The reversed order below flips the normal but not the tangent.
    corner.indices = {0, 1, 2};
    mesh.add(corner);
    corner.indices = {0, 2, 1};
    mesh.add(corner);
    const std::vector<float> up{0, 0, 1}, along{1, 0, 0};
    const auto first = [](const std::vector<float>& floats) { return std::vector(floats.begin(), floats.begin() + 3); };
    EXPECT_EQ(first(mesh.subMeshes()[0].normals), up);
    EXPECT_EQ(first(mesh.subMeshes()[0].tangents), along);
    mesh.remove(0);
    ASSERT_EQ(mesh.subMeshes().size(), 1u);
    EXPECT_EQ(first(mesh.subMeshes()[0].normals), (std::vector<float>{0, 0, -1}));
    EXPECT_EQ(first(mesh.subMeshes()[0].tangents), along);
}

TEST(ModelParsers, ReadJointPosesFromFrames) {
    const auto data = file({{Tags::VERSION, 10},
                            {Tags::NUM_FRAMES, 1},
                            {Tags::NUM_JOINTS, 2},
                            {Tags::FRAMERATE, 24},
                            {Tags::HIERARCHY, HierarchyData{"root", -1, 0, 0}},
                            {Tags::HIERARCHY, HierarchyData{"arm", 0, 56, 1}},
                            {Tags::BASEFRAME, BaseFrameData{{1, 2, 3}, {}}},
                            {Tags::BASEFRAME, BaseFrameData{{4, 5, 6}, {}}},
                            {Tags::FRAME, SkeletonFrameData{0, {9, .6, 0, 0}}}});
    const SkeletonClip clip = Md5AnimBinaryParser::parse(data);
    // 1000 / 24 = 41.67, cut to whole milliseconds.
    EXPECT_EQ(clip.frameMillis, 41);
    ASSERT_EQ(clip.frames.size(), 1u);
    // x is negated for both joints, so (4, 5, 6) becomes (-4, 5, 6). The root is also rotated,
    // from (-1, 2, 3) to (-2, 3, 1).
    EXPECT_EQ(clip.frames[0][0].translation, (glm::dvec3{-2, 3, 1}));
    EXPECT_EQ(clip.frames[0][1].translation, (glm::dvec3{-4, 5, 6}));
    // The arm reads its frame values from index 1, so the leading 9 isn't used. .6, 0 and 0 become
    // its orientation, and w follows from the unit length as -sqrt(1 - .36) = -.8.
    EXPECT_NEAR(clip.frames[0][1].orientation.x, .6, 1e-9);
    EXPECT_NEAR(clip.frames[0][1].orientation.w, -.8, 1e-9);
    // Half a turn about z moves the root only.
    const SkeletonClip turned = Md5AnimBinaryParser::parse(data, glm::dquat(0, 0, 0, 1));
    EXPECT_NEAR(turned.frames[0][0].translation.x, 2, 1e-9);
    EXPECT_NEAR(turned.frames[0][0].translation.z, 1, 1e-9);
    EXPECT_EQ(turned.frames[0][1].translation, clip.frames[0][1].translation);
}

TEST(ModelParsers, RejectInvalidFiles) {
    auto records = rowOfTriangles(1);
    // Refers into the records, so a change here reaches the next file that parse() writes.
    auto& mesh = std::get<MeshData>(records.back().second);
    const MeshData whole = mesh;
    const auto parse = [&] { Md5MeshBinaryParser::parse(file(records)); };
    // With one triangle, the valid vertices and weights are 0 to 2. The harms are a corner past
    // the end, a repeated vertex number, a negative joint and a range of 9 weights.
    const std::function<void()> harms[]{[&] { mesh.trisData[1] = 3; }, [&] { mesh.vertices[2].index = 1; },
                                        [&] { mesh.weightsData[0].joint = -1; },
                                        [&] { mesh.vertices[0].countWeight = 9; }};
    for (const auto& harm : harms) {
        // Undoes the previous harm, so that each one has to be detected alone.
        mesh = whole;
        harm();
        EXPECT_NE(faultOf(parse), "");
    }
    mesh = whole;
    EXPECT_EQ(faultOf(parse), "");
    const auto good = file(records);
    for (const std::size_t cut : {1u, 60u, 300u})
        EXPECT_NE(faultOf([&] { Md5MeshBinaryParser::parse(std::span(good).first(good.size() - cut)); }), "");
    records[0].second = 9;
    EXPECT_EQ(faultOf(parse), "遇到未知的版本号!");
}

}  // namespace
}  // namespace korvale
