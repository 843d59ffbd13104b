/*
 * Runs the shared backdrop of celebrations as a sequence of timed light changes. enter() fades the
 * stage in, applies the light with everything lit, then darkens it and schedules lamps and ribbon
 * on `lighting_`. Ending that scope cancels what is still pending, so a new light or the end of
 * the last scene cuts a running sequence short. Copies of `scene_` count the running scenes, and
 * only the end of the last one may fade the stage out.
 */
#include "ui/celebration/CelebrationStage.h"

#include "data/ThemeColour.h"
#include "data/tasks/TaskData.h"
#include "engine/Design.h"
#include "runtime/Frames.h"
#include "runtime/base/Utf8.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/image/Modulated.h"
#include "ui/module/PopLayerManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace korvale {

using rt::Property;

namespace {

constexpr int lampCount = 5;
constexpr double fadeInTime = 0.1, fadeOutTime = 0.3;
constexpr rt::Millis lampOnDelay{30}, lampOffDelay{60};
constexpr double ribbonLightTime = 0.12;
constexpr double strikeTime = 0.15;
constexpr float strikeFrom = 1.4f;
constexpr float flashTime = 0.2f;
constexpr float joltHeight = 6;
constexpr double joltTime = 0.25;
constexpr float dimEdge = 0.47f, dimWord = 0.75f, weakLamp = 0.45f;

// The ribbon is straight in the middle and bends towards the viewer at both ends.
constexpr rt::Rect ribbon{-160, 0, 1600, 220};
constexpr float straightFrom = 190, straightTo = 1090, ribbonMiddle = 144;
constexpr float wordGap = 14, wordSize = 88;

// Stretches heights away from y = 200 outside the straight part. At x = 1440, 350 units beyond it,
// the factor is 1.5527, so y = 144 moves up to about 113; between 190 and 1090, y stays as it is.
rt::Point onRibbon(float x, float y) {
    constexpr float eye = 200, nearer = 0.5527f / 350;
    const float beyond = std::max({0.f, straightFrom - x, x - straightTo});
    return {x, eye + (y - eye) * (1 + nearer * beyond)};
}

}  // namespace

std::shared_ptr<CelebrationStage> CelebrationStage::shared() {
    static thread_local std::weak_ptr<CelebrationStage> current;
    std::shared_ptr<CelebrationStage> stage = current.lock();
    if (!stage) current = stage = std::make_shared<CelebrationStage>();
    return stage;
}

CelebrationStage::CelebrationStage() : BaseView("assets.joy.Stage") {
    for (int i = 0; i < lampCount; ++i)
        lamps_.push_back({part(fmt::format("lamps/halo{}", i)), part(fmt::format("lamps/lamp{}", i))});
    clip("papers").add(confetti_);
    flash_.setVisible(false);
    content().setAlpha(0);
    shine(CelebrationLight::turf());
    lightRibbon(0, 0);
}

void CelebrationStage::enter(rt::Scope& scene, const CelebrationLight& light, std::function<bool()> followed,
                             rt::Millis darkRibbon) {
    // The captured copy of `scene_` marks this scene as running. It is reset before leave(), which
    // would otherwise count the ending scene too and never fade out.
    scene.atEnd([this, runningScene = scene_, followed = std::move(followed)]() mutable {
        runningScene.reset();
        leave(followed && followed());
    });
    // The new hold is taken before the assignment drops the old one, so consecutive scenes leave
    // no gap.
    taskHold_ = TaskData::hold();
    // A fade-out still running from an earlier scene would work against the fade-in, and its end
    // would release the hold just taken.
    fading_.end();
    rt::tweens().to(fading_, content(), fadeInTime, {{Property::Alpha, 1}});
    words_.setVisible(true);
    zoom::in(zooming_, words_);
    // shine() has to come first: it stores the light from which lightUp() takes the number of
    // lamps, and it ends `lighting_`, which would cancel the new schedule.
    shine(light);
    lightUp(darkRibbon);
}

void CelebrationStage::leave(bool followed) {
    if (scene_.use_count() > 1) return;  // another scene is running
    lighting_.end();
    zoom::out(zooming_, words_, [this] { words_.setVisible(false); });
    if (followed) return;
    rt::tweens().to(fading_, content(), fadeOutTime, {{Property::Alpha, 0}}, {.onEnd = [this] {
                        confetti_->clear();
                        taskHold_.reset();
                    }});
}

void CelebrationStage::lightUp(rt::Millis darkRibbon) {
    lighting_.end();
    show(0);
    rays_.setVisible(false);
    lightRibbon(0, 0);
    for (int i = 1; i <= light_.lamps; ++i) rt::frames().after(lighting_, lampOnDelay * i, [this, i] { show(i); });
    rt::frames().after(lighting_, darkRibbon, [this] {
        rays_.setVisible(light_.rays);
        litFraction_ = 0;
        // The lit part grows from the middle: at 0.25 it covers the ribbon from a quarter to three
        // quarters.
        rt::tweens().to(lighting_, &litFraction_, ribbonLightTime, {{litFraction_, 0.5}},
                        {.onStep = [this] { lightRibbon(0.5f - litFraction_, 0.5f + litFraction_); }});
    });
}

void CelebrationStage::shine(const CelebrationLight& light) {
    light_ = light;
    lighting_.end();
    for (const Lamp& lamp : lamps_) {
        lamp.halo.setColour(modulated(light.colour));
        lamp.lamp.setColour(modulated(light.pale()));
    }
    deep_.setColour(modulated(light.deep));
    edges_.setColour(modulated(light.colour, light.dim ? dimEdge : 1));
    marks_.setColour(modulated(light.colour, light.dim ? dimEdge : 1));
    rays_.setColour(modulated(light.pale(0.25f)));
    rays_.setVisible(light.rays);
    show(light.lamps);
    lightRibbon(0, 1);
    // Rebuilds the glyphs in the new colours, which also undoes the scale and transparency of a
    // strike that was cut short.
    setWords(std::move(ribbonWords_));
}

void CelebrationStage::show(int lamps) {
    for (int i = 0; i < lampCount; ++i) {
        lamps_[std::size_t(i)].halo.setVisible(i < lamps);
        lamps_[std::size_t(i)].lamp.setVisible(i < lamps);
    }
    // Crowd and beam brighten with the lamps: the second of three brings them to two thirds. A
    // light without lamps leaves them at 0.
    const float share = light_.lamps > 0 ? float(lamps) / float(light_.lamps) : 0;
    crowd_.setColour(modulated(light_.colour, share));
    beam_.setColour(modulated(light_.colour, share));
}

void CelebrationStage::setLampBrightness(int lamp, float light) {
    rt::DisplayObject& plate = lamps_[std::size_t(lamp)].lamp;
    plate.setColour(modulated(light_.pale(), light));
    plate.setVisible(light > 0);
}

// After all lamps have gone out, the middle one flickers and stays dim.
void CelebrationStage::playFailure() {
    shine(CelebrationLight::failure());
    for (int i = 1; i <= lampCount; ++i)
        rt::frames().after(lighting_, lampOffDelay * i, [this, i] { show(lampCount - i); });
    // The lamps are out after 300 ms. The middle one, index 2, then lights at 360, 480 and 600 ms
    // and goes dark at 420 and 540 ms, so it ends lit.
    for (int i = 1; i <= 5; ++i)
        rt::frames().after(lighting_, lampOffDelay * (lampCount + i),
                           [this, i] { setLampBrightness(lampCount / 2, i % 2 == 1 ? weakLamp : 0); });
}

void CelebrationStage::lightRibbon(float from, float to) {
    ribbon_.setVisible(to > from);
    if (from <= 0 && to >= 1) {
        ribbon_.setScrollRect({});
        return ribbon_.setPosition(0, 0);
    }
    // The crop puts its left edge at the object's origin, so the position has to make up for it:
    // 0.25 to 0.75 gives left = 240 and width = 800.
    const float left = ribbon.x + from * ribbon.width;
    ribbon_.setScrollRect(rt::Rect{left, ribbon.y, (to - from) * ribbon.width, ribbon.height});
    ribbon_.setPosition(left, ribbon.y);
}

void CelebrationStage::setRibbonText(std::string_view word) {
    setWords({{std::string(word), design::width / 2, wordSize, wordGap}});
}

void CelebrationStage::setRibbonText(std::string_view left, std::string_view right, const Halves& halves) {
    setWords({{std::string(left), design::width / 2 - halves.apart, halves.size, halves.gap},
              {std::string(right), design::width / 2 + halves.apart, halves.size, halves.gap}});
}

// Each word is a container around its middle, with one text field per glyph.
void CelebrationStage::setWords(std::vector<Word> words) {
    ribbonWords_ = std::move(words);
    words_.removeAll();
    marks_.clear();
    if (ribbonWords_.empty()) return;
    rt::TextStyle style = rt::library().theme().letters("joy.word");
    style.colour = {light_.pale(), 1};
    style.bold = true;
    style.align = rt::Align::Centre;
    if (light_.dim)
        style.colour.alpha = dimWord;
    else
        style.glow = rt::Glow{{light_.colour, 0.2f}, 9};
    float left = design::width, right = 0;
    for (const Word& word : ribbonWords_) {
        rt::Container& holder = words_.add(rt::make<rt::Container>());
        holder.setPosition(onRibbon(word.middle, ribbonMiddle));
        style.size = word.size;
        if (light_ == CelebrationLight::failure() && &word == &ribbonWords_.back())
            style.colour.rgb = rt::library().theme().colour("bad").rgb;
        // Starting at minus one gap cancels the gap before the first glyph: widths of 80 and 90
        // with a gap of 14 give 184.
        float width = -word.gap;
        for (const char32_t letter : rt::utf8::decode(word.text)) {
            rt::TextField& field = holder.add(rt::make<rt::TextField>(style, rt::Point{2 * word.size, 2 * word.size}));
            field.setMiddle(true);
            field.setText(rt::utf8::encode(std::u32string(1, letter)));
            // The field is twice the font size wide, with the glyph in its middle, so it is moved
            // back by one size. The text has to be set before its width is measured.
            field.setPosition(width + word.gap + field.textWidth() / 2 - word.size, -word.size);
            width += word.gap + field.textWidth();
        }
        for (const auto& field : holder.children()) field->setX(field->x() - width / 2);
        left = std::min(left, word.middle - width / 2);
        right = std::max(right, word.middle + width / 2);
    }
    drawMarks(left, right);
}

// Draws slanted marks from the words to both ends of the ribbon.
void CelebrationStage::drawMarks(float left, float right) {
    constexpr float fromWord = 46, width = 16, lean = 22, top = 116, bottom = 172, step = 62;
    const auto mark = [this](float x, float alpha) {
        const rt::Point corners[] = {onRibbon(x, top), onRibbon(x + width, top), onRibbon(x + width - lean, bottom),
                                     onRibbon(x - lean, bottom)};
        marks_.polygon(corners, {themeColour("chalk"), alpha});
    };
    // Half the width and half the lean are offset, so that the middle of each mark lies `away`
    // from the words. The ninth mark is still faintly visible, at 0.05.
    for (int i = 0; i < 9; ++i) {
        const float alpha = 0.85f - 0.1f * float(i), away = fromWord + step * float(i);
        mark(left - away - width / 2 + lean / 2, alpha);
        mark(right + away - width / 2 + lean / 2, alpha);
    }
}

void CelebrationStage::strike() {
    double after = 0;
    for (const auto& word : words_.children()) {
        word->setScale(strikeFrom);
        word->setAlpha(0);
        // The first word starts at once, the second after 0.15 s, when the first has landed. A
        // later enter() or shine() ends this, so strike() has to come after them.
        rt::tweens().to(lighting_, *word, strikeTime, {{Property::Scale, 1}, {Property::Alpha, 1}},
                        {.ease = rt::Ease::BackOut, .delay = rt::Seconds(std::exchange(after, after + strikeTime))});
    }
}

void CelebrationStage::jolt() {
    shakeOffset_ = joltHeight;
    // Runs on `scope_` instead of `lighting_`, so a change of light doesn't stop the shake
    // half-way. BackOut overshoots, so the content swings slightly past 0 before it rests.
    rt::tweens().to(scope_, &shakeOffset_, joltTime, {{shakeOffset_, 0}},
                    {.ease = rt::Ease::BackOut, .onStep = [this] { content().setY(shakeOffset_); }});
}

void CelebrationStage::flash(rt::Point at) {
    flash_.setPosition(at);
    flash_.setVisible(true);
    flash_.setScale(0.6f);
    flash_.setAlpha(1);
    rt::tweens().to(scope_, flash_, flashTime, {{Property::Scale, 1.1}, {Property::Alpha, 0}},
                    {.onEnd = [this] { flash_.setVisible(false); }});
}

}  // namespace korvale
