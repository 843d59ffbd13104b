/*
 * Computes the captain's pose from a few clocks that advance moves on. stance starts from the idle
 * pose, adds the look at the viewer and, while he juggles, lays the keyframed foot and ball over
 * it. The juggling clock covers a turn to the viewer (.5 s), the juggling (3.6 s) and the turn
 * back (.5 s). The keyframe tables start and end at the idle pose, so change them together with
 * standing.
 */
#include "render3d/captain/Motion.h"

#include "render3d/Curves.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>
#include <iterator>

namespace korvale::captain {
namespace {

constexpr float turning = .5f, juggling = 3.6f;
constexpr float spinBegins = .24f, spinEnds = 3.46f, spinRate = 260;

float wave(float time, float period, float shift = 0) {
    return std::sin((time / period + shift) * twoPi);
}

float angleToViewer(float turned) {
    return std::remainder(turned, 360.f);
}

// The captain looks over his shoulder for a few seconds at regular intervals.
constexpr float lookPeriod = 12, lookBegins = .3f, lookThere = .9f, lookLeaves = 5.6f, lookEnds = 6.5f;

float glance(float seen) {
    const float t = std::fmod(seen, lookPeriod);
    return smoothStep(lookBegins, lookThere, t) * smoothStep(lookEnds, lookLeaves, t);
}

// The fraction, 0 to 1, by which the captain turns his head to the viewer. Fades out near 180°, where the head would
// flip from one shoulder to the other.
float attention(float angle, float seen) {
    // Up to 112° he looks at the viewer all the time, and beyond 135° only during a glance.
    const float away = std::abs(angle);
    return std::max(smoothStep(135, 112, away), glance(seen) * smoothStep(180, 165, away));
}

Stance standing(float time) {
    const float breath = wave(time, 3.4f);
    // Clipping the enlarged wave holds side at -1 or 1 for a while, and the cubic below has slope
    // 0 there, so he comes to rest smoothly.
    const float side = std::clamp(1.5f * wave(time, 11, .25f), -1.f, 1.f);
    const float weight = 1.5f * side - .5f * side * side * side;  // shifts between the legs, resting on each
    return {.hips = {-.002f, -.006f - .002f * breath, .03f * weight},
            .pelvis = {1, -3.6f * weight, 3 * weight},
            .chest = {1 + .9f * breath, 4.6f * weight, -4 * weight},
            .head = {1 - 1.2f * breath, -1.5f * weight, 0},
            .arms = {{{2 + 1.2f * breath, 13 + .8f * breath, -8, 17, 4},
                      {-1 + 1.2f * breath, 14 + .8f * breath, -8, 21, 4}}},
            .legs = {{{{.045f, .085f, .128f}, 14, 12, 0}, {{-.03f, .085f, .142f}, 22, 18, 0}}},
            .ball = {.07f, .11f, -.36f},
            .spin = 0};
}

struct FootMoment {
    float time;
    glm::vec3 ankle;
    float toeDown;
};
// Times must ascend, as momentAfter searches by halves. The touches at .42, .98, 1.54, 2.12 and
// 2.72 s also appear in ballMoments; move them in both tables.
constexpr FootMoment footMoments[]{
    {0, {-.03f, .085f, .142f}, 0},   {.24f, {-.13f, .095f, .33f}, 4}, {.42f, {-.01f, .27f, .3f}, -22},
    {.68f, {.06f, .16f, .24f}, 10},  {.98f, {.2f, .32f, .24f}, 6},    {1.26f, {.08f, .17f, .22f}, 14},
    {1.54f, {.2f, .32f, .22f}, 6},   {1.8f, {.1f, .2f, .2f}, 20},     {2.12f, {.3f, .53f, .15f}, 30},
    {2.44f, {.1f, .2f, .2f}, 16},    {2.72f, {.2f, .34f, .24f}, 6},   {3, {.04f, .14f, .2f}, 10},
    {3.3f, {-.03f, .085f, .142f}, 0}};

struct BallMoment {
    float time;
    glm::vec3 middle;
};
constexpr BallMoment ballMoments[]{{.24f, {.07f, .11f, -.36f}},  {.42f, {.13f, .39f, -.3f}},
                                   {.98f, {.34f, .4f, -.25f}},   {1.54f, {.34f, .4f, -.23f}},
                                   {2.12f, {.3f, 1.05f, -.16f}}, {2.72f, {.34f, .42f, -.25f}},
                                   {3.22f, {.07f, .11f, -.36f}}, {3.46f, {.07f, .11f, -.36f}}};

// Returns the first keyframe after this time, or null before the first and after the last one.
template <std::size_t count, class Moment>
const Moment* momentAfter(const Moment (&moments)[count], float time) {
    // The result is never the first keyframe, so callers may read the one before it as to[-1].
    const Moment* next = std::ranges::upper_bound(moments, time, {}, &Moment::time);
    return next == std::begin(moments) || next == std::end(moments) ? nullptr : next;
}

void moveFoot(Stance::Leg& leg, float time) {
    const FootMoment* to = momentAfter(footMoments, time);
    if (!to) return;
    const float share = smoothStep(to[-1].time, to->time, time);
    leg.ankle = glm::mix(to[-1].ankle, to->ankle, share);
    leg.toeDown = std::lerp(to[-1].toeDown, to->toeDown, share);
}

// First the ball moves with the foot, then it flies from touch to touch.
void moveBall(glm::vec3& ball, float time) {
    const BallMoment* to = momentAfter(ballMoments, time);
    if (!to) return;
    const float since = time - to[-1].time, way = to->time - to[-1].time;
    // The first interval is the lift by the foot, the others are free flight.
    if (to == ballMoments + 1) {
        ball = glm::mix(to[-1].middle, to->middle, smoothStep(0, way, since));
    } else {
        constexpr float halfGravity = 4.905f;
        ball = glm::mix(to[-1].middle, to->middle, since / way);
        // Adds the parabola of free fall, which is 0 at both touches. From .98 to 1.54 s it peaks
        // after .28 s, 4.905 * .28² = .38 m above the straight line.
        ball.y += halfGravity * since * (way - since);
    }
}

void juggleWith(Stance& stance, float time) {
    Stance busy = stance;
    moveBall(stance.ball, time);
    // Both poses get the same ball, so the blend below cannot pull it off its path.
    busy.ball = stance.ball;
    busy.hips = {stance.hips.x, -.022f, .052f};
    busy.pelvis.left = 3, busy.pelvis.about = 0;
    busy.chest = {7, 1, -6};
    // The head rises with the ball: it bends 27° forward up to a height of .5 m and 14.9° at 1.05
    // m.
    busy.head = {27 - 22 * std::clamp(stance.ball.y - .5f, 0.f, 1.f), 0, -24};
    busy.arms[0].forward = 8, busy.arms[0].out = 42, busy.arms[0].elbow = 42;
    busy.arms[1].forward = -14, busy.arms[1].out = 36, busy.arms[1].elbow = 40;
    busy.legs[0].ankle.z = .085f;
    stance = Stance::mix(stance, busy, smoothStep(0, .4f, time) * smoothStep(juggling, juggling - .5f, time));
    // Must follow the blend, which would otherwise weaken the foot's path and make it miss the
    // ball.
    moveFoot(stance.legs[1], time);
}

// Lifts the feet one after the other while he turns.
void step(Stance& stance, float time) {
    if (time < 0 || time >= turning) return;
    constexpr float half = turning / 2, height = .07f;
    // Each foot gets half of the turn and one arch of a sine, so it leaves and meets the ground
    // without a jump.
    stance.legs[time < half ? 0 : 1].ankle.y += height * std::sin(std::fmod(time, half) / half * (twoPi / 2));
}

}  // namespace

void Motion::advance(float seconds) {
    time_ += seconds;
    seen_ += seconds;
    if (!juggles()) return;
    shown_ += seconds;
    if (shown_ < turning + juggling + turning) return;
    shown_ = -1;
    // Keeps the ball's final rotation, 260 * 3.22 = 837.2°, or 117.2° after whole turns, so it
    // does not snap back when the juggling ends.
    rolled_ = std::fmod(rolled_ + spinRate * (spinEnds - spinBegins), 360.f);
}

void Motion::juggle(float turned) {
    if (juggles()) return;
    constexpr float maxAngle = 30;
    const float from = angleToViewer(turned);
    // The shorter way to within 30° of the viewer: from 100° it is -70°, from 10° it is 0.
    turnToViewer_ = std::clamp(from, -maxAngle, maxAngle) - from;
    shown_ = 0;
}

bool Motion::isQuick(float turned) const {
    const float t = std::fmod(seen_, lookPeriod);
    // The head moves during these two phases of a glance, but up to 112° attention is full anyway
    // and a glance changes nothing.
    const bool moves = (t > lookBegins && t < lookThere) || (t > lookLeaves && t < lookEnds);
    return juggles() || (moves && std::abs(angleToViewer(turned)) > 112);
}

void Motion::lookRound() {
    // A glance in progress is left alone, as restarting it would make the head jump.
    if (glance(seen_) == 0) seen_ = lookBegins;
}

bool Motion::looksRound() const {
    return !juggles() && glance(seen_) == 1;
}

float Motion::angle(float turned) const {
    if (!juggles()) return turned;
    // The offset grows during the first turn and shrinks during the last, so he ends at the angle
    // the player has set.
    return turned + turnToViewer_ * smoothStep(0, turning, shown_) *
                        smoothStep(turning + juggling + turning, turning + juggling, shown_);
}

Stance Motion::stance(float turned) const {
    Stance stance = standing(time_);
    const float angle = angleToViewer(this->angle(turned));
    const float looking = attention(angle, seen_), to = std::clamp(angle, -110.f, 110.f) * looking;
    // The shares add up to 1: for 100° the head takes 80, the chest 13 and the pelvis 7.
    stance.head.about += .8f * to, stance.chest.about += .13f * to, stance.pelvis.about += .07f * to;
    stance.head.left += .05f * to, stance.head.forward += 3 * looking;
    stance.spin = rolled_;
    if (!juggles()) return stance;
    const float time = shown_ - turning;
    // The clamp holds the spin still before the first touch and after the ball has come to rest.
    stance.spin += spinRate * (std::clamp(time, spinBegins, spinEnds) - spinBegins);
    if (time >= 0 && time < juggling) juggleWith(stance, time);
    step(stance, shown_);
    step(stance, time - juggling);
    return stance;
}

}  // namespace korvale::captain
