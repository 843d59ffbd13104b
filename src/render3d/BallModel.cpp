/*
 * Builds one sphere of radius 1 and draws it at the ball's size, place and rotation. The mesh is
 * uploaded once by the constructor; each draw only passes new constants.
 */
#include "render3d/BallModel.h"

#include "render3d/Programs.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/trigonometric.hpp>

#include <cmath>
#include <numbers>

namespace korvale {

extern const std::string_view ballText;

namespace {

Mesh sphereMesh() {
    constexpr int rows = 8, columns = 14;
    constexpr float half = std::numbers::pi_v<float>;
    Mesh mesh;
    const auto at = [](int row, int column) {
        // `up` runs from pole to pole, `turn` once around. Row 0 is the pole at y = 1 and row 4
        // the equator; column 14 meets column 0 again. At the poles, one side of each quad shrinks
        // to a point.
        const float up = float(row) / rows * half, turn = float(column) / columns * 2 * half;
        return MeshVertex{{std::sin(up) * std::cos(turn), std::cos(up), std::sin(up) * std::sin(turn)}, {}, 0};
    };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            mesh.quad(at(row, column), at(row, column + 1), at(row + 1, column + 1), at(row + 1, column));
    return mesh;
}

}  // namespace

BallModel::BallModel(rt::gpu::Device& device)
    : program_(programOf(device, {"match ball", ballText})), sphere_(device, sphereMesh()) {}

void BallModel::draw(rt::gpu::Device& device, const CameraView& sight, const Place& place) const {
    // The rotation about x is multiplied on the right, so it is applied to the sphere first, then
    // the one about z.
    const glm::mat4 rolled = glm::rotate(glm::mat4(1), glm::radians(place.spinZ), {0, 0, 1});
    const struct {
        glm::mat4 view, spin;
    } constants{
        glm::scale(glm::translate(sight.matrix, place.at - glm::vec3(0, place.radius, 0)), glm::vec3(place.radius)),
        glm::rotate(rolled, glm::radians(place.spinX), {1, 0, 0})};
    const auto attributes = meshAttributes(*sphere_.vertices);
    device.draw({.program = program_.get(),
                 .attributes = {attributes.data(), 1},
                 .indices = sphere_.indices.get(),
                 .count = sphere_.count,
                 .vertexConstants = rt::gpu::bytesOf(constants),
                 .fragmentConstants = rt::gpu::bytesOf(glm::vec4(sight.away, 0)),
                 .state = drawing::solid});
}

}  // namespace korvale
