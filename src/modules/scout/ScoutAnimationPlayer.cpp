/*
 * Plays the reveal as a chain in which the end of one step starts the next: spinIn(), whiteOut(),
 * showFirstCard() and, for several finds, layOutFirstCard() and showNextCard() until finish(). The
 * steps and their timers belong to playing_, so ending that scope stops the chain at any point,
 * while the stage's light belongs to scene_ and survives a skip. A tap before finish() jumps to
 * the final layout, a later one leaves. There must be at least one find, since the first sets the
 * lamps and the ribbon's words.
 */
#include "modules/scout/ScoutAnimationPlayer.h"

#include "data/squad/FormationData.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickGap.h"
#include "ui/control/ClickSound.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <utility>

namespace korvale {
namespace {

using namespace std::chrono_literals;

constexpr float openScale = 1.2f, dealtScale = 0.7f, cardDrop = 35;
constexpr rt::Point firstPlace{60, 80}, placeStep{240, 310};
constexpr rt::Point cardMiddle{92, 145};
constexpr std::size_t columns = 5;
constexpr auto beforeLeaving = 400ms;  // ignores the second tap of a double tap
constexpr double leavingTime = 0.2;

// The latest time at which each lamp of the stage turns on, and the position of the card's back.
constexpr std::array<rt::Millis, 5> lampTimes{500ms, 900ms, 1200ms, 1500ms, 1800ms};
constexpr rt::Millis flickerTime{100};
constexpr float flicker = 0.45f;
constexpr int raysFrom = quality::purple;
// The lamps stand 58 apart from x = 524 on, so the third one is at 640, right above the middle.
constexpr rt::Point middle{640, 356}, firstLamp{524, 21};
constexpr float backScale = 0.98f, lampStep = 58;
constexpr int goldenPapers = 34;
constexpr CelebrationStage::Halves words{.apart = 404, .size = 104};

// Fills rows of five from the left: index 6 is column 1 of row 1, at 300, 390.
rt::Point placeOf(std::size_t index) {
    return {firstPlace.x + placeStep.x * float(index % columns), firstPlace.y + placeStep.y * float(index / columns)};
}

// Adds the same offset to red, green and blue: 0 keeps the colours, 255 turns everything white.
// Alpha is a factor of its own.
rt::ColourTransform whitened(double white, double alpha = 1) {
    const auto offset = float(white);
    return {{1, 1, 1, float(alpha)}, {offset, offset, offset, 0}};
}

}  // namespace

ScoutAnimationPlayer::Back::Back() : BaseView("assets.scoutAni.Card") {
    setPosition(middle.x, middle.y);
}

void ScoutAnimationPlayer::Back::turnParts(float by) {
    ball_.setRotation(ball_.rotation() + by);
    loadIcon_.setRotation(loadIcon_.rotation() - by);
}

// Undoes open() before the next play. The card itself has already been taken out by stop().
void ScoutAnimationPlayer::Back::close() {
    ball_.setVisible(true);
    loadIcon_.setVisible(true);
    shine.setVisible(false);
    setWhite(0);
}

// Centres the enlarged card on the back's origin, a little lower: a width of 200 gives x = -120.
// As a child of the body, the card grows and whitens with it.
void ScoutAnimationPlayer::Back::open(PlayerChipCard& card) {
    ball_.setVisible(false);
    loadIcon_.setVisible(false);
    card.content().setScale(openScale);
    card.setPosition(-card.width() * openScale / 2, -card.height() * openScale / 2 + cardDrop);
    body.add(card.content().shared_from_this());
}

void ScoutAnimationPlayer::Back::setWhite(double white) {
    body.setColour(whitened(white));
}

ScoutAnimationPlayer::ScoutAnimationPlayer() {
    container_->setHitArea(design::fullBleed);
    // The cards take no input themselves, so a tap on them reaches the container as well.
    container_->setInteractiveChildren(false);
    container_->add(one_.content().shared_from_this());
    container_->add(back_.content().shared_from_this());
    container_->clicked.connect(scope_, [this](rt::PointerEvent&) { tap(); });
}

void ScoutAnimationPlayer::play(const std::vector<ScoutFind>& finds, std::function<void()> shown,
                                std::function<void()> left) {
    // Comes first because it also clears the callbacks. show() must precede enterStage(), which
    // reads the quality of the first player.
    stop();
    shown_ = std::move(shown);
    left_ = std::move(left);
    show(finds);
    enterStage();
    LayerManager::instance().addToLayer(layer::top, container_);
    rt::frames().every(playing_, [this] {
        back_.turnParts(10);
        back_.shine.setRotation(back_.shine.rotation() + 0.5f);
    });
    spinIn();
}

// Also resets the alpha and interactivity that leave() has changed, so that the container can be
// used again.
void ScoutAnimationPlayer::stop() {
    playing_.end();
    scene_.end();
    container_->removeFromParent();
    container_->setInteractive(true);
    container_->setAlpha(1);
    // The stage is shared, so it is only removed if no other screen has taken it meanwhile.
    if (stage_->content().parent() == container_.get()) stage_->removeFromParent();
    for (const auto& card : cards_) card->removeFromParent();
    shown_ = left_ = nullptr;
}

void ScoutAnimationPlayer::show(const std::vector<ScoutFind>& finds) {
    count_ = finds.size();
    isGolden_.clear();
    qualities_.clear();
    for (std::size_t i = 0; i < count_; ++i) {
        // Cards are kept for later plays; those beyond count_ stay unused.
        if (i == cards_.size()) cards_.push_back(std::make_unique<PlayerChipCard>());
        const auto& [player, isChip] = finds[i];
        PlayerChipCard& card = *cards_[i];
        card.showLights = !isChip;
        card.showPower = !isChip;
        card.isHappy = !isChip;
        card.show(*player, FormationData::instance().lineup());
        card.showChip(isChip);
        // A piece never counts as golden, but its quality still counts for the lamps.
        isGolden_.push_back(!isChip && player->config.quality >= quality::golden);
        // The limits matter because the quality serves as an index into the lamp times and the
        // letters of the levels.
        qualities_.push_back(std::clamp(player->config.quality, 1, int(lampTimes.size())));
    }
    quality_ = qualities_[0];
    isChip_ = finds[0].isChip;
    isSeen_ = allShown_ = mayLeave_ = false;
    one_.setVisible(false);
    back_.setVisible(true);
    back_.close();
}

// Turns on one lamp for each quality level of the first player. From the third on, a lamp flickers first. The lamp
// above his level only flickers, until his card opens.
void ScoutAnimationPlayer::enterStage() {
    // Index 0 puts the stage behind the cards.
    container_->insert(stage_->content().shared_from_this(), 0);
    CelebrationLight dark = CelebrationLight::quality(1);
    dark.lamps = 0;
    dark.rays = false;
    stage_->clearRibbonText();
    stage_->enter(scene_, dark);
    stage_->shine(dark);
    stage_->lightRibbon(0, 0);
    // For quality 3, lamps turn on after 500, 900 and 1200 ms. The third flickers from 900 ms
    // until then, and the fourth from 1200 to 1800 ms without staying on.
    for (int lamp = 0; lamp < quality_; ++lamp) {
        rt::frames().after(playing_, lampTimes[std::size_t(lamp)], [this, lamp] {
            lightLamps(lamp + 1);
            if (lamp > 1) stage_->flash(firstLamp + rt::Point{lampStep * float(lamp), 0});
        });
        if (lamp > 1) tryLamp(lamp, lampTimes[std::size_t(lamp) - 1], lampTimes[std::size_t(lamp)]);
    }
    // The maximum keeps the flickering from starting before 900 ms, even for quality 1. At quality
    // 5 there is no lamp above.
    if (quality_ < int(lampTimes.size()))
        tryLamp(quality_, std::max(lampTimes[1], lampTimes[std::size_t(quality_) - 1]), lampTimes.back());
}

// Flickers at full strength three times, then fades out.
void ScoutAnimationPlayer::tryLamp(int lamp, rt::Millis from, rt::Millis until) {
    // From 900 to 1200 ms the lamp is on at 925, 1025 and 1125 ms and off 50 ms later each time. A
    // fourth flicker would have 0.45 * 0.75 = 0.3375. The last one ends before `until`, so it
    // can't darken a lamp that is turned on at that time.
    float light = flicker;
    for (int i = 0; from < until; ++i, from += flickerTime) {
        if (i > 2) light *= 0.75f;
        rt::frames().after(playing_, from + flickerTime / 4,
                           [this, lamp, light] { stage_->setLampBrightness(lamp, light); });
        rt::frames().after(playing_, from + flickerTime * 3 / 4, [this, lamp] { stage_->setLampBrightness(lamp, 0); });
    }
}

// Expects 1 to 5 lamps, which give the letters D to S, so the letter climbs as the lamps turn on.
// Rays and the kind of find are held back until the first card is seen.
void ScoutAnimationPlayer::lightLamps(int lamps) {
    CelebrationLight light = CelebrationLight::quality(lamps);
    light.rays = isSeen_ && lamps >= raysFrom;
    stage_->setRibbonText(std::string(1, "DCBAS"[lamps - 1]) + "级",
                          !isSeen_  ? "？？"
                          : isChip_ ? "碎片"
                                    : "新援",
                          words);
    stage_->shine(light);
}

void ScoutAnimationPlayer::greetFirst() {
    // Must be set before lightLamps(), which reads it.
    isSeen_ = true;
    lightLamps(quality_);
    stage_->flash(middle);
    if (quality_ >= raysFrom) stage_->throwConfetti(middle);
}

// Lights the stage for the best of the dealt cards, and hides the ribbon's text.
void ScoutAnimationPlayer::lightDealt(std::size_t dealt) {
    // `dealt` is a number of cards, not an index, and must be at least 1. Qualities 2, 4, 3 with
    // two cards dealt give 4.
    const int best = *std::max_element(qualities_.begin(), qualities_.begin() + std::ptrdiff_t(dealt));
    CelebrationLight light = CelebrationLight::quality(best);
    light.rays = best >= quality::golden;
    stage_->clearRibbonText();
    stage_->shine(light);
    stage_->lightRibbon(0, 0);
}

void ScoutAnimationPlayer::spinIn() {
    back_.body.setScale(0.01f);
    back_.body.setRotationY(0);
    // Three full turns while the back grows to nearly full size.
    rt::tweens().to(playing_, back_.body, 1.2, {{rt::Property::Turn, 1080}, {rt::Property::Scale, backScale}},
                    {.ease = rt::Ease::ExpoOut, .onEnd = [this] {
                         // The back grows slowly until the card opens.
                         rt::tweens().to(playing_, back_.body, 1.6, {{rt::Property::Scale, back_.body.scaleX() + 0.05}},
                                         {.ease = rt::Ease::Linear});
                         // Starts 1.8 s into the animation, when the last lamp time is reached.
                         // Whitening and fading take 0.5 s each, so they end at 2.8 s together
                         // with the slow growth.
                         rt::frames().after(playing_, 600ms, [this] { whiteOut(); });
                     }});
}

void ScoutAnimationPlayer::whiteOut() {
    // The fades share white_, so only one of them may run at a time.
    white_ = 0;
    rt::tweens().to(playing_, &white_, 0.5, {{white_, 255}},
                    {.onStep = [this] { back_.setWhite(white_); }, .onEnd = [this] { showFirstCard(); }});
}

void ScoutAnimationPlayer::setOneWhite(double white) const {
    one_.content().setColour(whitened(white));
}

// Replaces the back by the card.
void ScoutAnimationPlayer::showOneCard() {
    rt::Container& card = cards_[0]->content();
    card.setColour({});
    card.setScale(1);
    cards_[0]->placeIn(one_.clip("card"));
    one_.text("goOnTxt").setVisible(false);
    one_.setVisible(true);
    back_.setVisible(false);
    greetFirst();
}

// Runs while the back is fully white, which hides the exchange. A single find moves to its own
// view; otherwise the card opens inside the back and is dealt afterwards.
void ScoutAnimationPlayer::showFirstCard() {
    if (count_ == 1) {
        showOneCard();
        // The new view has to start as white as the back was.
        setOneWhite(255);
        rt::tweens().to(playing_, &white_, 0.5, {{white_, 0}},
                        {.onStep = [this] { setOneWhite(white_); }, .onEnd = [this] { finish(); }});
        return;
    }
    back_.open(*cards_[0]);
    greetFirst();
    back_.shine.setVisible(isGolden_[0]);
    rt::tweens().to(playing_, &white_, 0.5, {{white_, 0}},
                    {.onStep = [this] { back_.setWhite(white_); }, .onEnd = [this] { layOutFirstCard(); }});
}

void ScoutAnimationPlayer::layOutFirstCard() {
    rt::Container& card = cards_[0]->content();
    const float scale = back_.body.scaleX();
    // Converts the card's position and scale from the back to the container, so it doesn't jump
    // when it changes parents. At a back scale of 1.03, x = -120 becomes 640 - 123.6 = 516.4.
    card.setPosition(middle.x + card.x() * scale, middle.y + card.y() * scale);
    card.setScale(openScale * scale);
    container_->add(card.shared_from_this());
    back_.setVisible(false);
    lightDealt(1);
    const rt::Point to = placeOf(0);
    rt::tweens().to(playing_, card, 0.3,
                    {{rt::Property::X, to.x}, {rt::Property::Y, to.y}, {rt::Property::Scale, dealtScale}},
                    {.onEnd = [this] { showNextCard(1); }});
}

// Fades a card in from white, a golden one more slowly.
void ScoutAnimationPlayer::showNextCard(std::size_t index) {
    // Each card calls this for the next one, until the index reaches count_.
    if (index >= count_) return finish();
    rt::Container& card = cards_[index]->content();
    place(index);
    const rt::Point from = placeOf(index - 1), to = placeOf(index);
    // Overrides the final position set by place(): the card starts transparent at its
    // predecessor's place and slides from there.
    card.setPosition(from);
    card.setColour(whitened(255, 0));
    const double fading = isGolden_[index] ? 0.6 : 0.1;
    // The reference to the card stays valid because cards_ only changes in the next play, after
    // stop() has ended this animation.
    const auto colour = [this, &card, index, fading] {
        white_ = 255;
        if (isGolden_[index]) greetGolden(index);
        rt::tweens().to(playing_, &white_, fading, {{white_, 0}},
                        {.onStep = [this, &card] { card.setColour(whitened(white_)); },
                         .onEnd = [this, index] { showNextCard(index + 1); }});
    };
    rt::tweens().to(playing_, card, 0.25, {{rt::Property::X, to.x}, {rt::Property::Y, to.y}, {rt::Property::Alpha, 1}},
                    {.onEnd = colour});
}

void ScoutAnimationPlayer::greetGolden(std::size_t index) {
    // placeOf() gives the card's corner, so the effects need the offset to its middle.
    const rt::Point at = placeOf(index) + cardMiddle;
    lightDealt(index + 1);
    stage_->flash(at);
    stage_->throwConfetti(at, goldenPapers);
}

// Resets colour and scale too, because a tap may interrupt the card in the middle of a fade or
// inside the back.
void ScoutAnimationPlayer::place(std::size_t index) {
    rt::Container& card = cards_[index]->content();
    card.setColour({});
    card.setScale(dealtScale);
    card.setPosition(placeOf(index));
    container_->add(card.shared_from_this());
}

// Reached at the end of the chain or by a tap, which has ended playing_ just before; the new timer
// starts in the same scope. `shown` is taken out and called last, so it may start another play.
void ScoutAnimationPlayer::finish() {
    allShown_ = true;
    one_.text("goOnTxt").setVisible(true);
    rt::frames().after(playing_, beforeLeaving, [this] { mayLeave_ = true; });
    if (const auto shown = std::exchange(shown_, nullptr)) shown();
}

void ScoutAnimationPlayer::tap() {
    if (!allShown_) {
        // Drops all pending steps, including lamps not yet lit, so the code below must set the
        // complete final state itself.
        playing_.end();
        if (count_ == 1) {
            // If the card is already visible, it has been greeted, and only the remaining white
            // has to go.
            if (!one_.visible()) showOneCard();
            setOneWhite(0);
        } else {
            back_.setVisible(false);
            for (std::size_t i = 0; i < count_; ++i) place(i);
            lightDealt(count_);
            if (stage_->light().rays) stage_->throwConfetti(middle, goldenPapers);
        }
        return finish();
    }
    if (!mayLeave_) return;
    playClickSound();
    leave();
}

void ScoutAnimationPlayer::leave() {
    startClickGap();
    // Taken out before stop() clears it. It is called after the fade has been set up, so if it
    // starts a new play, that play ends the fade instead of being stopped by it.
    const auto left = std::exchange(left_, nullptr);
    playing_.end();
    scene_.end();
    container_->setInteractive(false);
    rt::tweens().to(playing_, *container_, leavingTime, {{rt::Property::Alpha, 0}}, {.onEnd = [this] { stop(); }});
    if (left) left();
}

}  // namespace korvale
