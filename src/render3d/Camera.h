#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace korvale {

// Returns the projection of a camera that looks along z, with y pointing down. `opening` is in radians.
glm::mat4 perspective(float opening, float aspect, float nearest, float farthest);

// A camera's view of the pitch. The directions are unit vectors.
struct CameraView {
    glm::mat4 matrix{1};
    glm::vec3 right{1, 0, 0}, up{0, -1, 0}, away{0, 0, 1};
    glm::vec2 look{};   // x and z of the point on the ground that it looks at
    float near = 1;     // 1 in the follow view, 0.45 in the wide one
    bool bowl = false;  // far away: the whole bowl of the stadium is visible, and players are shown as markers
};

// The camera of a match, with a wide view of the pitch and one that follows the ball. All its movements are smooth.
class MatchCameraControl {
public:
    static constexpr int wide = 0, follow = 1;

    explicit MatchCameraControl(float aspect) { fit(aspect); }

    void fit(float aspect);  // aspect ratio of the view
    // Moves towards the targets. Returns whether anything has changed. In the follow view, `ball` is tracked unless it
    // is null.
    bool update(double seconds, const glm::vec3* ball);
    void followView();
    void wideView();
    void reset();  // returns to the centre at once
    void drag(float dx, float dy);
    void release();

    int viewStatus() const { return viewStatus_; }
    const glm::mat4& viewProjection() const { return viewProjection_; }
    CameraView sight() const;
    // Projects to the screen: -1 to 1, y pointing up.
    glm::vec2 project(const glm::vec3& point) const;

private:
    void rebuild();
    void limitTurn();
    void lookAt(const glm::vec3& ball);

    float aspect_ = 16.f / 9;
    float rotationX_ = 60, targetRotationX_ = 60;  // degrees
    float rotationY_ = 0, targetRotationY_ = 0;
    float panX_ = 0, panZ_ = 0, targetPanX_ = 0, targetPanZ_ = 0;
    float fov_ = 20, targetFov_ = 20;
    float distance_ = 120, targetDistance_ = 120, baseDistance_ = 120;
    int viewStatus_ = wide;
    glm::mat4 viewProjection_{1};
};

}  // namespace korvale
