#include "render3d/ParticleBatch.h"

#include "render3d/MatchPrograms.h"
#include "render3d/SceneParts.h"
#include "runtime/base/Chance.h"

#include <algorithm>
#include <cmath>
#include <random>
#include <span>
#include <utility>

namespace korvale {

namespace {

// Up to half of the spread to either side.
Point3 scattered(const Point3& middle, const Point3& spread) {
    std::uniform_real_distribution<float> any(-0.5f, 0.5f);
    return {middle.x + any(rt::chance()) * spread.x, middle.y + any(rt::chance()) * spread.y,
            middle.z + any(rt::chance()) * spread.z};
}

// Which way a picture's side runs on the pitch.
std::array<float, 4> direction(const std::array<float, 4>& row) {
    const float length = std::hypot(row[0], row[1], row[2]);
    return {row[0] / length, row[1] / length, row[2] / length, 0};
}

}  // namespace

ParticleBatch::ParticleBatch(rt::gpu::Device& device, rt::gpu::TexturePtr picture, const Look& look)
    : device_(device), picture_(std::move(picture)), look_(look) {
    device.renewed.connect(scope_, [this] { buffer_ = nullptr; });
}

void ParticleBatch::emit(float clock, const Point3& emitter) {
    if (particles_.size() == most) particles_.erase(particles_.begin());
    const Point3 speed = scattered(look_.velocity, look_.velocitySpread);
    particles_.push_back({scattered(emitter, look_.placeSpread),
                          {speed.x * look_.life, speed.y * look_.life, speed.z * look_.life},
                          clock,
                          look_.life});
}

void ParticleBatch::draw(const MatchCameraControl& camera, double clock, const Point3& emitter) {
    using rt::gpu::Attribute;
    const auto now = float(clock);
    std::erase_if(particles_, [now](const Particle& each) { return each.birth + each.life <= now; });
    if (active_) emit(now, emitter);
    if (particles_.empty() || device_.lost()) return;

    const rt::gpu::ProgramPtr program = programs::made(device_, programs::particles);
    if (!buffer_) buffer_ = device_.makeBuffer(0);
    device_.refill(*buffer_, std::as_bytes(std::span(particles_)));
    constexpr int stride = sizeof(Particle);
    const Attribute attributes[]{{0, buffer_.get(), 0, stride, 3, Attribute::Type::Float, true},
                                 {1, buffer_.get(), 12, stride, 3, Attribute::Type::Float, true},
                                 {2, buffer_.get(), 24, stride, 2, Attribute::Type::Float, true}};
    const Matrix4& view = camera.viewProjection();
    const struct {
        Matrix4 view;
        std::array<float, 4> right, up, look;
    } constants{view, direction(view[0]), direction(view[1]), {now, look_.fade, look_.size, look_.growth}};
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
