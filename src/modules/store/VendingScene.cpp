/*
 * Plays an item's way from the shelf to the tray in steps that start one another: play() tips it,
 * fall() drops it, land() shows it in the tray. finish() ends the scene at any step, whether by
 * time, a press on skip_ or a new play(), restores the machine and calls the callback.
 * Undisturbed, this takes about 1.1 seconds.
 */
#include "modules/store/VendingScene.h"

#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"

#include <utility>

namespace korvale {
namespace {

constexpr double tipping = 0.3, dropping = 0.3, opening = 0.1, jolting = 0.06;
constexpr rt::Millis shown{500};
constexpr float onShelf = 1.12f, inTray = 0.94f, lip = 0.12f, jolt = 5;

}  // namespace

VendingScene::VendingScene(BaseView& machine) : machine_(machine) {
    skip_.pressed.connect(hearing_, [this](rt::PointerEvent&) { finish(); });
}

void VendingScene::play(const CellLook& thing, rt::Point from, std::function<void()> ended) {
    // Lets the previous callback run before ended_ is overwritten. The new one must not be empty,
    // because finish() takes an empty ended_ to mean that no scene is running.
    finish();
    ended_ = std::move(ended);
    thing_.show(thing);
    thing_.placeIn(falling_);
    // Puts the middle of the icon on the origin of falling_, so that it turns about its centre.
    thing_.setPosition(-IconBitmap::fullWidth / 2, -IconBitmap::fullHeight / 2);
    falling_.setScale(onShelf);
    falling_.setPosition(from);
    falling_.setRotation(0);
    falling_.setVisible(true);
    skip_.setVisible(true);
    rt::tweens().to(scope_, falling_, tipping, {{rt::Property::Rotation, 14}, {rt::Property::Y, from.y + 12}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this] { fall(); }});
}

void VendingScene::fall() {
    const float floor = tray_.y() + caught_.y();
    rt::tweens().to(scope_, falling_, dropping, {{rt::Property::Rotation, -22}, {rt::Property::Y, floor}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this] { land(); }});
}

void VendingScene::land() {
    falling_.setVisible(false);
    caught_.setScale(inTray);
    caught_.add(thing_.content().shared_from_this());
    inside_.setVisible(true);
    rt::tweens().to(scope_, flap_, opening, {{rt::Property::ScaleY, lip}, {rt::Property::Alpha, 0}});
    rt::Container& machine = machine_.content();
    // Down and up take 0.12 s together, well within the time until finish().
    rt::tweens().to(scope_, machine, jolting, {{rt::Property::Y, home_ + jolt}}, {.onEnd = [this, &machine] {
                        rt::tweens().to(scope_, machine, jolting, {{rt::Property::Y, home_}});
                    }});
    rt::frames().after(scope_, shown, [this] { finish(); });
}

void VendingScene::finish() {
    // Taking the callback out first makes a second call return at once, so it runs once per scene.
    const std::function<void()> ended = std::exchange(ended_, {});
    if (!ended) return;
    // Stops the tweens and the timer before the values are reset, or they could change them again.
    scope_.end();
    thing_.removeFromParent();
    inside_.setVisible(false);
    falling_.setVisible(false);
    skip_.setVisible(false);
    flap_.setScaleY(1);
    flap_.setAlpha(1);
    machine_.content().setY(home_);
    // Comes last, so that the callback finds the machine restored and may start another scene.
    ended();
}

}  // namespace korvale
