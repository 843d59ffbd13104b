/*
 * Builds the mesh from which a player's shadows are drawn: a quad for each pair of limb and
 * floodlight, and one more under each foot. The vertices hold no finished positions, but the two
 * joints, the corner's role and the indices of bones and tower, so one mesh serves whatever the
 * pose.
 */
#include "render3d/figure/Shadows.h"

#include "data/match/Pose.h"
#include "render3d/Floodlights.h"

#include <cstddef>

namespace korvale {
namespace {

// The shadow caster of a limb, between two joints.
struct Bar {
    // The bones at the two ends; they differ for the trunk, which spans hips and chest.
    bone::Name first, second;
    glm::vec3 from, to;
    float thick;  // half its thickness
};

void addBar(IndexedMesh<ShadowVertex>& mesh, const Bar& bar, std::size_t tower) {
    const auto corner = [&](float end, float across) {
        // The four vertices of a bar share both joints and differ in `corner` alone: -1 or 1
        // across, 0 or 1 along.
        return ShadowVertex{
            bar.from, bar.to, {across, end, bar.thick}, {float(bar.first), float(bar.second), float(tower)}};
    };
    mesh.quad(corner(0, -1), corner(0, 1), corner(1, 1), corner(1, -1));
}

}  // namespace

IndexedMesh<ShadowVertex> figureShadows() {
    std::vector<Bar> bars{{bone::Hips, bone::Chest, {0, .95f, 0}, {0, 1.46f, 0}, .19f},
                          {bone::Head, bone::Head, {0, 1.60f, 0}, {0, 1.78f, 0}, .11f}};
    IndexedMesh<ShadowVertex> mesh;
    for (const bone::Limbs& own : bone::limbs) {
        // Left is positive z, so the right limbs get the mirrored offsets.
        const float side = own.arm == bone::LeftArm ? 1.f : -1.f, arm = side * .20f, leg = side * legAside;
        const auto limb = [&](bone::Name bone, float aside, float from, float to, float thick) {
            bars.push_back({bone, bone, {0, from, aside}, {0, to, aside}, thick});
        };
        limb(own.thigh, leg, .90f, .50f, .10f);
        limb(own.shin, leg, .48f, .10f, .07f);
        limb(own.arm, arm, 1.37f, 1.13f, .06f);
        limb(own.forearm, arm, 1.12f, .82f, .05f);
        // A contact shadow below the feet.
        addBar(mesh, {own.foot, own.foot, {-.04f, .03f, leg}, {.14f, .03f, leg}, .13f}, floodlights.size());
    }
    // Towers count from 0, which leaves floodlights.size() free to mark the contact shadows added
    // above.
    for (std::size_t tower = 0; tower < floodlights.size(); ++tower)
        for (const Bar& bar : bars) addBar(mesh, bar, tower);
    return mesh;
}

}  // namespace korvale
