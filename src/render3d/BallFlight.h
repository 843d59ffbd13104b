#pragma once

#include <glm/vec3.hpp>

#include <array>
#include <cstddef>
#include <optional>
#include <span>

namespace korvale {

// What the ball has done of late: where it flew, and how it went into a net. It is told frame by frame of the match.
class BallFlight {
public:
    static constexpr float teleportSpeed = 60;  // metres a second: no kick is so fast

    void begin() { *this = {}; }  // another stretch of play
    void step(const glm::vec3& ball, float clock);

    std::span<const glm::vec3> places() const { return {places_.data(), count_}; }  // the newest first

    // How far the net bulges, and where the ball met it.
    struct Bulge {
        glm::vec3 place{};
        float depth = 0;
    };
    Bulge bulge(float clock) const;

private:
    float speed(std::size_t back) const;

    std::array<glm::vec3, 12> places_{};
    std::size_t count_ = 0;
    struct Hit {
        glm::vec3 place;
        float speed, clock;
    };
    std::optional<Hit> hit_;
};

}  // namespace korvale
