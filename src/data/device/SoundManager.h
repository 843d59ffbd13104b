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

// Plays the music and the click of buttons, and keeps the player's sound setting. The music plays while the game is in
// the foreground and no match is shown. In the background, the game is silent.
class SoundManager : public rt::Current<SoundManager> {
public:
    SoundManager();
    ~SoundManager();
    static SoundManager& instance() { return current(); }

    bool soundOn() const { return soundOn_; }
    void setSoundOn(bool on);   // also stores the setting on the device
    void switchSound(bool on);  // for changes made by the player
    void switchSound() { switchSound(!soundOn_); }
    rt::Signal<bool> switched;  // for changes made by the player

    void playClick();
    bool musicPlaying() const { return musicChannel_ != nullptr; }
    bool clickPlaying() const;

    bool isActive() const { return active_; }  // the application is in the foreground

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
