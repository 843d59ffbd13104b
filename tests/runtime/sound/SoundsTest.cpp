/*
 * Follows sounds from decoding through mixing to channels that report their end. The input is
 * mostly generated sine tones of amplitude 0.5, so an expected peak is 0.5 times the volume.
 * Buffers hold interleaved stereo floats: a second has mixRate * 2 of them, and mixRate / 5 is a
 * tenth of a second. Tests of timing use a manual clock without output and step the frames after
 * the clock was advanced, while those that open a device need the system clock and poll.
 */
#include "runtime/net/Loopback.h"
#include "runtime/sound/Mixer.h"
#include "runtime/sound/Sounds.h"
#include "runtime/sound/Tone.h"

#include <SDL.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace rt {
namespace {

using test::tone;
using test::toneFile;

float peak(std::span<const float> samples) {
    float max = 0;
    for (float s : samples) max = std::max(max, std::abs(s));
    return max;
}

TEST(SoundReader, DecodesEveryFormatAndLoopsWithoutAGap) {
    const struct {
        const char* name;
        int format, rate;
        double tolerance;  // MP3 pads its frames
    } rows[] = {{"wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 22'050, 0.002},
                {"ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 44'100, 0.002},
                {"opus", SF_FORMAT_OGG | SF_FORMAT_OPUS, 48'000, 0.002},
                {"mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 44'100, 0.06}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        const Sound sound(toneFile(0.5, row.format, row.rate));
        EXPECT_NEAR(Seconds(sound.length()).count(), 0.5, row.tolerance);

        // Room for 2 s, more than the 1.5 s of three passes, so a reader that goes on for too long
        // gives a wrong length instead of just filling the buffer.
        std::vector<float> output(mixRate * 4);
        SoundReader reader(sound.file(), 3);
        output.resize(reader.read(output));
        EXPECT_NEAR(double(output.size()) / 2 / mixRate, 1.5, 3 * row.tolerance);
        // A tenth of a second has about 44 periods of the 441 Hz tone, so a window without a gap
        // contains full crests. The first window and the end of the output are left out.
        const std::size_t tenth = mixRate / 5;
        for (std::size_t at = tenth; at + 2 * tenth < output.size(); at += tenth)
            EXPECT_NEAR(peak(std::span(output).subspan(at, tenth)), 0.5, 0.05) << "at " << at;
    }
}

TEST(Sound, InvalidFilesThrow) {
    EXPECT_THROW(Sound(Data{'n', 'o', 'n', 'e'}), std::runtime_error);
    EXPECT_THROW(Sound(Data{}), std::runtime_error);
    // A proper WAV file, but without a single sample.
    EXPECT_THROW(Sound(toneFile(0)), std::runtime_error);
    Data cut = toneFile(0.5, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    // Unlike the text above, this begins as a real Ogg file and then breaks off.
    cut.resize(1000);
    EXPECT_THROW(Sound{cut}, std::runtime_error);
}

TEST(Mixer, LimitsAnAmplifiedMix) {
    Mixer mixer;
    const SoundPtr sound = tone(0.5);
    std::vector<float> output(mixRate / 5);
    mixer.add(std::make_shared<Voice>(sound, 1, 0.5f));
    mixer.mix(output);
    EXPECT_NEAR(peak(output), 0.25, 0.02);

    // The five voices start together, so their crests add up to 5 * 0.5 * 4 = 10, ten times what
    // the output may reach. The lower bound of 0.9 makes sure that the mix is still loud after
    // limiting.
    for (int i = 0; i < 5; ++i) mixer.add(std::make_shared<Voice>(sound, 1, 4.f));
    mixer.mix(output);
    EXPECT_LE(peak(output), 1);
    EXPECT_GT(peak(output), 0.9);

    // After the loud part, a quiet sound has its full volume again.
    std::vector<float> second(mixRate * 2);
    // One second outlasts the 0.4 s that the loud voices have left, so the quiet one is then heard
    // alone.
    mixer.mix(second);
    mixer.add(std::make_shared<Voice>(sound, 1, 0.5f));
    mixer.mix(output);
    EXPECT_NEAR(peak(output), 0.25, 0.02);
}

TEST(Mixer, SoundsContinueWhileMuted) {
    Mixer mixer;
    std::vector<float> output(mixRate / 5);  // 0.1 s
    mixer.add(std::make_shared<Voice>(tone(0.5), 1, 1.f));
    mixer.mix(output);
    EXPECT_GT(peak(output), 0.4);
    mixer.muted = true;
    // These are 128 stereo frames. The fade has to end within them, since the next buffers must be
    // exactly 0.
    mixer.mix(std::span(output).first(256));  // fades out
    for (int i = 0; i < 2; ++i) {
        mixer.mix(output);
        EXPECT_EQ(peak(output), 0);
    }
    mixer.muted = false;
    mixer.mix(output);
    EXPECT_GT(peak(output), 0.4);
    // So far 0.4 s and the short fade were mixed, so this call holds the end of the 0.5 s tone and
    // the next one must be silent. Had the voice paused while muted, it would still be heard then.
    mixer.mix(output);
    mixer.mix(output);
    EXPECT_EQ(peak(output), 0) << "the sound has ended on time";
}

TEST(Sounds, CompletesByTheClockButNeverAfterStop) {
    ManualClock clock;
    Frames frames(clock);
    Sounds sounds(Sounds::Output::None);
    const SoundPtr sound = tone(0.5);
    int ended = 0;
    Scope scope;
    const auto twice = sounds.play(sound, 2);
    twice->completed.connect(scope, [&] { ++ended; });
    const auto stopped = sounds.play(sound);
    // Adds 100 instead of 1, so that a wrong completion can't be taken for that of the other
    // channel.
    stopped->completed.connect(scope, [&] { ended += 100; });

    const auto pass = [&](int ms) { clock.advance(Millis(ms)), frames.step(); };
    // Two passes of 0.5 s end at 1000 ms: the channel still plays at 900 ms and has completed at
    // 1010 ms. The stopped one would have ended at 500 ms.
    pass(400);
    stopped->stop();
    pass(500);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(twice->playing());
    pass(110);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(twice->playing());
}

TEST(Sounds, ReturnsNullWithoutAFreeChannel) {
    ManualClock clock;
    Frames frames(clock);
    Sounds sounds(Sounds::Output::None);
    const SoundPtr sound = tone(0.5);
    std::shared_ptr<SoundChannel> last;
    // The assignment is intended, as the last channel is stopped below. The others are dropped at
    // once and still count as taken until their sound has ended.
    for (std::size_t i = 0; i < Sounds::maxChannels; ++i) ASSERT_TRUE(last = sounds.play(sound));
    EXPECT_FALSE(sounds.play(sound));
    last->stop();
    EXPECT_TRUE(sounds.play(sound));
    EXPECT_FALSE(sounds.play(sound));
    clock.advance(Millis(510));
    frames.step();
    EXPECT_TRUE(sounds.play(sound));
}

// SDL's driver "disk" writes the samples into a file. It has no device if the file can't be created.
TEST(Sounds, OpensADeviceThatAppearsAndReplacesOneThatVanishes) {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("korvale-sounds-test-{}", getpid());
    std::filesystem::create_directories(folder);
    const auto use = [](const std::filesystem::path& file) { setenv("SDL_DISKAUDIOFILE", file.c_str(), 1); };
    setenv("SDL_AUDIODRIVER", "disk", 1);
    // The parent folder doesn't exist, so no device can be opened at first.
    use(folder / "missing" / "none");
    SystemClock clock;
    Frames frames(clock);
    Sounds sounds(Sounds::Output::Device);
    // 100 passes of 0.5 s last longer than the changes of device below.
    sounds.play(tone(0.5), 100);

    // Returns the volume of the first tenth of a second on the device that is in use after the change.
    const auto volumeAfter = [&](SDL_EventType change, const char* name) {
        const auto file = folder / name;
        // The driver reads the variable when it opens a device, so the name must be set before the
        // event is taken.
        use(file);
        SDL_Event event{};
        event.type = change;
        event.adevice.which = change == SDL_AUDIODEVICEREMOVED ? 2 : 0;  // SDL's id of the only open device
        sounds.take(event);
        std::vector<float> samples(mixRate / 5);
        // Reading fails while the file is missing or shorter than a tenth of a second, so it's
        // opened anew after further frames until the buffer can be filled.
        EXPECT_TRUE(stepUntil(frames, [&] {
            std::ifstream written(file, std::ios::binary);
            written.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(float)));
            return bool(written);
        }));
        return peak(samples);
    };
    EXPECT_GT(volumeAfter(SDL_AUDIODEVICEADDED, "first"), 0.4f);
    EXPECT_GT(volumeAfter(SDL_AUDIODEVICEREMOVED, "second"), 0.4f);
    sounds.setMuted(true);  // in the background
    EXPECT_EQ(volumeAfter(SDL_AUDIODEVICEREMOVED, "third"), 0);
    std::filesystem::remove_all(folder);
}

TEST(Sounds, CompletesOnADevice) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    SystemClock clock;
    Frames frames(clock);
    Sounds sounds(Sounds::Output::Device);
    bool ended = false;
    const auto channel = sounds.play(tone(0.05), 2, 4);
    ASSERT_TRUE(channel);
    channel->completed.connect([&] { ended = true; });
    const auto stopped = sounds.play(tone(5));
    // The first channel takes 2 * 0.05 = 0.1 s, so the other one is stopped after 30 ms while both
    // are in use.
    usleep(30'000);
    stopped->stop();
    EXPECT_TRUE(stepUntil(frames, [&] { return ended; }));
}

}  // namespace
}  // namespace rt
