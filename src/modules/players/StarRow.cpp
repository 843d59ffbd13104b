/*
 * Shows up to five stars and animates the shot at the next one. score() and miss() share shoot(),
 * which runs `flown_` from 0 to 1 and derives the ball's position, rotation and trail from it. On
 * arrival score() turns the ball into a star with drop(), while miss() hands it to bounce(), which
 * runs `flown_` a second time. Pulses, flights and fades all belong to `flying_`, so show() can
 * stop everything by ending that scope.
 */
#include "modules/players/StarRow.h"

#include "data/ThemeColour.h"
#include "data/squad/PlayerInfo.h"
#include "runtime/Frames.h"
#include "runtime/display/Shape.h"
#include "runtime/motion/Tweens.h"
#include "ui/cells/ItemCell.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {

using rt::Property;

namespace {

constexpr double flightTime = 0.35, landTime = 0.25, shineTime = 0.8, bounceTime = 0.5;
constexpr float shotScale = 1.6f, pulseScale = 1.25f;
constexpr rt::Millis starGap{100};  // between the pulses of the existing stars, before the new one is shot
constexpr rt::Point shotFrom{1150, 720}, curl{930, 530};
constexpr rt::Point missedAt{812, 640};  // where a missed shot comes to rest
constexpr float missedRotation = 24;

// A quadratic Bézier curve: share 0 gives `from`, share 1 gives `to`. `over` only pulls the curve
// towards itself; halfway the weights are 0.25, 0.5 and 0.25.
rt::Point between(rt::Point from, rt::Point over, rt::Point to, float share) {
    const float rest = 1 - share;
    return from * (rest * rest) + over * (2 * share * rest) + to * (share * share);
}

// The path of a missed shot: an arc off the frame, then two small hops.
rt::Point bounced(rt::Point from, float share) {
    // The arc lasts until 0.56 of the time, the first hop until 0.84 and the second until 1.
    constexpr float first = 0.56f, second = 0.84f;
    if (share < first) return between(from, {from.x * 0.4f + missedAt.x * 0.6f, from.y - 90}, missedAt, share / first);
    const bool last = share >= second;
    // Progress within the current hop, from 0 to 1: a share of 0.7 is (0.7 - 0.56) / 0.28 = 0.5,
    // the top of the first hop.
    const float hop = last ? (share - second) / (1 - second) : (share - first) / (second - first);
    // hop * (1 - hop) peaks at 0.25, so the hops rise by 22 and 7. It is 0 at both ends, which
    // joins arc and hops without a jump.
    return {missedAt.x, missedAt.y - (last ? 28.f : 88.f) * hop * (1 - hop)};
}

}  // namespace

StarRow::StarRow(Skin skin) : BaseView(std::move(skin)) {
    for (std::size_t i = 0; i < maxStars; ++i) stars_[i] = &clip(fmt::format("star{}", i));
    content().setInteractive(false);
}

void StarRow::show(const PlayerInfo& player) {
    // Has to come first: a tween or pulse still under way could otherwise show or scale parts
    // again after the reset below.
    flying_.end();
    for (rt::DisplayObject* part : std::initializer_list<rt::DisplayObject*>{&shot_, &shine_, &hit_, &shadow_})
        part->setVisible(false);
    trail_.clear();
    path_.clear();
    setVisible(player.config.quality >= quality::purple);  // others can't get stars
    // A star count outside 0 to 5 is limited for visibility, but starPicture() gets the original
    // value.
    const std::int32_t count = std::clamp<std::int32_t>(player.star, 0, maxStars);
    for (std::int32_t i = 0; i < std::int32_t(maxStars); ++i) {
        rt::Clip& star = *stars_[std::size_t(i)];
        // An interrupted pulse or drop leaves the star at some other scale.
        star.setScale(1);
        star.setVisible(i < count);
        // Hidden slots get their picture too, because drop() merely makes a slot visible.
        picture(fmt::format("star{}/mark", i)).setImage(starPicture(i, player.star, player.evolve));
    }
}

// `place` indexes `stars_` directly, so it must be from 0 to 4.
void StarRow::drop(std::int32_t place) {
    rt::Clip& star = *stars_[std::size_t(place)];
    star.setVisible(true);
    // Starts at the scale of the flying ball, so the star takes over from it without a change of
    // size.
    star.setScale(shotScale);
    rt::tweens().to(flying_, star, landTime, {{Property::Scale, 1}}, {.ease = rt::Ease::BackOut});
    shine_.setPosition(star.x(), star.y());
    shine_.setVisible(true);
    shine_.setAlpha(1);
    rt::tweens().to(flying_, shine_, shineTime, {{Property::Alpha, 0}}, {.ease = rt::Ease::QuadIn});
}

void StarRow::score(std::int32_t place, std::function<void(rt::Point)> done) {
    shoot(place, [this, place, done = std::move(done)](rt::Point at) {
        shot_.setVisible(false);
        trail_.clear();
        drop(place);
        done(at);
    });
}

void StarRow::miss(std::int32_t place, std::function<void(rt::Point)> done) {
    // The ball stays visible here, because bounce() moves it on. `done` is called at the moment of
    // the hit, not when the ball has come to rest.
    shoot(place, [this, done = std::move(done)](rt::Point at) {
        trail_.clear();
        hit_.setPosition(at);
        hit_.setVisible(true);
        bounce(at);
        done(at);
    });
}

// Lets the existing stars pulse one after another, then shoots the new one.
void StarRow::shoot(std::int32_t place, std::function<void(rt::Point)> arrived) {
    // With `place` 3, the stars pulse after 0, 100 and 200 ms and the shot starts at 300 ms. With
    // `place` 0 it starts at once.
    for (std::int32_t i = 0; i < place; ++i)
        rt::frames().after(flying_, starGap * i, [this, &star = *stars_[std::size_t(i)]] {
            star.setScale(pulseScale);
            rt::tweens().to(flying_, star, landTime, {{Property::Scale, 1}}, {.ease = rt::Ease::BackOut});
        });
    const rt::Point to{stars_[std::size_t(place)]->x(), stars_[std::size_t(place)]->y()};
    flown_ = 0;
    rt::tweens().to(flying_, &flown_, flightTime, {{flown_, 1}},
                    {.ease = rt::Ease::QuadIn,
                     .delay = starGap * place,
                     .onStart =
                         [this] {
                             // The ball appears only after the delay, so it doesn't show during
                             // the pulses.
                             shot_.setScale(shotScale);
                             shot_.setVisible(true);
                         },
                     .onStep =
                         [this, to] {
                             shot_.setPosition(between(shotFrom, curl, to, flown_));
                             // One full turn, so the ball arrives upright.
                             shot_.setRotation(360 * flown_);
                             drawTrail(to);
                         },
                     .onEnd = [arrived = std::move(arrived), to] { arrived(to); }});
}

// Redraws the trail as a tapering band of eight pieces that follows the ball along the same curve.
void StarRow::drawTrail(rt::Point to) {
    constexpr int pieces = 8;
    constexpr float length = 0.45f, widest = 9;
    trail_.clear();
    const auto edge = [&](int i, float side) {
        // Edge 8 is at the ball, edge 0 lies 0.45 of the path behind it. At `flown_` 0.5 the tail
        // is at 0.05; earlier in the flight it is held at the start of the path.
        const float share = std::max(0.f, flown_ - length * float(pieces - i) / pieces);
        const rt::Point at = between(shotFrom, curl, to, share), next = between(shotFrom, curl, to, share + 0.01f);
        // Dividing by the distance gives the sideways offset its length whatever the ball's speed;
        // the lower bound of 0.01 prevents a division by zero. The half-width grows from 0 at the
        // tail to 9 at the ball.
        const float away = side * widest * float(i) / pieces / std::max(0.01f, rt::distance(at, next));
        return at + rt::Point{(next.y - at.y) * away, (at.x - next.x) * away};
    };
    for (int i = 0; i < pieces; ++i) {
        // The corners go around the piece, so that its outline doesn't cross itself.
        const rt::Point corners[] = {edge(i, -1), edge(i + 1, -1), edge(i + 1, 1), edge(i, 1)};
        trail_.polygon(corners, {0xFFF3B8, 0.5f * float(i + 1) / pieces});
    }
}

void StarRow::bounce(rt::Point from) {
    constexpr int dots = 12;
    // Must equal `first` in bounced(), so that the dots mark the arc and stop before the hops.
    constexpr float arc = 0.56f;
    for (int i = 1; i < dots; ++i)
        path_.circle(bounced(from, arc * float(i) / dots), 2, {rt::Colour{themeColour("text3"), 0.7f}});
    flown_ = 0;
    rt::tweens().to(flying_, &flown_, bounceTime, {{flown_, 1}},
                    {.ease = rt::Ease::Linear,
                     .onStep =
                         [this, from] {
                             shot_.setPosition(bounced(from, flown_));
                             // The turn ends at 384 degrees, which leaves the ball tilted by 24.
                             shot_.setRotation((360 + missedRotation) * flown_);
                         },
                     .onEnd = [this] { shadow_.setVisible(true); }});
}

}  // namespace korvale
