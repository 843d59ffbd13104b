/*
 * Each call to show adds the lines of one minute to a shared container and lets each of them
 * travel on its own tween from the right edge of the screen to the left; clear stops them all and
 * takes the container off the stage.
 */
#include "modules/match/BarrageTextShow.h"

#include "data/ThemeColour.h"
#include "data/tables/texts/GuideMessageConfig.h"
#include "engine/LayerManager.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"

namespace korvale {
namespace {
constexpr float rows = 15;
constexpr double defaultSpeed = 8;
}  // namespace

void BarrageTextShow::show(std::int32_t minute) {
    const auto* talks = GuideMessageConfig::instance().getFightTalks(minute);
    if (!talks) return;
    rt::Container& top = LayerManager::instance().getLayerByName(layer::top);
    if (!ground_->onStage()) top.add(ground_);
    ground_->setInteractive(false);
    // The screen in the layer's own coordinates, which may be scaled or shifted against the stage.
    const rt::Rect screen =
        top.stageMatrix().inverse().bound({0, 0, float(rt::stage().stageWidth()), float(rt::stage().stageHeight())});
    for (const GuideFightTalkVo& talk : *talks) {
        rt::TextField& line = ground_->add(
            rt::make<rt::TextField>(rt::TextStyle{.size = 28, .glow = rt::Glow{{themeColour("ground"), 0.8f}, 2}}));
        line.setMarkup(talk.message);
        line.setPosition(screen.right(), screen.y + screen.height / rows * float(talk.site));
        const double seconds = talk.speed > 0 ? talk.speed : defaultSpeed;  // from one screen edge to the other
        // A line also has to cover its own width, so its time grows in proportion: with a screen
        // of 1000, a line of 500 and 8 s, it takes 12 s.
        const double way = screen.width + line.width();
        rt::tweens().to(scope_, line, seconds * way / screen.width, {{rt::Property::X, screen.x - line.width()}},
                        {.ease = rt::Ease::Linear, .onEnd = [&line] { line.removeFromParent(); }});
    }
}

void BarrageTextShow::clear() {
    // Ends the tweens first, because their end handlers refer to the lines that are removed next.
    scope_.end();
    ground_->removeAll();
    ground_->removeFromParent();
}

}  // namespace korvale
