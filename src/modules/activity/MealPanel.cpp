/*
 * Shows two crates of bottles, each tied to one of the day's time spans, and animates the bottles
 * when one is taken. showScene() derives the whole picture from the server time, the last take
 * time and flying_. While flying_ names a crate, its bottles belong to the animation in
 * celebrate(), and showScene() leaves their places alone. When the flight is over, flying_ is
 * cleared and the scene is drawn again with the tick.
 */
#include "data/activity/ActivityData.h"
#include "modules/activity/OfferPanel.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/util/Motions.h"

#include <fmt/format.h>

#include <array>
#include <chrono>

namespace korvale {
namespace {

// Free energy: a crate of drinks at noon and another one in the evening.
class MealPanel final : public OfferPanel {
public:
    MealPanel() : OfferPanel("assets.activity.MealSkin", mealOffer) {
        // The places are saved before any flight moves the bottles, so that showScene() can put
        // them back.
        for (int hour = 0; hour < 2; ++hour)
            for (std::size_t i = 0; i < bottles; ++i) places_[i] = bottle(hour, i).position();
    }

private:
    static constexpr std::size_t bottles = 7;

    rt::DisplayObject& bottle(int hour, std::size_t i) {
        return part(fmt::format("crate{}/bottles/bottle{}", hour, i));
    }

    // The timer that clears flying_ is bound to shown_, so a flight may have been cut short when
    // the panel was last left.
    void onEnter() override { flying_ = -1; }

    // Highlights the crate that can be taken now; a past one is empty, a later one is dimmed.
    void showScene() override {
        const std::int64_t now = ServerClock::time();
        const auto spans = ActivityData::drawTimeIntervals();
        // Before the first span and after the second one, crate 0 comes next; from the start of
        // the first span on, it is crate 1.
        const int next = now < spans[0].from || now > spans[1].until ? 0 : 1;
        for (int hour = 0; hour < 2; ++hour) {
            const ActivityData::Span& span = spans[std::size_t(hour)];
            // A crate counts as taken if the last take time lies within its own span.
            const bool isOpen = span.has(now), isTaken = span.has(ActivityData::instance().lastEnergyTakeTime());
            const bool waits = now < span.from;
            const std::string crate = fmt::format("crate{}/", hour);
            part(fmt::format("dark{}", hour)).setVisible(!isOpen);
            part(fmt::format("light{}", hour)).setVisible(isOpen);
            clip(fmt::format("hour{}", hour)).gotoAndStop(isOpen ? "open" : hour == next && !isOn() ? "next" : "over");
            part(crate + "waiting").setVisible(waits);
            part(crate + "bottles").setVisible(flying_ == hour || (isOpen && !isTaken));
            part(crate + "tick").setVisible(isOpen && isTaken && flying_ != hour);
            if (flying_ == hour) continue;
            for (std::size_t i = 0; i < bottles; ++i) {
                rt::DisplayObject& one = bottle(hour, i);
                // A running tween would move the bottle away again after the reset.
                rt::tweens().stop(one);
                one.setPosition(places_[i]);
                one.setScale(1);
                one.setVisible(true);
            }
        }
    }
    bool isOn() const { return offer().until > 0; }

    // The bottles fly one by one to the energy display at the top; then the tick appears.
    void celebrate(const Gains::Hold& hold) override {
        constexpr double flight = 0.4, gap = 0.06;
        const rt::Point energy = part("purse").position();
        flying_ = ActivityData::drawTimeIntervals()[0].has(ServerClock::time()) ? 0 : 1;
        const rt::DisplayObject& crate = part(fmt::format("crate{}", flying_));
        for (std::size_t i = 0; i < bottles; ++i) {
            rt::DisplayObject& one = bottle(flying_, i);
            // The target is converted to a place relative to the crate: a display at 800, 20 and a
            // crate at 300, 200 give 500, -180.
            fly(shown_, one,
                {.from = one.position(),
                 .to = energy - crate.position(),
                 .time = flight,
                 .delay = rt::Seconds(gap * double(i)),
                 .shrinksTo = 0.3f});
        }
        // About 820 ms. The last of the 7 bottles starts after 0.36 s and lands after 0.76 s, so
        // the tick follows one gap later.
        constexpr std::chrono::milliseconds landed{int(1000 * (flight + gap * bottles))};
        rt::frames().after(shown_, landed, [this, hold] {
            // flying_ must be cleared before showScene(), which otherwise keeps the tick hidden
            // and the bottles visible.
            rt::DisplayObject& tick = part(fmt::format("crate{}/tick", std::exchange(flying_, -1)));
            showScene();
            tick.setScale(0);
            // The tick grows to 1.2 and settles at 1. The empty callback at the end exists to keep
            // the hold until then.
            rt::tweens().to(shown_, tick, 0.1, {{rt::Property::Scale, 1.2}}, {.onEnd = [this, &tick, hold] {
                                rt::tweens().to(shown_, tick, 0.1, {{rt::Property::Scale, 1}}, {.onEnd = [hold] {}});
                            }});
        });
    }

    std::array<rt::Point, bottles> places_{};
    int flying_ = -1;  // index of the crate whose bottles are flying; -1: none
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeMealPanel() {
    return std::make_unique<MealPanel>();
}

}  // namespace korvale
