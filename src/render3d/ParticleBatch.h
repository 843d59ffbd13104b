#pragma once

#include "render3d/Camera.h"
#include "runtime/gpu/Device.h"

#include <cstddef>
#include <vector>

namespace korvale {

// A particle system: billboards that drift, grow and fade, animated on the GPU. There are at most fifty; then
// the oldest is removed.
class ParticleBatch {
public:
    static constexpr std::size_t maxParticles = 50;

    struct Look {
        float life = 1;                // seconds
        glm::vec3 velocity{0, -2, 0};  // metres per second; y is negative above the pitch
        glm::vec3 velocitySpread{1, 0, 1}, placeSpread{1, 0, 1};
        float fade = 0.25f;  // the fraction of its life in which it fades out
        float size = 1, growth = 0;
    };

    ParticleBatch(rt::gpu::Device& device, rt::gpu::TexturePtr picture, const Look& look);

    void setActive(bool active) { active_ = active; }
    // Draws the particles to the current render target. If active, emits another one, but none during a pause of the
    // match, which stops `clock`.
    void draw(const MatchCameraControl& camera, double clock, const glm::vec3& emitter);

    std::size_t count() const { return particles_.size(); }

private:
    struct Particle {
        glm::vec3 place, drift;
        float birth, life;
    };
    void emit(float clock, const glm::vec3& emitter);

    rt::gpu::Device& device_;
    rt::gpu::TexturePtr picture_;
    Look look_;
    std::vector<Particle> particles_;  // the oldest first
    rt::gpu::BufferPtr buffer_;
    bool active_ = false;
    float clock_ = -1;  // at the last draw()
    rt::Scope scope_;
};

}  // namespace korvale
