#pragma once

#include <glm/vec3.hpp>

#include <array>
#include <cstddef>
#include <optional>
#include <span>

namespace korvale {

// The recent trajectory of the ball, and its impact in a net. Updated once per frame of the match.
class BallFlight {
public:
    static constexpr float teleportSpeed = 60;  // metres per second; faster than any kick

    void begin() { *this = {}; }  // call it at the start of a segment
    void step(const glm::vec3& ball, float clock);

    std::span<const glm::vec3> places() const { return {places_.data(), count_}; }  // the newest first

    // The point where the ball hit the net, and the depth of the bulge.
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
