/*
 * Keeps a short list of particles on the CPU and draws them in one instanced call. The list
 * changes only when particles are born or expire; what lies between follows from birth, life and
 * drift together with the current time. Each draw() first drops expired particles, then may emit
 * one, then uploads the list.
 */
#include "render3d/ParticleBatch.h"

#include "render3d/GpuMesh.h"
#include "render3d/Programs.h"
#include "runtime/base/Random.h"

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>

#include <span>
#include <utility>

namespace korvale {

extern const std::string_view particlesText;

namespace {

// A random point in a box of the size `spread`.
glm::vec3 scattered(const glm::vec3& middle, const glm::vec3& spread) {
    // The spread is the full width of the box: with 1, values lie within half a unit of the
    // middle, and 0 pins that axis.
    const auto any = [] { return rt::randomBetween(-0.5f, 0.5f); };
    return middle + glm::vec3(any(), any(), any()) * spread;
}

// The direction on the pitch that corresponds to an axis of the screen.
glm::vec4 direction(const glm::mat4& view, int row) {
    // Before the perspective division, a screen coordinate is the dot product of its row with the
    // point, so it grows fastest along the row's first three numbers. Row 0 gives right, row 1 up.
    return {glm::normalize(glm::vec3(glm::row(view, row))), 0};
}

}  // namespace

ParticleBatch::ParticleBatch(rt::gpu::Device& device, rt::gpu::TexturePtr picture, const Look& look)
    : device_(device), picture_(std::move(picture)), look_(look) {
    // Only the buffer is dropped. The particles live on in the vector, and the next draw() uploads
    // them again.
    device.restored.connect(scope_, [this] { buffer_ = nullptr; });
}

void ParticleBatch::emit(float clock, const glm::vec3& emitter) {
    // New ones are added at the end, so the first is the oldest.
    if (particles_.size() == maxParticles) particles_.erase(particles_.begin());
    const glm::vec3 speed = scattered(look_.velocity, look_.velocitySpread);
    // The drift is stored for a whole life: 2 metres per second over 3 seconds gives 6.
    particles_.push_back({scattered(emitter, look_.placeSpread), speed * look_.life, clock, look_.life});
}

void ParticleBatch::draw(const MatchCameraControl& camera, double clock, const glm::vec3& emitter) {
    using rt::gpu::Attribute;
    const auto now = float(clock);
    std::erase_if(particles_, [now](const Particle& each) { return each.birth + each.life <= now; });
    // The clock is stored even while inactive. At most one particle is born per call, so their
    // number depends on the frame rate as well.
    if (std::exchange(clock_, now) != now && active_) emit(now, emitter);
    // With a lost device, births and expiry above still go on and only the drawing is left out.
    if (particles_.empty() || device_.lost()) return;

    const rt::gpu::ProgramPtr program = programOf(device_, {"match particles", particlesText});
    if (!buffer_) buffer_ = device_.makeBuffer(0);
    device_.refill(*buffer_, std::as_bytes(std::span(particles_)));
    constexpr int stride = sizeof(Particle);
    // The last attribute reads birth and life as one pair, so the two must stay neighbours in
    // Particle.
    const Attribute attributes[]{
        {0, buffer_.get(), 0, stride, 3, Attribute::Type::Float, true},
        {1, buffer_.get(), offsetof(Particle, drift), stride, 3, Attribute::Type::Float, true},
        {2, buffer_.get(), offsetof(Particle, birth), stride, 2, Attribute::Type::Float, true}};
    const glm::mat4& view = camera.viewProjection();
    // The four floats at the end fill one vector of the program, so their order counts.
    const struct {
        glm::mat4 view;
        glm::vec4 right, up;
        float now, fade, size, growth;
    } constants{view, direction(view, 0), direction(view, 1), now, look_.fade, look_.size, look_.growth};
    const rt::gpu::TextureUse use{picture_.get()};
    device_.draw({.program = program.get(),
                  .kind = rt::gpu::Draw::Kind::Strip,
                  .attributes = attributes,
                  .count = 4,
                  .instances = int(particles_.size()),
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = drawing::thin});
}

}  // namespace korvale
