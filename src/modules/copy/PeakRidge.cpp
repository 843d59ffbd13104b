/*
 * Draws a row of summits and animates progress along it. show() compares the new states with the
 * stored ones, adds missing mountains, moves the ball, and then updates flags and fog, which
 * depend on where the ball went. choose() works independently of it, aiming the searchlight and
 * repainting the rocks. slideTo() shifts the near layer with the list and the far layer more
 * slowly. Rocks, fog, flags, ball and light all sit in the near layer, so their coordinates ignore
 * scrolling.
 */
#include "modules/copy/PeakRidge.h"

#include "runtime/motion/Tweens.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace korvale {

using rt::Property;

namespace {

constexpr float firstSummit = 148, nextSummit = 246;
constexpr float lowest = 330, step = 30, foot = 520, drawnHeight = 310;
constexpr int highest = 4;  // summits from this index on have the same height
constexpr float farShare = 0.1f;

constexpr rt::Point onTop{0, -20}, atFlag{-27, 20};
constexpr float hopHeight = 80, hopTurns = 360;
constexpr double hopTime = 0.7, flagTime = 0.3, mistTime = 0.6, lightTime = 0.3;
constexpr float mistSinks = 40;

// The searchlight is to the left of its summit, below the bottom edge of the picture.
constexpr float lightAside = 229, lightFoot = 552, lightReach = 363;

rt::Point summitAt(int index) {
    return {firstSummit + nextSummit * float(index), PeakRidge::topOf(index)};
}

// The values are frame numbers of the rock's skin, hence the start at 1.
enum Rock { Open = 1, Chosen, Locked };

}  // namespace

// One summit's views. The scope is declared last, so it is destroyed before the views that its
// tweens move.
struct PeakRidge::Mountain {
    BaseView rock{"assest.PeakRock"}, mist{"assest.PeakMist"}, flag{"assest.PeakFlag"};
    rt::Scope moving{};

    void raiseFlag() {
        flag.content().setScaleY(0);
        rt::tweens().to(moving, flag.content(), flagTime, {{Property::ScaleY, 1}}, {.ease = rt::Ease::BackOut});
    }
    void sinkMist() {
        mist.setVisible(true);
        rt::tweens().to(moving, mist.content(), mistTime, {{Property::Y, mistSinks}, {Property::Alpha, 0}},
                        {.onEnd = [this] {
                            // Hidden fog gets its original height and opacity back, so that a
                            // later setVisible(true) shows it whole.
                            mist.setVisible(false);
                            mist.content().setY(0);
                            mist.content().setAlpha(1);
                        }});
    }
};

PeakRidge::PeakRidge(Skin skin) : BaseView(std::move(skin)) {}
// Defined here because destroying the unique_ptrs needs the complete Mountain type, which the
// header only declares.
PeakRidge::~PeakRidge() = default;

// Smaller y is higher: index 0 gives 330, index 1 gives 300, and everything from index 4 on gives
// 210.
float PeakRidge::topOf(int index) {
    return lowest - step * float(std::min(index, highest));
}

// Unchanged summits return at once, leaving running animations alone. Without a win, flags, fog
// and ball take their new state immediately.
void PeakRidge::show(const std::vector<Summit>& summits, bool won) {
    if (summits == summits_) return;
    while (mountains_.size() < summits.size()) {
        const rt::Point at = summitAt(int(mountains_.size()));
        Mountain& mountain = *mountains_.emplace_back(std::make_unique<Mountain>());
        mountain.rock.placeIn(clip("near/rocks"));
        mountain.rock.setPosition(at.x, at.y);
        // Stretches the rock from its summit down to the foot line. The highest summits get (520 -
        // 210) / 310 = 1, the first one 190 / 310, about 0.61.
        mountain.rock.content().setScaleY((foot - at.y) / drawnHeight);
        mountain.mist.placeIn(clip("near/mists"));
        mountain.mist.setPosition(at.x, 0);
        mountain.flag.placeIn(clip("near/flags"));
        mountain.flag.setPosition(at.x, at.y);
    }
    const std::vector<Summit> before = std::exchange(summits_, summits);
    // Must follow the exchange, because it reads summits_, and precede the loop, because the
    // ball's summit has to be free of fog.
    moveBall(won);
    for (std::size_t i = 0; i < summits.size(); ++i) {
        Mountain& mountain = *mountains_[i];
        const bool waved = i < before.size() && before[i].beaten,
                   clear = summits[i].beaten || int(i) == ballPlace_.summit;
        mountain.flag.setVisible(summits[i].beaten);
        // Only a flag that was not there before is raised; older ones just stay visible.
        if (won && summits[i].beaten && !waved) mountain.raiseFlag();
        if (won && clear && mountain.mist.visible())
            mountain.sinkMist();
        else
            mountain.mist.setVisible(!clear);
    }
    paint();
}

// Locked takes precedence over chosen, so a locked summit keeps its locked look even when
// selected.
void PeakRidge::paint() {
    for (std::size_t i = 0; i < summits_.size(); ++i)
        mountains_[i]->rock.skin().gotoAndStop(summits_[i].locked ? Locked : int(i) == chosen_ ? Chosen : Open);
}

PeakRidge::BallPlace PeakRidge::ballPlace(const std::vector<Summit>& summits) {
    // A default Summit is neither beaten nor locked, so this finds the first open one. States
    // beaten, beaten, open give summit 2. Beaten, locked has no open summit, and the reverse
    // search yields summit 0 at its flag. If nothing is open or beaten, the result is -1.
    const auto next = std::ranges::find(summits, Summit{});
    if (next != summits.end()) return {int(next - summits.begin())};
    const auto flag = std::ranges::find(summits.rbegin(), summits.rend(), true, &Summit::beaten);
    if (flag == summits.rend()) return {};
    return {int(summits.rend() - flag) - 1, true};
}

void PeakRidge::moveBall(bool flies) {
    const BallPlace before = std::exchange(ballPlace_, ballPlace(summits_));
    ball_.setVisible(ballPlace_.summit >= 0);
    if (ballPlace_ == before || ballPlace_.summit < 0) return;
    const rt::Point from = ball_.position();
    const rt::Point to = summitAt(ballPlace_.summit) + (ballPlace_.atFlag ? atFlag : onTop);
    // An earlier flight has to stop first, or its steps would keep overwriting the position set
    // below.
    rt::tweens().stop(&flown_);
    if (!flies) return ball_.setPosition(to);
    // The factor 4t(1 - t) peaks at 1 halfway, so the ball rises by the full arc there. Half the
    // height difference is added so that it clears the higher end by 80: from y 310 to 280 the arc
    // is 95, and the middle lies at 295 - 95 = 200.
    const float arc = hopHeight + std::abs(to.y - from.y) / 2;
    flown_ = 0;
    rt::tweens().to(scope_, &flown_, hopTime, {{flown_, 1}},
                    {.ease = rt::Ease::Linear, .onStep = [this, from, to, arc] {
                         const float rise = 4 * arc * flown_ * (1 - flown_);
                         ball_.setPosition(std::lerp(from.x, to.x, flown_), std::lerp(from.y, to.y, flown_) - rise);
                         ball_.setRotation(hopTurns * flown_);
                     }});
}

void PeakRidge::choose(int index) {
    if (index == chosen_) return;
    // A negative chosen_ means nothing was selected yet. The light is then placed directly instead
    // of sweeping in from its initial position.
    const bool first = std::exchange(chosen_, index) < 0;
    paint();
    const rt::Point summit = summitAt(index);
    const rt::Point way{lightAside, lightFoot - summit.y};
    // With x as first argument, the angle is measured from the vertical. For the first summit the
    // way is (229, 222), which gives about 46 degrees and a scale of 319 / 363, about 0.88.
    const float angle = std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>;
    const float scale = std::hypot(way.x, way.y) / lightReach;
    if (first) {
        light_.setPosition(summit.x - lightAside, lightFoot);
        light_.setRotation(angle);
        light_.setScale(scale);
        return;
    }
    rt::tweens().to(scope_, light_, lightTime,
                    {{Property::X, summit.x - lightAside}, {Property::Rotation, angle}, {Property::Scale, scale}},
                    {.ease = rt::Ease::QuadInOut});
}

// At position 300 the near layer moves to -300 and the far one to -30, which creates the
// impression of depth.
void PeakRidge::slideTo(float position) {
    near_.setX(-position);
    far_.setX(-position * farShare);
}

}  // namespace korvale
