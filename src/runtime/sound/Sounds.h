#pragma once

#include "runtime/Frames.h"
#include "runtime/sound/Sound.h"

#include <functional>
#include <memory>
#include <vector>

union SDL_Event;

namespace rt {

struct Voice;
class Mixer;

// A playing sound. It continues if nobody holds the channel.
class SoundChannel {
public:
    SoundChannel(SoundPtr sound, int loops, float volume);

    float volume() const;
    void setVolume(float volume);             // 0 to 4; 1 is the original volume
    void fade(float volume, double seconds);  // replaces a running fade
    void fadeOut(double seconds);             // stops at the end
    void stop();
    bool playing() const { return playing_; }

    // The sound has reached its end. Not emitted after stop().
    Signal<> completed;

private:
    friend class Sounds;
    void fade(float volume, double seconds, std::function<void()> then);

    std::shared_ptr<Voice> voice_;
    bool playing_ = true;
    Scope life_;
};

// Plays sounds. Their end is determined by the client's clock, so that `completed` also works without an audio device.
class Sounds : public Current<Sounds> {
public:
    enum class Output { Device, None };
    static constexpr std::size_t maxChannels = 32;

    explicit Sounds(Output output, Frames& frames = rt::frames());
    ~Sounds();

    // Returns the channel of the new sound, or null if all channels are in use.
    std::shared_ptr<SoundChannel> play(const SoundPtr& sound, int loops = 1, float volume = 1);
    // While muted, sounds continue inaudibly: if the device were paused, it would play the rest of each sound later.
    void setMuted(bool muted);
    // Audio devices were added or removed: opens one if there was none, and replaces the device in use if it is gone.
    void take(const SDL_Event& event);

private:
    struct Driver;
    struct Device;
    void openDevice();

    Frames& frames_;
    std::vector<std::shared_ptr<SoundChannel>> channels_;
    bool muted_ = false;
    std::unique_ptr<Driver> driver_;
    std::unique_ptr<Device> device_;
};

inline Sounds& sounds() {
    return Sounds::current();
}

}  // namespace rt
