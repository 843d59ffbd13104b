/*
 * Draws a burst of paper bits whose motion is computed anew from the time since the burst. burst()
 * fixes a random target and random speeds for each bit and connects step() to the display frames.
 * step() updates the time, drops bits below the screen and asks for a repaint; paint() derives the
 * positions from that time without changing the bits. When no bits are left, the frame connection
 * ends.
 */
#include "ui/celebration/ConfettiBurst.h"

#include "data/ThemeColour.h"
#include "engine/Design.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/display/Painter.h"
#include "ui/celebration/CelebrationLight.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace korvale {
namespace {
constexpr float burstTime = 0.25f;
constexpr float sway = 24;
constexpr rt::Point paper{9, 22};
constexpr float slant = 0.35f;
constexpr float bottomEdge = design::height + 140;  // below the screen

constexpr auto between = rt::randomBetween<float>;
}  // namespace

void ConfettiBurst::burst(rt::Point left, rt::Point right, int bits, const CelebrationLight& light) {
    const std::uint32_t colours[] = {themeColour("hi"), light.colour, themeColour("text"), light.pale(0.45f)};
    const rt::Point middle = (left + right) * 0.5f;
    begun_ = rt::frames().clock().now();
    seconds_ = 0;
    bits_.clear();
    for (int i = 0; i < bits; ++i) {
        // The square root spreads the bits evenly over the area of the ellipse instead of crowding
        // them in the middle; 0.06 keeps them at least about 0.24 of the radius away from it.
        const float angle = between(0, 2 * std::numbers::pi_v<float>), distance = std::sqrt(between(0.06f, 1));
        bits_.push_back(
            {.from = std::cos(angle) < 0 ? left : right,
             .to = middle + rt::Point{std::cos(angle) * 640 * distance, std::sin(angle) * 340 * distance - 40},
             .sinks = between(140, 220),
             .sways = between(1.5f, 3),
             .turns = between(3, 7),
             .phase = between(0, 6),
             .size = between(0.7f, 1.6f),
             .rotation = between(-0.7f, 0.7f),
             .colour = {colours[std::size_t(i) % std::size(colours)], between(0.6f, 0.95f)}});
    }
    // Drops the connection of an earlier burst, or step() would run twice per frame.
    flying_.end();
    rt::frames().displayFrame.connect(flying_, [this](double) { step(); });
    invalidate();
}

void ConfettiBurst::clear() {
    flying_.end();
    bits_.clear();
    invalidate();
}

void ConfettiBurst::step() {
    seconds_ = std::chrono::duration<float>(rt::frames().clock().now() - begun_).count();
    std::erase_if(bits_, [this](const Bit& bit) { return fallenTo(bit) > bottomEdge; });
    invalidate();
    if (bits_.empty()) flying_.end();
}

float ConfettiBurst::fallenTo(const Bit& bit) const {
    return bit.to.y + std::max(0.f, seconds_ - burstTime) * bit.sinks;
}

void ConfettiBurst::paint(rt::Painter& painter) {
    const rt::Matrix own = painter.look.matrix;
    for (const Bit& bit : bits_) {
        // Slows down towards the target: half the burst time covers 0.75 of the way.
        const float out = std::min(1.f, seconds_ / burstTime), eased = out * (2 - out);
        const float swung = std::sin(seconds_ * bit.sways) * sway * out;
        const rt::Point at =
            seconds_ < burstTime ? bit.from + (bit.to - bit.from) * eased : rt::Point{bit.to.x, fallenTo(bit)};
        // The paper spins about its long axis, which is drawn as a change of width.
        const float squeeze = std::max(0.15f, std::abs(std::cos(seconds_ * bit.turns + bit.phase))) * bit.size;
        const float c = std::cos(bit.rotation), s = std::sin(bit.rotation);
        const rt::Matrix turned{c, s, -s, c, at.x + swung, at.y};
        const rt::Matrix slanted{squeeze, 0, -slant * bit.size, bit.size, 0, 0};
        // Read from the right: the paper is squeezed and slanted, then turned and moved, then
        // placed with the object. Squeezing stops at 0.15, so a bit never vanishes edge-on.
        painter.look.matrix = own * turned * slanted;
        painter.box({{-paper.x / 2, -paper.y / 2, paper.x, paper.y}, bit.colour});
    }
    painter.look.matrix = own;
}

}  // namespace korvale
