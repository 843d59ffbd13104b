#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"
#include "runtime/sound/Sound.h"

#include <memory>

namespace rt {
class SoundChannel;
}

namespace korvale {

// The game's music and the click of its buttons, and the player's switch for both. The music plays while the game is
// in front and no match is shown.
class SoundManager : public rt::Current<SoundManager> {
public:
    SoundManager();
    ~SoundManager();
    static SoundManager& instance() { return current(); }

    bool soundOn() const { return soundOn_; }
    void setSoundOn(bool on);   // kept on this device
    void switchSound(bool on);  // by the player
    void switchSound() { switchSound(!soundOn_); }
    rt::Signal<bool> switched;  // by the player

    void playClick();
    bool musicPlaying() const { return musicChannel_ != nullptr; }

    bool isActive() const { return active_; }  // the application is in front

private:
    void setActive(bool active);
    void setMatchPlaying(bool playing);
    void refreshMusic();

    bool soundOn_ = true, active_ = true, matchPlaying_ = false;
    rt::SoundPtr music_;
    std::shared_ptr<rt::SoundChannel> musicChannel_, clickChannel_;
    rt::Scope scope_;
};

}  // namespace korvale
