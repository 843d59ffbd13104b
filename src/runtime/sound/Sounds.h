#pragma once

#include "runtime/Frames.h"
#include "runtime/sound/Sound.h"

#include <functional>
#include <memory>
#include <vector>

namespace rt {

struct Voice;
class Mixer;

// One start of a sound. It plays on when nobody holds it.
class SoundChannel {
public:
    SoundChannel(SoundPtr sound, int loops, float volume);

    float volume() const;
    void setVolume(float volume);             // 0 to 4; 1 is as recorded. The whole mix is limited
    void fade(float volume, double seconds);  // replaces a fade under way
    void fadeOut(double seconds);             // then it stops
    void stop();
    bool playing() const { return playing_; }

    // The sound has ended by itself; never told after stop().
    Signal<> completed;

private:
    friend class Sounds;
    void fade(float volume, double seconds, std::function<void()> then);

    std::shared_ptr<Voice> voice_;
    bool playing_ = true;
    Scope life_;
};

// Plays sounds. Time is the client's own, with a device or without one: a sound completes when it would.
class Sounds : public Current<Sounds> {
public:
    enum class Output { Device, None };
    static constexpr std::size_t maxChannels = 32;

    explicit Sounds(Output output, Frames& frames = rt::frames());
    ~Sounds();

    // Each start has a channel of its own; null when none is free.
    std::shared_ptr<SoundChannel> play(const SoundPtr& sound, int loops = 1, float volume = 1);

private:
    struct Device;

    Frames& frames_;
    std::vector<std::shared_ptr<SoundChannel>> channels_;
    std::unique_ptr<Device> device_;
};

inline Sounds& sounds() {
    return Sounds::current();
}

}  // namespace rt
