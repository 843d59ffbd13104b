/*
 * Manages the playing channels and the audio device that makes them audible. play gives the
 * channel's voice to the mixer and separately sets a timer for its end. SDL calls the device's
 * callback on a thread of its own, which pulls samples from the mixer. If the device disappears,
 * the channels live on, and openDevice gives their voices to the next one.
 */
#include "runtime/sound/Sounds.h"

#include "runtime/base/Log.h"
#include "runtime/motion/Tweens.h"
#include "runtime/sound/Mixer.h"

#include <SDL.h>

#include <algorithm>

namespace rt {

SoundChannel::SoundChannel(SoundPtr sound, int loops, float volume)
    : voice_(std::make_shared<Voice>(std::move(sound), loops, std::clamp(volume, 0.f, 4.f))) {}

float SoundChannel::volume() const {
    return voice_->volume;
}

void SoundChannel::setVolume(float volume) {
    voice_->volume = std::clamp(volume, 0.f, 4.f);
}

void SoundChannel::fade(float volume, double seconds) {
    fade(volume, seconds, nullptr);
}

void SoundChannel::fadeOut(double seconds) {
    fade(0, seconds, [this] { stop(); });
}

void SoundChannel::fade(float volume, double seconds, std::function<void()> then) {
    const auto get = [this] { return double(this->volume()); };
    const auto set = [this](double v) { setVolume(float(v)); };
    tweens().to(life_, this, seconds, {TweenedValue(get, set, volume)},
                {.ease = Ease::Linear, .onEnd = std::move(then)});
}

void SoundChannel::stop() {
    // Only a request: the mixer fades the voice out in its next block and then drops it.
    voice_->stopped = true;
    playing_ = false;
    // Ends both a running fade and the timer from play, which is why completed isn't emitted any
    // more.
    life_.end();
}

// The system's audio. Without a device it stays initialised, because it reports new ones.
struct Sounds::Driver {
    ~Driver() {
        if (isReady) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    const bool isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
};

struct Sounds::Device {
    Device() {
        SDL_AudioSpec spec{};
        spec.freq = mixRate;
        spec.format = AUDIO_F32SYS;
        spec.channels = 2;
        // In frames: about 21 ms at 48 kHz.
        spec.samples = 1024;
        spec.userdata = &mixer;
        spec.callback = [](void* user, std::uint8_t* out, int bytes) {
            // The byte count covers both sides: 1024 frames are 8192 bytes or 2048 floats.
            static_cast<Mixer*>(user)->mix({reinterpret_cast<float*>(out), std::size_t(bytes) / sizeof(float)});
        };
        id = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
        // SDL opens devices paused.
        if (id != 0) SDL_PauseAudioDevice(id, 0);
    }
    ~Device() {
        // The callback uses the mixer, so the device must be closed before the mixer member is
        // destroyed.
        if (id != 0) SDL_CloseAudioDevice(id);
    }

    Mixer mixer;
    SDL_AudioDeviceID id = 0;
};

Sounds::Sounds(Output output, Frames& frames) : frames_(frames) {
    if (output == Output::None) return;
    // driver_ is declared before device_, so the device is closed before the audio subsystem
    // quits.
    driver_ = std::make_unique<Driver>();
    openDevice();
}

Sounds::~Sounds() {
    // Others may hold channels for longer than this object lives, and their timers refer to it.
    for (const auto& channel : channels_) channel->stop();
}

void Sounds::openDevice() {
    auto device = driver_->isReady ? std::make_unique<Device>() : nullptr;
    if (!device || device->id == 0) return logWarning("no sound device: {}", SDL_GetError());
    // The device is already running here, but add may be called from any thread. Voices continue
    // where their readers stopped. No older device may still be mixing them, so take resets it
    // first.
    device->mixer.muted = muted_;
    for (const auto& channel : channels_)
        if (channel->playing()) device->mixer.add(channel->voice_);
    device_ = std::move(device);
}

void Sounds::take(const SDL_Event& event) {
    if (!driver_ || event.adevice.iscapture) return;
    if (device_ && event.type == SDL_AUDIODEVICEREMOVED && event.adevice.which == device_->id) device_.reset();
    if (!device_) openDevice();
}

std::shared_ptr<SoundChannel> Sounds::play(const SoundPtr& sound, int loops, float volume) {
    // Stopped channels stay in the list until the next call, so they must go before the limit is
    // checked.
    std::erase_if(channels_, [](const auto& channel) { return !channel->playing(); });
    if (channels_.size() >= maxChannels) return nullptr;

    constexpr int maxLoops = 100'000;  // weeks, even for short sounds
    loops = std::clamp(loops, 1, maxLoops);
    auto channel = std::make_shared<SoundChannel>(sound, loops, volume);
    channels_.push_back(channel);
    frames_.after(channel->life_, sound->length() * loops, [this, &playing = *channel] {
        // Always found: only channels that no longer play are removed elsewhere, and stop() has
        // ended their timers.
        const auto at = std::ranges::find(channels_, &playing, &std::shared_ptr<SoundChannel>::get);
        const std::shared_ptr<SoundChannel> keep = *at;  // listeners may release it
        // Removed before the signal, so that a listener that plays the next sound finds this place
        // free.
        channels_.erase(at);
        keep->playing_ = false;
        keep->completed.emit();
    });
    if (device_) device_->mixer.add(channel->voice_);
    return channel;
}

void Sounds::setMuted(bool muted) {
    muted_ = muted;
    if (device_) device_->mixer.muted = muted;
}

}  // namespace rt
