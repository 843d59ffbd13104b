/*
 * Makes sounds for tests without stored files. A mono sine wave of 441 Hz is written by libsndfile
 * to a temporary file, whose bytes are read back before it's removed; tone then wraps them in a
 * Sound.
 */
#pragma once

#include "runtime/sound/Sound.h"

#include <sndfile.h>
#include <stdlib.h>
#include <unistd.h>

#include <cmath>
#include <numbers>
#include <string>
#include <vector>

namespace rt::test {

// A sine tone as a file, in any format that libsndfile can write.
inline Data toneFile(double seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16, int rate = 44'100,
                     float loudness = 0.5f) {
    std::vector<float> samples(std::size_t(seconds * rate));
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = loudness * float(std::sin(2 * std::numbers::pi * 441 * double(i) / rate));
    std::string path = "/tmp/tone-XXXXXX";
    // Replaces the X's in place, so path holds the real name from here on.
    const int file = mkstemp(path.data());
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = 1;
    info.format = format;
    // The last argument hands the descriptor over, so sf_close closes it too.
    if (SNDFILE* out = sf_open_fd(file, SFM_WRITE, &info, 1)) {
        sf_writef_float(out, samples.data(), sf_count_t(samples.size()));
        sf_close(out);
    }
    Data data = readFile(path).value_or(Data{});
    unlink(path.c_str());
    return data;
}

inline SoundPtr tone(double seconds) {
    return std::make_shared<Sound>(toneFile(seconds));
}

}  // namespace rt::test
