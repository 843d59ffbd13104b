#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include <functional>
#include <span>

namespace korvale {

// A head that hair grows on. Places are forward, up and left, in metres.
struct Scalp {
    glm::vec3 middle, whorl;  // strands run from the whorl, seen from the middle
    std::function<bool(const glm::vec3&)> holds;
    std::span<const glm::vec2> hairline;  // heights by the way round the head

    glm::vec3 skinTowards(const glm::vec3& direction) const;
    bool isBelowHair(const glm::vec3& place) const;
};

// The way round a head from the middle of the forehead (0) to the nape (1).
float wayRoundHead(const glm::vec3& place);
// The height of a hairline over a place of the head.
float hairlineOver(std::span<const glm::vec2> line, const glm::vec3& place);

// A strand of hair as it lies: on a great circle from the whorl to the hairline.
class Strand {
public:
    Strand(const Scalp& scalp, float turn);  // 0 behind, a quarter to the left

    glm::vec3 at(float share) const { return atAngle(end_ * share); }  // on the skin

private:
    glm::vec3 atAngle(float angle) const;

    const Scalp& scalp_;
    glm::vec3 up_, away_;
    float end_ = 0;
};

}  // namespace korvale
