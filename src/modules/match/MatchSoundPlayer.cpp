/*
 * Makes the stadium sounds follow the play. start() sets off two crowd sounds, a steady one and a
 * random one, which renew themselves through timers in crowd_. updateFrame() judges the mood by
 * the ball's position; setExcited() fades the sounds that are playing, and later ones start at the
 * volume of the mood at that time. Kicks come from the events of the attached segment.
 */
#include "modules/match/MatchSoundPlayer.h"

#include "data/device/SoundManager.h"
#include "runtime/base/Random.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>

namespace korvale {
namespace {

constexpr float calm = 0.2f, excited = 0.3f, screams = 0.3f, cheer = 0.6f;
constexpr double fadeTime = 2;
constexpr rt::Millis loopInterval{19'500}, defaultLength{5000};

}  // namespace

// Returns null if the library has no such sound, so channels are checked before use.
MatchSoundPlayer::Channel MatchSoundPlayer::play(std::string_view name, float volume) {
    const rt::SoundPtr sound = rt::library().sound(name);
    return sound ? rt::sounds().play(sound, 1, volume) : nullptr;
}

MatchSoundPlayer::~MatchSoundPlayer() {
    stopAll();
    fadeOut(scream_);
    fadeOut(cheer_);
}

void MatchSoundPlayer::start() {
    playCrowdLoop();
    playCrowdAmbience();
}

void MatchSoundPlayer::playCrowdLoop() {
    crowdLoop_ = play("Sound_Game_Bg1", crowdExcited_ ? excited : calm);
    rt::frames().after(crowd_, loopInterval, [this] { playCrowdLoop(); });
}

void MatchSoundPlayer::playCrowdAmbience() {
    if (!SoundManager::instance().isActive()) return;
    const std::string name = fmt::format("Sound_Game_Bg{}", rt::randomBetween(2, 6));
    ambience_ = play(name, crowdExcited_ ? excited : calm);
    const rt::SoundPtr sound = rt::library().sound(name);
    // Rounds down to whole seconds and adds a pause of up to five: a sound of 7.8 s is followed by
    // the next after 7 to 12 s. The default length keeps the chain going if the sound is missing.
    const rt::Nanos length = sound ? std::chrono::floor<std::chrono::seconds>(sound->length()) : defaultLength;
    rt::frames().after(crowd_, length + rt::Millis(rt::randomBetween(0, 5000)), [this] { playCrowdAmbience(); });
}

void MatchSoundPlayer::attachSegment(MatchSegment& segment) {
    // Drops the listener to the previous segment, whose kicks would otherwise still be heard.
    segment_.end();
    segment.analyzer.happened.connect(segment_, [this, &segment](MatchEvent event, int) {
        if (event != MatchEvent::kick) return;
        // A speed change of 0.1 gives volume 0.4; from 0.25 upwards it is full volume.
        play(fmt::format("Sound_Game_Shot{}", rt::randomBetween(1, 3)), std::min(1.f, 4 * segment.ballSpeedChange));
    });
}

void MatchSoundPlayer::updateFrame(const MatchSegment& segment) {
    // The distance from the halfway line towards the goal that the side with the ball attacks.
    const float way = -float(segment.possessionSide) * segment.ballPos.x;
    // With possessionSide 1 and x = -25, way is 25 and the crowd gets excited; at x = -35 it also
    // screams if z is within 22 of the middle. It calms down only when the ball is less than 20
    // from the halfway line. In between, the mood stays as it was, for example after the ball is
    // lost near the goal.
    if (segment.possessionSide != 0 && way > 20) {
        setExcited(true);
        if (way > 30 && std::abs(segment.ballPos.z) < 22) scream();
    } else if (std::abs(segment.ballPos.x) < 20) {
        setExcited(false);
    }
}

void MatchSoundPlayer::setExcited(bool now) {
    // Called every frame, so it starts a fade only when the mood changes.
    if (std::exchange(crowdExcited_, now) == now) return;
    for (const Channel& channel : {crowdLoop_, ambience_})
        if (channel) channel->fade(now ? excited : calm, fadeTime);
}

void MatchSoundPlayer::scream() {
    if (std::exchange(screamed_, true)) return;
    scream_ = play("Sound_Game_Scream", screams);
    rt::frames().after(breath_, rt::Millis(rt::randomBetween(4000, 7000)), [this] { screamed_ = false; });
}

void MatchSoundPlayer::playGoalCheer() {
    cheer_ = play("Sound_Game_Goal1", cheer);
}

void MatchSoundPlayer::stopAll() {
    // Ends the timers first, or they would start new crowd sounds after the fade.
    crowd_.end();
    fadeOut(crowdLoop_);
    fadeOut(ambience_);
}

void MatchSoundPlayer::fadeOut(Channel& channel) {
    // Empties the member before fading, so a second call, as from the destructor after stopAll(),
    // does nothing.
    if (const Channel sounding = std::exchange(channel, nullptr)) sounding->fadeOut(fadeTime);
}

}  // namespace korvale
