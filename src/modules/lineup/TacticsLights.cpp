/*
 * Shows a tactic's favoured players as lights on the pitch and keeps them in place when the pitch
 * grows. show() compares the new lights with the last ones, replaces the views and leaves their
 * placing to arrange(), which also runs after a change of height. lights_ and shown_ run in
 * parallel, so one index means the same player in both. The tweens share moving_, which is ended
 * before the views they move are replaced.
 */
#include "modules/lineup/TacticsLights.h"

#include "data/tables/squad/TacticsConfig.h"
#include "runtime/motion/Tweens.h"
#include "ui/pitch/FormationFieldView.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

constexpr double fadeTime = 0.1, growTime = 0.25;
constexpr rt::Seconds nextRow{0.08};
constexpr float feet = 14;       // distance below the centre of a face
constexpr float lean = 0.0105f;  // degrees per pixel from the centre line of the pitch
constexpr float sameRow = 20;    // max. vertical distance between players of one row

}  // namespace

TacticsLights::TacticsLights(rt::Clip& holder) : holder_(holder), size_{holder.width(), holder.height()} {
    holder.extraHeightChanged.connect(scope_, [this, designSize = size_.y](float by) {
        // The extra height counts from the height at construction, not from the last one, so
        // changes don't add up; a repeated value does nothing.
        if (std::exchange(size_.y, designSize + by) == designSize + by) return;
        growth_ = FormationField::growth(designSize, by);
        arrange();
    });
}

std::vector<TacticsLights::Light> TacticsLights::lightsOf(const TacticsLook& look,
                                                          const FormationLayout::Slots<PlayerPtr>& players) const {
    const bool defends = tacticsOf(look.tacticsId).defends();
    const auto* positions = FormationLayout::getPositions(look.formID);
    std::vector<Light> lights;
    for (std::size_t slot = 0; slot < players.size(); ++slot)
        if (const auto bonus = look.bonusOf(players[slot], slot)) {
            // The list is still in slot order here, so its front is the first favoured slot;
            // attack lights at that same position get the long lane.
            const bool highest = lights.empty() || (*positions)[slot] == (*positions)[lights.front().slot];
            const Kind kind = defends ? Kind::Wall : highest ? Kind::LongLane : Kind::Lane;
            lights.push_back({slot, bonus->fits ? kind : Kind::Broken});
        }
    std::ranges::reverse(lights);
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
    // If only the players have changed, the old lights go at once and the new ones don't grow.
    if (!other) fading_.clear();
    for (const auto& light : fading_) rt::tweens().to(moving_, light->content(), fadeTime, {{rt::Property::Alpha, 0}});

    for (const Light& light : lights_) {
        BaseView& view = *shown_.emplace_back(std::make_unique<BaseView>("assets.tactics.Light"));
        view.clip("kind").gotoAndStop(int(light.kind));
        view.placeIn(holder_);
    }
    arrange();
    int row = 0;
    for (std::size_t i = 0; other && i < shown_.size(); ++i) {
        // Needs the heights set by arrange(): 300, 290 and 200 give rows 0, 0 and 1, which start
        // to grow after 0.1, 0.1 and 0.18 seconds.
        if (i > 0 && shown_[i]->y() < shown_[i - 1]->y() - sameRow) ++row;
        grow(*shown_[i], row);
    }
}

void TacticsLights::arrange() {
    const PitchPoints::Points points = points_.of(formID_, size_, {});
    for (std::size_t i = 0; i < shown_.size(); ++i) {
        const rt::Point at = points[lights_[i].slot];
        BaseView& view = *shown_[i];
        view.setPosition(at.x, at.y + feet * growth_);
        view.clip("kind").setScale(growth_);
        // A lane 200 pixels left of the centre line turns by 2.1 degrees, one as far to the right
        // by -2.1.
        if (lights_[i].kind != Kind::Wall) view.content().setRotation((size_.x / 2 - at.x) * lean);
    }
}

void TacticsLights::grow(BaseView& light, int row) {
    light.content().setScaleY(0);
    rt::tweens().to(moving_, light.content(), growTime, {{rt::Property::ScaleY, 1}},
                    {.delay = nextRow * double(row) + rt::Seconds(fadeTime)});
}

}  // namespace korvale
