#include "modules/lineup/TacticsLights.h"

#include "data/tables/squad/TacticsConfig.h"
#include "runtime/motion/Tweens.h"

#include <utility>

namespace korvale {

namespace {

constexpr double fadeTime = 0.1, growTime = 0.25;
constexpr rt::Seconds nextRow{0.08};
constexpr float feet = 14;       // below the middle of a face
constexpr float lean = 0.0105f;  // degrees for each step away from the middle of the pitch
constexpr float sameRow = 20;    // men of one row don't stand exactly beside each other

}  // namespace

TacticsLights::TacticsLights(rt::Clip& holder) : holder_(holder), size_{holder.width(), holder.height()} {}

std::vector<TacticsLights::Light> TacticsLights::lightsOf(const TacticsLook& look,
                                                          const FormationLayout::Slots<PlayerPtr>& players) const {
    const TacticsUnlockVo* tactics = TacticsConfig::instance().getUnlock(look.tacticsId);
    const bool defends = tactics && tactics->type == 2;
    const auto* positions = FormationLayout::getPositions(look.formID);
    std::vector<Light> lights;
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (const auto bonus = look.bonusOf(players[slot], slot)) {
            const bool highest = lights.empty() || (*positions)[slot] == (*positions)[lights.front().slot];
            const Kind kind = defends ? Kind::Wall : highest ? Kind::LongLane : Kind::Lane;
            lights.push_back({slot, bonus->fits ? kind : Kind::Broken});
        }
    return lights;
}

void TacticsLights::show(const TacticsLook& look, const FormationLayout::Slots<PlayerPtr>& players) {
    std::vector<Light> lights = lightsOf(look, players);
    const bool other = look.tacticsId != tacticsId_ || look.formID != formID_;
    if (!other && lights == lights_) return;
    tacticsId_ = look.tacticsId;
    formID_ = look.formID;
    lights_ = std::move(lights);
    moving_.end();
    fading_ = std::exchange(shown_, {});
    if (!other) fading_.clear();
    for (const auto& light : fading_) rt::tweens().to(moving_, light->content(), fadeTime, {{rt::Property::Alpha, 0}});

    const PitchPoints::Points points = points_.of(look.formID, size_, {});
    int row = 0;
    float rowAt = 0;
    for (auto light = lights_.rbegin(); light != lights_.rend(); ++light) {  // the back row first
        const rt::Point at = points[light->slot];
        if (light != lights_.rbegin() && at.y < rowAt - sameRow) ++row;
        rowAt = at.y;
        BaseView& view = *shown_.emplace_back(std::make_unique<BaseView>("assets.tactics.Light"));
        view.clip("kind").gotoAndStop(int(light->kind));
        if (light->kind != Kind::Wall) view.content().setRotation((size_.x / 2 - at.x) * lean);
        view.placeIn(holder_);
        view.setPosition(at.x, at.y + feet);
        if (other) grow(view, row);
    }
}

void TacticsLights::grow(BaseView& light, int row) {
    light.content().setScaleY(0);
    rt::tweens().to(moving_, light.content(), growTime, {{rt::Property::ScaleY, 1}},
                    {.delay = nextRow * double(row) + rt::Seconds(fadeTime)});
}

}  // namespace korvale
