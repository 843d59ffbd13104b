#pragma once

#include "render3d/Camera.h"
#include "runtime/gpu/Device.h"

#include <cstddef>
#include <vector>

namespace korvale {

// Small pictures that face the camera, drift away, grow and fade. The GPU moves them. Of more than fifty the oldest go.
class ParticleBatch {
public:
    static constexpr std::size_t most = 50;

    struct Look {
        float life = 1;                // seconds
        glm::vec3 velocity{0, -2, 0};  // metres a second; y is negative above the pitch
        glm::vec3 velocitySpread{1, 0, 1}, placeSpread{1, 0, 1};
        float fade = 0.25f;  // the share of its life in which it goes
        float size = 1, growth = 0;
    };

    ParticleBatch(rt::gpu::Device& device, rt::gpu::TexturePtr picture, const Look& look);

    void setActive(bool active) { active_ = active; }
    // For each picture, on the present target; another one is born if it is active. `clock` stands while play does.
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
    rt::Scope scope_;
};

}  // namespace korvale
