/*
 * Derives the state of the music from four conditions: the file is loaded, the sound is on, the
 * application is active and no match is playing. Each event changes one of them and then calls
 * refreshMusic(), which starts or stops the channel as needed. FileCacheUtils, ResPathUtil and the
 * UrlLoader must exist before this object is constructed.
 */
#include "data/device/SoundManager.h"

#include "data/Notifiers.h"
#include "data/device/FileCacheUtils.h"
#include "data/device/ResPathUtil.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "runtime/sound/Sounds.h"
#include "runtime/system/Application.h"

#include <utility>

namespace korvale {
namespace {
constexpr const char *settingKey = "defaultSoundSetValue", *musicFile = "bgNew.mp3";
constexpr int musicLoops = 999;
}  // namespace

// On the first start this also stores "1", so the sound begins switched on. Any stored value other
// than "1" means off.
SoundManager::SoundManager() : soundOn_(FileCacheUtils::instance().getValue(settingKey, "1", true) == "1") {
    rt::application().activated.connect(scope_, [this] { setActive(true); });
    rt::application().deactivated.connect(scope_, [this] { setActive(false); });
    // Calls setSoundOn() and not switchSound(), so `switched` isn't emitted for this change.
    UserNotifier::e().onMusicSwitched.connect(scope_, [this](bool on) { setSoundOn(on); });
    MatchNotifier::e().onPlayMatchStart.connect(scope_, [this] { setMatchPlaying(true); });
    MatchNotifier::e().onMatchPlayComplete.connect(scope_, [this] { setMatchPlaying(false); });
    rt::UrlLoader::current().load(scope_, ResPathUtil::instance().resolve(musicFile), [this](rt::UrlResult& result) {
        if (!result) return rt::logWarning("{}: {}", musicFile, result.error);
        music_ = std::make_shared<const rt::Sound>(std::move(result.data));
        // The conditions may have changed during loading, so the music doesn't simply start here.
        refreshMusic();
    });
}

SoundManager::~SoundManager() {
    if (musicChannel_) musicChannel_->stop();
}

void SoundManager::setSoundOn(bool on) {
    soundOn_ = on;
    refreshMusic();
    FileCacheUtils::instance().setValue(settingKey, on ? "1" : "0", true);
}

void SoundManager::switchSound(bool on) {
    setSoundOn(on);
    switched.emit(on);
}

void SoundManager::playClick() {
    if (!soundOn_) return;
    // Cuts off the previous click, so that quick clicks don't overlap.
    if (clickChannel_) clickChannel_->stop();
    if (const rt::SoundPtr click = rt::library().sound("sound.BtnClick")) clickChannel_ = rt::sounds().play(click);
}

bool SoundManager::clickPlaying() const {
    return clickChannel_ && clickChannel_->playing();
}

void SoundManager::setActive(bool active) {
    rt::logInfo("window {}", active ? "activite" : "deactivite");
    active_ = active;
    // Muting covers the clicks too, which refreshMusic() doesn't control.
    rt::sounds().setMuted(!active);
    refreshMusic();
}

void SoundManager::setMatchPlaying(bool playing) {
    matchPlaying_ = playing;
    refreshMusic();
}

// Can be called at any time: if the channel already fits the conditions, nothing happens, so the
// music isn't restarted or played twice.
void SoundManager::refreshMusic() {
    const bool plays = music_ && soundOn_ && active_ && !matchPlaying_;
    if (plays && !musicChannel_)
        musicChannel_ = rt::sounds().play(music_, musicLoops);
    else if (!plays && musicChannel_)
        std::exchange(musicChannel_, nullptr)->stop();
}

}  // namespace korvale
