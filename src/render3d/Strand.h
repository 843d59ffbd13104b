#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include <functional>
#include <span>

namespace korvale {

// A head with hair. Positions are forward, up and left, in metres.
struct Scalp {
    glm::vec3 middle, whorl;  // strands start at the whorl; their directions are measured from `middle`
    std::function<bool(const glm::vec3&)> holds;
    std::span<const glm::vec2> hairline;  // heights by the position around the head, see wayRoundHead()

    glm::vec3 skinTowards(const glm::vec3& direction) const;
    bool isBelowHair(const glm::vec3& place) const;
};

// The position around the head, from the centre of the forehead (0) to the nape (1).
float wayRoundHead(const glm::vec3& place);
// The height of a hairline at a position around the head.
float hairlineOver(std::span<const glm::vec2> line, const glm::vec3& place);

// A strand of hair, which follows a great circle from the whorl to the hairline.
class Strand {
public:
    Strand(const Scalp& scalp, float turn);  // direction from the whorl: 0 backwards, 0.25 to the left

    glm::vec3 at(float share) const { return atAngle(end_ * share); }  // position on the skin

private:
    glm::vec3 atAngle(float angle) const;

    const Scalp& scalp_;
    glm::vec3 up_, away_;
    float end_ = 0;
};

}  // namespace korvale
